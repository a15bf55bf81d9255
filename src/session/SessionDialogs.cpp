#include "session/SessionDialogs.h"

#include "model/schema/RecordRows.h"
#include "session/accounts/CEAccountDlg.h"
#include "session/guard/CLockDlg.h"
#include "session/guard/CLogout.h"
#include "session/guard/CReConnectDlg.h"
#include "session/logon/CSSOLogonDlg.h"
#include "session/notices/CExchangeCalendarStatusDlg.h"
#include "session/pin/CChangePINReminderView.h"
#include "session/pin/CSSOForceChangePINDlg.h"
#include "session/registration/CSSORegisterDlg.h"
#include "session/risk/CRiskDlg.h"
#include "session/risk/CRiskQuizDlg.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

CLogonInfo& logonRecord() { return *theApp().m_pLogonInfo; }

// Runs a dialog that the application can end. `open` names it meanwhile, also when another comes up over it.
template <class Dialog, class Base>
bool run(Dialog& dialog, Base*& open) {
  Base* const before = std::exchange(open, &dialog);
  const bool accepted = dialog.exec() == QDialog::Accepted;
  open = before;
  return accepted;
}

}  // namespace

bool SessionDialogs::RunLogonDialog() {
  CSSOLogonDlg dialog(logonRecord());
  return run(dialog, logon_);
}

void SessionDialogs::endLogonDialog() {
  if (logon_) logon_->accept();
}

bool SessionDialogs::onLogonRefused(int code, const XmlNode& answer) {
  if (registration_)
    registration_->onLogonRefused(code, answer);
  else if (logon_)
    logon_->onLogonRefused(code, answer);
  return registration_ || logon_;
}

bool SessionDialogs::onLinkRefused(LinkFailure why) {
  if (registration_)
    registration_->onLinkRefused(why);
  else if (logon_)
    logon_->onLinkRefused(why);
  return registration_ || logon_;
}

bool SessionDialogs::registerComputer() {
  CSSORegisterDlg dialog(logonRecord());
  return run(dialog, registration_);
}

void SessionDialogs::endRegistration() {
  if (registration_) registration_->accept();
}

void SessionDialogs::onRegistrationLogon() {
  if (registration_) registration_->onLogonAccepted();
}

bool SessionDialogs::onRegistrationLinkLost() { return registration_ && registration_->OnConnectionLost(); }

bool SessionDialogs::changePin(const QString& passwordPolicy, bool isFirst) {
  CSSOForceChangePINDlg dialog(logonRecord(), passwordPolicy, isFirst);
  return run(dialog, pinChange_);
}

void SessionDialogs::endPinChange() {
  if (pinChange_) pinChange_->accept();
}

bool SessionDialogs::chooseAccounts() {
  CEAccountDlg dialog;
  return run(dialog, accounts_);
}

void SessionDialogs::endAccountChoice() {
  if (accounts_) accounts_->accept();
}

bool SessionDialogs::showRiskNotice() { return CRiskDlg().exec() == QDialog::Accepted; }

void SessionDialogs::showCalendarNotice(const CApiReplyData& reply) {
  const auto* answer = dynamic_cast<const RecordRows<CExchangeCalendarStatus>*>(reply.rows.get());
  if (!answer) return;
  std::vector<CExchangeCalendarStatus> days;
  for (const auto& day : answer->records) days.push_back(*day);
  const bool isNews = std::any_of(days.begin(), days.end(), [](const auto& day) { return day.NeedNotifiy; });
  if (isNews) CExchangeCalendarStatusDlg(std::move(days)).exec();
}

bool SessionDialogs::remindOfPinChange() { return CChangePINReminderView(logonRecord()).exec() != QDialog::Accepted; }

bool SessionDialogs::runRiskQuiz(const QString& instrumentType) {
  return CRiskQuizDlg(instrumentType).exec() == QDialog::Accepted;
}

std::optional<QString> SessionDialogs::reconnect(bool linkWasLost, LinkFailure why) {
  // A dialog that was waiting for the logon waits again, once there is a server to try.
  const auto setConnecting = [this](bool connecting) {
    if (registration_)
      registration_->setConnecting(connecting);
    else if (logon_)
      logon_->setConnecting(connecting);
  };
  setConnecting(false);
  CReConnectDlg dialog(logonRecord(), linkWasLost, why);
  if (dialog.exec() != QDialog::Accepted) return std::nullopt;
  setConnecting(true);
  return dialog.selectedServer();
}

void SessionDialogs::lockScreen() { CLockDlg(logonRecord()).exec(); }

SessionControl::Logout SessionDialogs::askToLogOut() {
  CLogout dialog;
  dialog.exec();
  return dialog.choice();
}
