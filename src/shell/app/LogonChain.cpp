#include "shell/app/LogonChain.h"

#include "core/AppMessages.h"
#include "core/XmlElement.h"
#include "model/options/CurrentOptions.h"
#include "model/requests/Requests.h"
#include "model/routing/ReplyTable.h"
#include "shell/app/AccountLogon.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/app/LogonRefusal.h"
#include "shell/app/MainFramePlace.h"
#include "shell/app/ServerLink.h"
#include "shell/app/SessionStart.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/MessageText.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/StatusBar.h"
#include "shell/views/CMdiBackground.h"
#include "shell/windows/Broadcast.h"
#include "web/WebPage.h"

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

namespace {

constexpr auto longestAnswer = 30s;
const QString passwordPolicy = u"EService_Password_Policy"_s;

// A server has answered, but could not prove that it is the right one.
bool isUntrusted(LinkFailure why) {
  using enum LinkFailure;
  constexpr LinkFailure causes[] = {HandshakeFailed,    CertificateExpired,   CertificateNotYetValid,
                                    CertificateRevoked, CertificateUntrusted, CertificateForAnother,
                                    AuthorityUnreadable};
  return std::ranges::find(causes, why) != std::end(causes);
}

}  // namespace

void LogonChain::OnConnectRequest() {
  app_.m_bClosing = app_.m_bForcedOff = false;
  StopApiThread();
  const QString& server = app_.m_pLogonInfo->LastLogonServer;
  if (const auto known = app_.m_pLogonInfo->FindServer(server)) {
    app_.mainFrame().UpdateConnectionPanes(StatusBar::Connecting);
    return app_.link().open(*known);
  }
  qWarning() << "There is no trading server" << server;
  OnConnectionLost(false, LinkFailure::Unreachable);
}

void LogonChain::StopApiThread() {
  patience_.stop();
  areAccountsLoggedOn_ = false;
  app_.accounts().onLinkLost();
  app_.link().close();
}

void LogonChain::onLinkEvent(const ApiClientEvent& event) {
  switch (event.kind) {
    case ApiClientEvent::Connection:
      if (event.first) return OnConnected();
      OnConnectionLost(event.second, event.failure);
      break;
    case ApiClientEvent::LogonReply:
      if (event.first != 1) return OnDisconnect(QString::number(event.first), {});
      if (!event.second) break;
      answerCame();
      app_.session().onRegistrationLogon();
      break;
    case ApiClientEvent::SsoLogon:
    case ApiClientEvent::ClassicLogon:
      if (event.first != 1)
        return OnDisconnect(QString::number(event.second), event.data ? event.data->element : XmlNode());
      onAccepted(*event.logon);
      break;
    default:
      break;
  }
}

void LogonChain::OnConnected() {
  app_.mainFrame().UpdateConnectionPanes(StatusBar::Connected);
  // After a lost link the windows stay, and take the fresh data as they come.
  theModel().Clear();
  theModel().tellChanges();
  missing_.repaintLists();  // at once: the orders on the screen can't be cancelled any more
  app_.link().logOn(*app_.m_pLogonInfo);
  expectAnswer();
}

void LogonChain::onAccepted(const VerifiedLogon& logon) {
  CLogonInfo& info = *app_.m_pLogonInfo;
  info.LogonID = logon.LogonID;
  info.ClientCode = logon.ClientCode;
  info.OneTimeKey = logon.OneTimeKey;
  info.PinState = logon.pinState;
  info.PinReminder = logon.pinReminder;
  info.forgetNewPin();
  qInfo("The server has accepted the logon");
  app_.SetLastPinVerification(logon.PINLastVerifyDateTime);
  info.SavePreferences();
  if (info.PinState == u"2" || info.PinState == u"3") return RequestPasswordPolicy();
  app_.session().endPinChange();  // the PIN was changed before the link broke
  app_.accounts().logOnAgain();
}

