#include "gallery/PracticeSession.h"

#include "core/AppMessages.h"
#include "core/Deployment.h"
#include "gallery/Visitor.h"
#include "shell/app/CHalvexClientApp.h"
#include "support/Wait.h"

PracticeSession::PracticeSession() { Deployment::use(Deployment::load(market.deploymentFile())); }

void PracticeSession::logOn(Visitor& visitor) {
  visitor.setName(QStringLiteral("on-the-way"));
  visitor.setAgrees(true);
  CLogonInfo& logon = *theApp().m_pLogonInfo;
  logon.LogonID = QStringLiteral("DEMO");
  logon.LogonType = QStringLiteral("NS");
  logon.SetPin(QStringLiteral("888888"));
  logon.LastLogonServer = logon.BuildServerList().at(0).text;
  platform::post(theApp().targetId(), WM_APP_START_API);
  const CMainStorage& model = theApp().m_mainStorage;
  if (!waitFor([&] { return model.AllLoaded; }, 60000)) qFatal("The session was not loaded");
  letTimePass(3000);  // the windows of the first layout, and the checks behind it
  visitor.setAgrees(false);
}
