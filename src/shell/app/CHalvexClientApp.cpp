#include "shell/app/CHalvexClientApp.h"

#include "core/AIOrderSound.h"
#include "core/AppMessages.h"
#include "core/CLogFile.h"
#include "core/Deployment.h"
#include "model/requests/Requests.h"
#include "resources/Sounds.h"
#include "resources/icons/Pictures.h"
#include "shell/app/AccountLogon.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/app/LogonChain.h"
#include "shell/app/ProgramStart.h"
#include "shell/app/ServerLink.h"
#include "shell/app/StartupChecks.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"
#include "shell/update/CReleaseHistoryView.h"
#include "shell/update/UpdateFlow.h"
#include "shell/views/CMdiBackground.h"
#include "shell/windows/Broadcast.h"
#include "shell/windows/WindowKind.h"

namespace {

CHalvexClientApp* theOne = nullptr;

// The reason for a log-off, and where the server has ordered it, what that means and whom to call.
QString logOffText(int reason) {
  const int advice = reason == Text::LoggedOnElsewhere   ? Text::LoggedOnElsewhereAdvice
                     : reason == Text::LoggedOffByServer ? Text::LoggedOffByServerAdvice
                                                         : 0;
  return advice ? textOf(reason) + QStringLiteral("\n\n") + textOf(advice) : textOf(reason);
}

}  // namespace

CHalvexClientApp& theApp() {
  Q_ASSERT(theOne);
  return *theOne;
}

CHalvexClientApp::CHalvexClientApp()
    : m_textTable(Deployment::current().hotline),
      m_pLogonInfo(std::make_unique<CLogonInfo>()),
      m_link(std::make_unique<ServerLink>([this](ApiClientEvent& event) { OnApiClientEvent(event); })),
      m_logon(std::make_unique<LogonChain>(*this)),
      m_accounts(std::make_unique<AccountLogon>(*this)),
      m_layout(std::make_unique<LayoutKeeper>(*this)),
      m_startupChecks(std::make_unique<StartupChecks>(*this)),
      m_updates(std::make_unique<UpdateFlow>(*this)) {
  Q_ASSERT(!theOne);
  theOne = this;
  setCurrent(this);
  setGate(m_link.get());
  m_pMainFrame = std::make_unique<CMainFrame>();
  m_windows.provide<CReleaseHistoryView>(WindowKind::ReleaseHistoryView);
}

CHalvexClientApp::~CHalvexClientApp() {
  m_bClosing = true;
  m_updates.reset();
  m_pMainFrame.reset();
  m_features.clear();
  if (gate() == m_link.get()) setGate(nullptr);
  setCurrent(nullptr);
  theOne = nullptr;
}

bool CHalvexClientApp::InitInstance(const QStringList& arguments) {
  if (ParseCommandLineSwitches(arguments.mid(1))) m_restartArguments = lasting;
  return !m_restartArguments;
}

bool CHalvexClientApp::ParseCommandLineSwitches(const QStringList& arguments) {
  static_cast<CommandLineSwitches&>(*this) = CommandLineSwitches::parse(arguments);
  if (m_bLogging) {
    m_pLogFile = std::make_unique<CLogFile>(logFileName());
    m_pLogFile->Write(startLine());
    m_pLogFile->takeMessages();
  }
  if (forgetsSettings) {
    forgetSettings();
    m_pLogonInfo = std::make_unique<CLogonInfo>();
  }
  return appliesUpdate && m_updates->install();
}

void CHalvexClientApp::setSession(std::unique_ptr<SessionControl> session) { m_session = std::move(session); }

bool CHalvexClientApp::RunLogonDialog() {
  m_updates->reportInstallation();
  return m_session->RunLogonDialog();
}

void CHalvexClientApp::Close() { m_pMainFrame->PostClose(); }

void CHalvexClientApp::RestartWith(const QStringList& arguments) {
  m_restartArguments = arguments + lasting;
  Close();
}

void CHalvexClientApp::StopThreads() {
  m_logon->StopApiThread();
  m_features.stopThreads();
}