void LogonChain::OnDisconnect(const QString& code, const XmlNode& answer) {
  qWarning() << "The server refuses the logon, code" << code;
  StopApiThread();
  app_.mainFrame().UpdateConnectionPanes(StatusBar::Lost);
  const LogonRefusal refusal = LogonRefusal::read(code, answer);
  // The user has changed their PIN, but the answer was lost with the link: tries the new one.
  if (refusal.kind == LogonRefusal::WrongPin && app_.m_pLogonInfo->takeNewPin()) return OnConnectRequest();
  if (app_.session().onLogonRefused(refusal)) return;
  // Without a dialog that could try again, the reason is shown, and the user may reconnect.
  CAlertDlg alert;
  alert.SetPlainText(refusal.sentence);
  alert.DoModal();
  if (app_.m_bForcedOff || app_.m_bClosing) return;
  if (refusal.kind != LogonRefusal::WrongPin) return offerToReconnect(false, LinkFailure::None);
  // The PIN was changed elsewhere. The old one again could lock the user out: the program restarts and asks for it.
  app_.m_bForcedOff = true;
  app_.RestartWith({});
}

void LogonChain::OnConnectionLost(bool wasLost, LinkFailure why) {
  qWarning() << "The trading link is down:" << app_.m_textTable.GetText(unsigned(linkFailureText(why)), 0);
  StopApiThread();
  app_.mainFrame().UpdateConnectionPanes(StatusBar::Lost);
  if (app_.m_bForcedOff || app_.m_bClosing) return;
  broadcastToChildren(app_.mainFrame().desktop(), WM_APP_API_DISCONNECTED);
  // Reports unanswered orders and payments first: the reconnect dialog would cover that message.
  platform::send(app_.mainFrame().targetId(), WM_APP_API_DISCONNECTED);
  if (app_.m_bForcedOff || app_.m_bClosing) return;
  if (app_.session().onRegistrationLinkLost()) return;
  const bool isSilent = wasLost && why == LinkFailure::NoAnswer;
  if ((isUntrusted(why) || isSilent) && app_.session().onLinkRefused(why)) return;
  offerToReconnect(wasLost, why);
}

void LogonChain::offerToReconnect(bool wasLost, LinkFailure why) {
  const auto server = app_.session().reconnect(wasLost, why);
  if (!server) return giveUp();
  if (app_.m_bForcedOff || app_.m_bClosing) return;
  app_.m_pLogonInfo->LastLogonServer = *server;
  OnConnectRequest();
}

void LogonChain::giveUp() {
  app_.m_bForcedOff = true;
  app_.Close();
}

void LogonChain::expectAnswer() {
  // By a message, since it opens a dialog.
  patience_.startOnce(longestAnswer, [this] { platform::post(app_.targetId(), WM_APP_API_DISCONNECTED); });
}

void LogonChain::closeEntryDialogs() {
  app_.session().endRegistration();
  app_.session().endLogonDialog();
}

void LogonChain::OnShowSSORegister() {
  closeEntryDialogs();
  if (!app_.session().registerComputer()) giveUp();
}

void LogonChain::RequestPasswordPolicy() {
  expectAnswer();
  SendRequest(BuildGeneralSettingRequest(passwordPolicy));
}

void LogonChain::OnApiReply(const CApiReplyData& reply) {
  static const ReplyTable<LogonChain> replies = {
      {{"GENERALSETTINGS_LISTSINGLE"}, whole(&LogonChain::onPasswordPolicy)},
      {{"EXCHANGE_CALENDARSTATUS_LIST"}, whole(&LogonChain::onCalendar)},
  };
  replies.handle(*this, reply);
}

// Without the server's rules, the dialog uses its own.
void LogonChain::onPasswordPolicy(const CApiReplyData& reply) {
  answerCame();
  closeEntryDialogs();
  app_.session().endPinChange();
  const bool isFirst = app_.m_pLogonInfo->PinState == u"2";
  const bool isDone = app_.session().changePin(reply.element.attr("SettingValue"), isFirst);
  // The program closes after a change, too: the next logon proves the new PIN.
  if (!isDone || app_.m_bForcedOff) giveUp();
}

