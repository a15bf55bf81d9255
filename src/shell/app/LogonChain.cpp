#include "shell/app/LogonChain.h"

#include "core/AppMessages.h"
#include "core/XmlElement.h"
#include "model/requests/Requests.h"
#include "model/routing/ReplyTable.h"
#include "shell/app/AccountLogon.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/app/MainFramePlace.h"
#include "shell/app/ServerLink.h"
#include "shell/app/SessionStart.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/windows/Broadcast.h"
#include "web/WebPage.h"

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

namespace {

constexpr int logonFailed = 103562;
constexpr auto longestAnswer = 30s;
const QString passwordPolicy = u"EService_Password_Policy"_s;

// The server is there, but not the one that it should be.
bool isUntrusted(LinkFailure why) {
  switch (why) {
    case LinkFailure::HandshakeFailed:
    case LinkFailure::CertificateExpired:
    case LinkFailure::CertificateNotYetValid:
    case LinkFailure::CertificateRevoked:
    case LinkFailure::CertificateUntrusted:
    case LinkFailure::CertificateForAnother:
      return true;
    default:
      return false;
  }
}

}  // namespace

void LogonChain::OnConnectRequest() {
  app_.m_bClosing = app_.m_bForcedOff = false;
  isReconnecting_ = false;
  open(app_.m_pLogonInfo->LastLogonServer);
}

void LogonChain::open(const QString& server) {
  isRefused_ = false;
  if (const auto known = app_.m_pLogonInfo->FindServer(server)) return app_.link().open(*known);
  qWarning() << "There is no trading server" << server;
  OnConnectionLost(false, LinkFailure::Unreachable);
}

void LogonChain::StopApiThread() {
  patience_.stop();
  app_.link().close();
}

void LogonChain::onLinkEvent(const ApiClientEvent& event) {
  switch (event.kind) {
    case ApiClientEvent::Connection:
      if (event.first) return OnConnected();
      if (!app_.m_bClosing) OnConnectionLost(event.second, event.failure);
      break;
    case ApiClientEvent::LogonReply:
      if (event.first != 1) return OnDisconnect(event.first, {});
      if (!event.second) break;
      answerCame();
      app_.session().onRegistrationLogon();
      break;
    case ApiClientEvent::SsoLogon:
    case ApiClientEvent::ClassicLogon:
      if (event.first != 1) return OnDisconnect(event.second, event.data ? event.data->element : XmlNode());
      onAccepted(*event.logon);
      break;
    default:
      break;
  }
}

void LogonChain::OnConnected() {
  app_.mainFrame().UpdateConnectionPanes(1);
  // The windows stay and take the fresh data as they come.
  if (std::exchange(isReconnecting_, false)) app_.m_mainStorage.Clear();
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
  app_.SetLastPinVerification(logon.PINLastVerifyDateTime);
  info.SavePreferences();
  info.SaveSsoIds();
  if (info.PinState == u"2" || info.PinState == u"3") return RequestPasswordPolicy();
  app_.accounts().logOnAgain();
}

void LogonChain::OnDisconnect(int code, const XmlNode& answer) {
  qWarning() << "The server refuses the logon, code" << code;
  StopApiThread();
  isRefused_ = true;
  if (app_.session().onLogonRefused(code, answer)) return;
  // Nobody is there to try again: the user hears why, and may connect anew.
  CAlertDlg alert;
  alert.SetMessageKey(QString::number(code));
  if (alert.GetPlainText().isEmpty()) alert.SetReply(answer);
  if (alert.GetPlainText().isEmpty()) alert.SetText(logonFailed);
  alert.DoModal();
  isRefused_ = false;
  OnConnectionLost(false, LinkFailure::None);
}

void LogonChain::OnConnectionLost(bool wasLost, LinkFailure why) {
  if (app_.m_bForcedOff || isRefused_) return;
  qWarning() << "The trading link is down:" << linkFailureText(why);
  app_.mainFrame().UpdateConnectionPanes(3);
  StopApiThread();
  broadcastToChildren(app_.mainFrame().desktop(), WM_APP_API_DISCONNECTED);
  platform::post(app_.mainFrame().targetId(), WM_APP_API_DISCONNECTED);
  if (app_.session().onRegistrationLinkLost()) return;
  const bool isSilent = wasLost && why == LinkFailure::NoAnswer;
  if ((isUntrusted(why) || isSilent) && app_.session().onLinkRefused(why)) return;
  const auto server = app_.session().reconnect(wasLost, why);
  if (!server) return app_.Close();
  if (app_.m_bForcedOff) return;
  app_.m_pLogonInfo->LastLogonServer = *server;
  isReconnecting_ = true;
  expectAnswer();
  open(*server);
}

