#include "session/Session.h"

#include "session/SessionDialogs.h"
#include "session/accounts/CEAccountView.h"
#include "session/identity/CChangeLogonIDView.h"
#include "session/notices/CLogonHistoryView.h"
#include "session/pin/CSSOChangePINView.h"
#include "session/risk/CRiskDisclosureView.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/windows/WindowKind.h"

void registerSession(CHalvexClientApp& app) {
  app.setSession(std::make_unique<SessionDialogs>());
  app.m_windows.provide<CSSOChangePINView>(WindowKind::SSOChangePINView);
  app.m_windows.provide<CChangeLogonIDView>(WindowKind::ChangeLogonIDView);
  app.m_windows.provide<CEAccountView>(WindowKind::EAccountView);
  app.m_windows.provide<CLogonHistoryView>(WindowKind::LogonHistoryView);
  app.m_windows.provide<CRiskDisclosureView>(WindowKind::RiskDisclosureView);
}
