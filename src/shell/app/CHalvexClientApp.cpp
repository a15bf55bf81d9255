#include "shell/app/CHalvexClientApp.h"

#include "core/Deployment.h"
#include "shell/frame/CMainFrame.h"

namespace {
CHalvexClientApp* theOne = nullptr;
}

CHalvexClientApp& theApp() {
  Q_ASSERT(theOne);
  return *theOne;
}

CHalvexClientApp::CHalvexClientApp() : m_textTable(Deployment::current().hotline) {
  Q_ASSERT(!theOne);
  theOne = this;
  setCurrent(this);
  setGate(this);
  m_pLogonInfo = std::make_unique<CLogonInfo>();
  m_pMainFrame = std::make_unique<CMainFrame>();
}

CHalvexClientApp::~CHalvexClientApp() {
  m_bClosing = true;
  m_pMainFrame.reset();
  if (gate() == this) setGate(nullptr);
  setCurrent(nullptr);
  theOne = nullptr;
}

const QString& CHalvexClientApp::GetText(int id) const { return m_textTable.GetText(unsigned(id), GetLanguage()); }

const QString& CHalvexClientApp::GetErrorText(const QString& key) const {
  return m_textTable.GetErrorText(key, GetLanguage());
}

int CHalvexClientApp::GetLanguage() const { return m_pLogonInfo ? m_pLogonInfo->Language : 0; }

QString CHalvexClientApp::GetZone() const { return m_pMainFrame ? m_pMainFrame->GetZone() : QStringLiteral("ZoneA"); }

std::vector<const CEAccount*> CHalvexClientApp::GetEAccounts() const { return {}; }

void CHalvexClientApp::postRequest(const QString& request, CApiProcessor*, qintptr, bool) {
  qWarning() << "No trading link for" << request.section(u' ', 0, 0);
}

qintptr CHalvexClientApp::onMessage(platform::Message&) { return 0; }