// Texts

const QString& CHalvexClientApp::GetText(int id) const { return m_textTable.GetText(unsigned(id), GetLanguage()); }

const QString& CHalvexClientApp::GetErrorText(const QString& key) const {
  return m_textTable.GetErrorText(key, GetLanguage());
}

int CHalvexClientApp::GetLanguage() const { return m_pLogonInfo->Language; }

QIcon CHalvexClientApp::GetAppIcon() { return Picture::program.icon(); }

// The session

Zone CHalvexClientApp::GetZone() const { return m_pMainFrame ? m_pMainFrame->GetZone() : Zone::HongKong; }

void CHalvexClientApp::RequestPasswordPolicy() { m_logon->RequestPasswordPolicy(); }
void CHalvexClientApp::StopApiThread() { m_logon->StopApiThread(); }
void CHalvexClientApp::RequestEAccounts() { m_accounts->RequestEAccounts(); }
void CHalvexClientApp::LogonEAccounts(const QString& hkId, const QString& hkType, const QString& globalId,
                                      const QString& globalType) {
  m_accounts->LogonEAccounts(hkId, hkType, globalId, globalType);
}
void CHalvexClientApp::SwitchEAccounts(const QString& hkId, const QString& hkType, const QString& globalId,
                                       const QString& globalType) {
  m_accounts->SwitchEAccounts(hkId, hkType, globalId, globalType);
}
void CHalvexClientApp::SetLastPinVerification(const QString& time) {
  if (!time.isEmpty()) m_tLastLogon = ParseDateTime(time);
}
const std::vector<CEAccount>& CHalvexClientApp::GetHKEAccountList() const { return m_accounts->offered(false); }
const std::vector<CEAccount>& CHalvexClientApp::GetGlobalEAccountList() const { return m_accounts->offered(true); }
const std::vector<CEAccount>& CHalvexClientApp::GetEAccountList() const { return m_accounts->chosen(); }

std::vector<const CEAccount*> CHalvexClientApp::GetEAccounts() const {
  std::vector<const CEAccount*> accounts;
  for (const CEAccount& account : m_accounts->chosen()) accounts.push_back(&account);
  return accounts;
}

void CHalvexClientApp::ResetSession() {
  m_pMainFrame->CloseAllChildren();
  m_features.endSession();
  m_layout->forget();
  m_mainStorage.Clear();
}

const std::optional<QSslCertificate>& CHalvexClientApp::serverCertificate() const { return m_link->certificate(); }

void CHalvexClientApp::Heartbeat() { SendRequest(BuildHeartbeatRequest()); }

bool CHalvexClientApp::GetAccountNatureFlag() const {
  const CAccount* account = m_mainStorage.accounts.GetAccount(m_strUserID);
  return account && account->IsBusinessNatureFlag4;
}

void CHalvexClientApp::GetDefaultLayout() { m_layout->GetDefaultLayout(); }
void CHalvexClientApp::StartAutoUpdater(bool manual) { m_updates->StartAutoUpdater(manual); }
void CHalvexClientApp::RequestUSQuoteRenewal() { m_startupChecks->RequestUSQuoteRenewal(); }

// What comes in

void CHalvexClientApp::OnApiClientEvent(ApiClientEvent& event) {
  if (event.kind == ApiClientEvent::Reply) {
    m_logon->onAnyReply();
    m_logon->missingData().note(*event.data);
    m_router.OnApiReplyMessage(*event.data);
  } else if (event.kind == ApiClientEvent::Push) {
    m_logon->missingData().notePush(*event.data);
    m_router.OnApiPushMessage(*event.data);
  } else {
    m_logon->onLinkEvent(event);
  }
}

void CHalvexClientApp::OnApiReply(const CApiReplyData& reply) {
  if (reply.API == u"CLIENTRTQ_GET_RENEWAL" && reply.element.attr("USQuoteRenewal") == u"Y")
    platform::post(targetId(), WM_APP_US_QUOTE_RENEWAL);
}

