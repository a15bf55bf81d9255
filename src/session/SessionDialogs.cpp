#include "session/SessionDialogs.h"

#include <QAccessible>
#include <QTimer>

#include "core/Edition.h"
#include "model/schema/RecordRows.h"
#include "session/accounts/CEAccountDlg.h"
#include "session/guard/CLockDlg.h"
#include "session/guard/CLogout.h"
#include "session/guard/CReConnectDlg.h"
#include "session/logon/CLogonDlg.h"
#include "session/logon/CSSOLogonDlg.h"
#include "session/notices/CExchangeCalendarStatusDlg.h"
#include "session/pin/CChangePINReminderView.h"
#include "session/pin/CSSOForceChangePINDlg.h"
#include "session/registration/CSSORegisterDlg.h"
#include "session/risk/CRiskDlg.h"
#include "session/risk/CRiskQuizDlg.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/frame/ScreenLock.h"

using namespace std::chrono_literals;

namespace {

CLogonInfo& logonRecord() { return *theApp().m_pLogonInfo; }

// Runs a dialog that the application can end: `open` points to it while it is open.
template <class Dialog, class Base>
bool run(Dialog&& dialog, Base*& open) {
  open = &dialog;
  const bool accepted = dialog.exec() == QDialog::Accepted;
  if (open == &dialog) open = nullptr;
  return accepted;
}

// Closes the dialog at once. Its `run` returns later, after the dialogs that the application opens next.
template <class Dialog>
void end(Dialog*& open) {
  if (open) std::exchange(open, nullptr)->accept();
}

}  // namespace

bool SessionDialogs::RunLogonDialog() {
  return edition::singleSignOn ? run(CSSOLogonDlg(logonRecord()), m_pLogonDlg)
                               : run(CLogonDlg(logonRecord()), m_pLogonDlg);
}

void SessionDialogs::endLogonDialog() { end(m_pLogonDlg); }

LogonEntrance* SessionDialogs::entrance() {
  // Once this computer is registered, a lost link is followed by the usual logon, which needs no dialog.
  if (m_pRegisterDlg && m_pRegisterDlg->isRegistered()) endRegistration();
  return m_pRegisterDlg ? static_cast<LogonEntrance*>(m_pRegisterDlg) : m_pLogonDlg;
}

bool SessionDialogs::onLogonRefused(const LogonRefusal& refusal) {
  LogonEntrance* waiting = entrance();
  if (waiting) waiting->OnLogonFailed(refusal);
  return waiting;
}

bool SessionDialogs::onLinkRefused(LinkFailure why) {
  LogonEntrance* waiting = entrance();
  if (waiting) waiting->onLinkRefused(why);
  return waiting;
}

bool SessionDialogs::registerComputer() { return run(CSSORegisterDlg(logonRecord()), m_pRegisterDlg); }

void SessionDialogs::endRegistration() { end(m_pRegisterDlg); }

void SessionDialogs::onRegistrationLogon() {
  if (m_pRegisterDlg) m_pRegisterDlg->onLogonAccepted();
}

bool SessionDialogs::onRegistrationLinkLost() { return m_pRegisterDlg && m_pRegisterDlg->OnConnectionLost(); }

bool SessionDialogs::changePin(const QString& passwordPolicy, bool isFirst) {
  CSSOForceChangePINDlg dialog(logonRecord(), isFirst);
  dialog.SetPasswordPolicy(passwordPolicy);
  return run(dialog, m_pForcePINDlg);
}

void SessionDialogs::endPinChange() { end(m_pForcePINDlg); }

bool SessionDialogs::chooseAccounts() { return run(CEAccountDlg(), m_pEAccountDlg); }

void SessionDialogs::endAccountChoice() { end(m_pEAccountDlg); }

bool SessionDialogs::showRiskNotice(const std::function<void()>& whenAgreed) {
  return run(CRiskDlg(whenAgreed), m_pRiskDlg);
}

void SessionDialogs::endRiskNotice() { end(m_pRiskDlg); }

void SessionDialogs::showCalendarNotice(const CApiReplyData& reply) {
  const auto* answer = dynamic_cast<const RecordRows<CExchangeCalendarStatus>*>(reply.rows.get());
  if (!answer) return;
  std::vector<CExchangeCalendarStatus> days;
  for (const auto& day : answer->records) days.push_back(*day);
  const bool isNews = std::any_of(days.begin(), days.end(), [](const auto& day) { return day.NeedNotifiy; });
  if (!isNews) return;
  const auto show = [days] { (new CExchangeCalendarStatusDlg(days))->showAside(); };
  // The desktop opens just now, and screen readers drop notifications among so many events.
  QAccessible::isActive() ? QTimer::singleShot(1s, &theApp().mainFrame(), show) : show();
}

bool SessionDialogs::remindOfPinChange() { return CChangePINReminderView(logonRecord()).exec() != QDialog::Accepted; }

bool SessionDialogs::runRiskQuiz(const QString& instrumentType) {
  return CRiskQuizDlg(instrumentType, Text::PlaceAgainAfterQuiz).exec() == QDialog::Accepted;
}

std::optional<QString> SessionDialogs::reconnect(bool linkWasLost, LinkFailure why) {
  // The dialog that waits for the logon is usable while the user looks for a server, and waits again after that.
  const auto setConnecting = [this](bool connecting) {
    if (LogonEntrance* waiting = entrance()) waiting->setConnecting(connecting);
  };
  setConnecting(false);
  endAccountChoice();  // the next logon asks with a new list
  CReConnectDlg dialog(logonRecord(), linkWasLost, why);
  if (dialog.exec() != QDialog::Accepted) return std::nullopt;
  setConnecting(true);
  return dialog.selectedServer();
}

// Unlocks the screen as soon as the dialog has ended. exec() returns later, after the dialogs that the lock held back.
void SessionDialogs::lockScreen() {
  CLockDlg lock(logonRecord());
  QObject::connect(&lock, &QDialog::finished, [] { theApp().mainFrame().screenLock().unlock(); });
  lock.exec();
}

SessionControl::Logout SessionDialogs::askToLogOut() {
  CLogout dialog;
  dialog.exec();
  return dialog.choice();
}