void LogonChain::expectAnswer() {
  // A message, since it leads to a dialog.
  patience_.startOnce(longestAnswer, [this] { platform::post(app_.targetId(), WM_APP_API_DISCONNECTED); });
}

void LogonChain::endEntrance() {
  app_.session().endRegistration();
  app_.session().endLogonDialog();
}

void LogonChain::OnShowSSORegister() {
  app_.session().endRegistration();
  app_.session().endLogonDialog();
  if (!app_.session().registerComputer()) app_.Close();
}

void LogonChain::RequestPasswordPolicy() {
  expectAnswer();
  SendRequest(BuildGeneralSettingRequest(passwordPolicy));
}

void LogonChain::OnApiReply(const CApiReplyData& reply) {
  static const ReplyTable<LogonChain> replies = {
      {{"GENERALSETTINGS_LISTSINGLE"}, answer(&LogonChain::onPasswordPolicy)},
      {{"EXCHANGE_CALENDARSTATUS_LIST"}, whole(&LogonChain::onCalendar)},
  };
  replies.handle(*this, reply);
}

void LogonChain::onPasswordPolicy(const XmlNode& answer) {
  const QString& pinState = app_.m_pLogonInfo->PinState;
  if (answer.attr("SettingName") != passwordPolicy || (pinState != u"2" && pinState != u"3")) return;
  answerCame();
  endEntrance();
  app_.session().endPinChange();
  const bool isDone = app_.session().changePin(answer.attr("SettingValue"), pinState == u"2");
  // With a new PIN the user logs on anew.
  if (!isDone || app_.m_bForcedOff) app_.Close();
}

void LogonChain::OnLogonAccepted() {
  if (!isEstablished_) {
    // A link that broke behind the notice has brought us here again.
    if (isAskingForRisk_) return;
    isAskingForRisk_ = true;
    endEntrance();
    const bool isAccepted = app_.session().showRiskNotice();
    isAskingForRisk_ = false;
    if (!isAccepted) return app_.Close();
  }
  if (std::exchange(app_.m_bClearSettingsOnLogon, false))
    for (const QString& group : {u"POS"_s, u"KEYSTROKE"_s, u"OPT"_s})
      SendRequest(BuildAccountSettingsClearRequest(app_.GetUserID(), group));
  RequestSettings();
}

void LogonChain::RequestSettings() {
  expectAnswer();
  hasSettings_ = hasData_ = false;
  app_.m_mainStorage.settings.request();
  app_.m_mainStorage.RequestAll(app_.GetUserID());
}

void LogonChain::onSettingsRefused(const CApiReplyData& reply) {
  answerCame();
  CAlertDlg alert;
  alert.SetReply(reply.element);
  alert.m_bShowCancel = true;
  if (!alert.DoModal()) return app_.Close();
  expectAnswer();
  app_.m_mainStorage.settings.request();
}

void LogonChain::OnSettingsLoaded() {
  if (patience_.isActive()) expectAnswer();  // of the data now
  app_.mainFrame().RetextStatusBar();
  if (!std::exchange(isEstablished_, true)) {
    if (app_.layout().hasWebPage()) WebPage::prepare();
    showMainFrame(app_.mainFrame(), app_.m_mainStorage.accounts);
    SendRequest(XmlElement("EXCHANGE_CALENDARSTATUS_LIST").text());
  }
  hasSettings_ = true;
  openDesktop();
}

void LogonChain::onLoaded() {
  hasData_ = true;
  openDesktop();
}

// Without the user's settings every window would open in its default place, and be saved there.
void LogonChain::openDesktop() {
  if (!hasSettings_ || !hasData_) return;
  answerCame();
  SetUpWindowPools(app_, !std::exchange(arePoolsReady_, true));
}

void LogonChain::onCalendar(const CApiReplyData& reply) { app_.session().showCalendarNotice(reply); }