qintptr CHalvexClientApp::onMessage(platform::Message& message) {
  switch (message.id) {
    case WM_APP_START_API:
      m_logon->OnConnectRequest();
      break;
    case WM_APP_API_DISCONNECTED:
      m_logon->OnConnectionLost(true, LinkFailure::NoAnswer);
      break;
    case WM_APP_SSO_REGISTER:
      m_logon->OnShowSSORegister();
      break;
    case WM_APP_OPEN_LAYOUT:
      m_layout->OnOpenLayout(message.lParam);
      break;
    case WM_APP_AUTO_UPDATE:
      m_updates->OnUpdateMessage(message);
      break;
    case WM_APP_CHECK_SETTINGS_FILE:
      m_startupChecks->OnCheckSettingsFile();
      break;
    case WM_APP_REMIND_CHANGE_PIN:
      m_startupChecks->OnChangePINReminder();
      break;
    case WM_APP_CHECK_DORMANT_SERVICE:
      m_startupChecks->OnCheckDormantService();
      break;
    case WM_APP_CHECK_BCAN_SERVICE:
      m_startupChecks->OnCheckBCANService();
      break;
    case WM_APP_US_QUOTE_RENEWAL:
      m_startupChecks->OnUSQuoteRenewal();
      break;
    case WM_APP_SHOW_NOTICES:
      OnShowNotices();
      break;
    case WM_APP_SHOW_ADS:
      OnShowAds();
      break;
  }
  return 0;
}

void CHalvexClientApp::onSettingsLoaded() { m_logon->OnSettingsLoaded(); }
void CHalvexClientApp::onSettingsRefused(const CApiReplyData& reply) { m_logon->onSettingsRefused(reply); }
void CHalvexClientApp::onChangesRefused(const CApiReplyData& reply) { mainFrame().requestWatch().tellRefusal(reply); }
void CHalvexClientApp::onLoaded() { m_logon->onLoaded(); }
void CHalvexClientApp::onAnswered(const QStringList& unanswered) { m_logon->onAnswered(unanswered); }

void CHalvexClientApp::ForceLogoff(int textId) {
  if (std::exchange(m_bForcedOff, true)) return;  // the reason is shown already
  qInfo() << "The user is logged off:" << m_textTable.GetText(unsigned(textId), 0);
  if (!m_bClosing) {
    CAlertDlg alert;
    const QString unfinished = m_pMainFrame->unfinishedWork();
    alert.SetPlainText((logOffText(textId) + u'\n' + unfinished).trimmed());
    alert.m_nAutoCloseSeconds = unfinished.isEmpty() ? 15 : 0;  // unfinished work stays until it has been read
    alert.DoModal();
  }
  Close();
}

void CHalvexClientApp::onChanged(const ModelChanges& changes) {
  if (!m_pMainFrame) return;  // while it is destroyed, an open question closes, which sets an option
  if (!changes.orders.empty() || changes.orderLists) m_pMainFrame->requestWatch().onOrdersChanged();
  broadcastChanges(m_pMainFrame->desktop(), changes);
}
void CHalvexClientApp::onPriceAlerts(bool global, bool pending) { m_pMainFrame->SetPriceAlerts(global, pending); }
void CHalvexClientApp::onPriceAlertTriggered(bool global) {
  global ? m_pMainFrame->OnPriceAlertTriggeredGlobal() : m_pMainFrame->OnPriceAlertTriggeredHK();
}
void CHalvexClientApp::onServiceOffered() { m_pMainFrame->SetServiceWaiting(true); }
void CHalvexClientApp::onUsQuoteRenewal(bool delayed, bool renewalDue) {
  if (std::exchange(USQuoteDelay, delayed) != delayed) m_mainStorage.changes.balances = true;
  USQuoteRenewal = renewalDue;
}
void CHalvexClientApp::onSound(const QString& source) { playSound(source); }
void CHalvexClientApp::onAIOrderSound(int kind) { PlayAIOrderSound(kind); }