// The link can be lost and restored while the risk notice is open: so the logon may come after the user's answer.
void LogonChain::OnLogonAccepted() {
  areAccountsLoggedOn_ = true;
  if (risks_ == Risks::Accepted) return load();
  if (std::exchange(risks_, Risks::Shown) == Risks::Shown) return;
  closeEntryDialogs();
  const auto goOn = [this] {
    risks_ = Risks::Accepted;
    if (areAccountsLoggedOn_) load();
  };
  if (!app_.session().showRiskNotice(goOn)) giveUp();
}

void LogonChain::load() {
  if (std::exchange(app_.m_bClearSettingsOnLogon, false))
    for (const QString& group : {u"POS"_s, u"KEYSTROKE"_s, u"OPT"_s})
      SendRequest(BuildAccountSettingsClearRequest(app_.GetUserID(), group));
  RequestSettings();
}

void LogonChain::RequestSettings() {
  expectAnswer();
  hasSettings_ = hasData_ = false;
  theModel().settings.request();
  theModel().RequestAll(app_.GetUserID());
}

// Asks whether to try again, since there is no desktop without the accounts and their settings. False when the user
// gives up, or when the link was lost meanwhile.
bool LogonChain::asksToRetry(const QString& reason) {
  CMessageDlg question;
  question.SetTitleAndText(Text::ProductName, (reason + u'\n' + textOf(Text::SettingsNotLoaded)).trimmed());
  question.m_bWarningIcon = true;
  question.m_nCancelCaption = CMessageDlg::Shutdown;
  const bool isWanted = question.DoModal();
  if (!isWanted) giveUp();
  return isWanted && areAccountsLoggedOn_;
}

void LogonChain::onSettingsRefused(const CApiReplyData& reply) {
  answerCame();
  if (!asksToRetry(serverErrorText(reply.element)) || hasSettings_) return;
  expectAnswer();
  theModel().settings.request();
}

void LogonChain::OnSettingsLoaded() {
  theModel().orders.SetGroupingEnabled(currentOptions().combineLargeOrder);
  answerCame();
  app_.mainFrame().RetextStatusBar();
  if (!std::exchange(isEstablished_, true)) {
    if (app_.layout().hasWebPage()) WebPage::prepare();
    showMainFrame(app_.mainFrame(), theModel().accounts);
    app_.session().endRiskNotice();
    SendRequest(XmlElement("EXCHANGE_CALENDARSTATUS_LIST").text());
  }
  hasSettings_ = true;
  openDesktop();
  if (!app_.layout().isOpen()) slowness_.start(1s, [this] { sayWhatIsAwaited(); });
}

void LogonChain::sayWhatIsAwaited() {
  const QString awaited = hasData_ || app_.layout().isOpen() ? QString() : missing_.awaited();
  if (awaited.isEmpty()) slowness_.stop();
  app_.mainFrame().desktop().say(awaited.isEmpty() ? awaited : textOf(Text::ListLoading) + u'\n' + awaited);
}

bool LogonChain::isLoading() const { return areAccountsLoggedOn_ && !app_.layout().isOpen(); }

void LogonChain::onLoaded() {
  if (areAccountsLoggedOn_ && theModel().accounts.GetAccountTypes().empty()) {
    if (asksToRetry({}) && !hasData_) theModel().RequestAll(app_.GetUserID());
    return;
  }
  hasData_ = true;
  openDesktop();
}

void LogonChain::onAnswered(const QStringList& unanswered) {
  missing_.noteUnanswered(unanswered);
  if (hasSettings_) missing_.tell();
  if (app_.layout().isWaiting()) platform::post(app_.targetId(), WM_APP_OPEN_LAYOUT);
}

// Without the user's settings every window would open in its default place, and be saved there.
void LogonChain::openDesktop() {
  if (!hasSettings_ || !hasData_) return;
  sayWhatIsAwaited();
  SetUpWindowPools(app_, !std::exchange(arePoolsReady_, true));
  missing_.tell();
}

void LogonChain::onCalendar(const CApiReplyData& reply) { app_.session().showCalendarNotice(reply); }
