#include "session/pin/CSSOForceChangePINDlg.h"

#include <QKeyEvent>

#include "core/CLogonInfo.h"
#include "model/routing/ReplyTable.h"
#include "platform/windows/TypingKey.h"
#include "resources/Text.h"
#include "session/form/Alerts.h"
#include "session/identity/LogonIdRule.h"
#include "session/pin/PinRequests.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CInformationDlg.h"

namespace {

constexpr int kShortestPin = 8;  // whatever the policy says
constexpr int kShortestLogonId = 6;

}  // namespace

CSSOForceChangePINDlg::CSSOForceChangePINDlg(CLogonInfo& logon, bool isFirstLogon)
    : SessionDialog(isFirstLogon ? Text::FirstTimeLoginTitle : Text::ForcedChangePasswordTitle),
      logon_(logon),
      isFirstLogon_(isFirstLogon),
      titleId_(isFirstLogon ? Text::FirstTimeLoginTitle : Text::ForcedChangePasswordTitle),
      logonId_(new FormEdit(FormEdit::Capitals, 15)),
      newPin_(new FormEdit(FormEdit::Secret, 15)),
      confirmation_(new FormEdit(FormEdit::Secret, 15)),
      rules_(new PinRulesPanel(texts, *logonId_, *newPin_)),
      question_(*this, form_) {
  removeCloseBox();
  SetPasswordPolicy({});
  logonId_->setText(logon.LogonID);
  logonId_->setEnabled(isFirstLogon);
  if (!isFirstLogon) form_.addText(Text::WhyPasswordChanges);
  form_.addRow(Text::LoginId, logonId_);
  form_.addRow(Text::NewPassword, newPin_);
  form_.addRow(Text::ConfirmPassword, confirmation_);
  form_.addHeading(Text::NewPasswordMustBe);
  form_.addWide(rules_);
  confirm_ = form_.addAction(Text::ConfirmButton);
  confirm_->setEnabled(false);
  connect(confirm_, &QPushButton::clicked, this, [this] { OnConfirm(); });
  QPushButton* cancel = form_.addCancel(Text::CancelButton);
  connect(cancel, &QPushButton::clicked, this, [this] { reject(); });
  for (QPushButton* button : {confirm_, cancel}) button->installEventFilter(this);
  connect(newPin_, &QLineEdit::textChanged, this, [this] { CheckPolicy(); });
  (isFirstLogon ? logonId_ : newPin_)->setFocus();
  if (isFirstLogon) logonId_->selectAll();
}

void CSSOForceChangePINDlg::SetPasswordPolicy(const QString& setting) {
  rules_->setPolicy(PinPolicy::parse(setting, {}));
  rules_->hideIdleRules();
}

void CSSOForceChangePINDlg::CheckPolicy() { confirm_->setEnabled(rules_->check(newPin_->text())); }

// Return moves on from a button, as from a field, and never presses it: either button ends the program.
bool CSSOForceChangePINDlg::eventFilter(QObject* button, QEvent* event) {
  const bool isEnter = event->type() == QEvent::KeyPress && platform::isEnter(static_cast<QKeyEvent&>(*event));
  if (!isEnter) return SessionDialog::eventFilter(button, event);
  focusNextChild();
  return true;
}

void CSSOForceChangePINDlg::refuse(int textId, FormEdit* edit) {
  showAlert(titleId_, textId);
  edit->refuse();
}

bool CSSOForceChangePINDlg::checkLogonId() {
  const QString logonId = logonId_->text().trimmed();
  if (!isLogonIdAllowed(logonId)) return refuse(Text::LoginIdBadCharacter, logonId_), false;
  if (logonId.size() < kShortestLogonId) return refuse(Text::LoginIdTooShort, logonId_), false;
  return true;
}

bool CSSOForceChangePINDlg::checkPin() {
  const QString pin = newPin_->text();
  const struct {
    bool isWrong;
    int textId;
    FormEdit* edit;
  } checks[] = {{pin.isEmpty(), Text::InputNewPassword, newPin_},
                {confirmation_->text().isEmpty(), Text::InputConfirmPassword, confirmation_},
                {pin != confirmation_->text(), Text::PasswordsDiffer, newPin_},
                {pin.size() < kShortestPin, Text::PasswordTooShort, newPin_},
                {pin.contains(u' '), Text::NoSpaces, newPin_},
                {logon_.PinDigest() == CLogonInfo::DigestOfPin(pin), Text::PasswordUnchanged, newPin_}};
  for (const auto& check : checks)
    if (check.isWrong) return refuse(check.textId, check.edit), false;
  return true;
}

void CSSOForceChangePINDlg::OnConfirm() {
  if ((isFirstLogon_ && !checkLogonId()) || !checkPin()) return;
  const QByteArray pin = CLogonInfo::DigestOfPin(newPin_->text());
  const QString request =
      isFirstLogon_ ? BuildSsoFirstTimePin(logon_, pin, logonId_->text()) : BuildSsoForceChangePin(logon_, pin);
  if (request.isEmpty()) return showAlert(titleId_, Text::PasswordChangeFailed);
  logon_.expectPinDigest(pin);
  question_.change(request, Text::PinMayHaveChanged);
}

void CSSOForceChangePINDlg::OnApiReply(const CApiReplyData& reply) {
  if (!question_.isAnsweredBy(reply)) return;
  const XmlNode& answer = reply.element;
  if (isRefusal(reply)) {
    logon_.forgetNewPin();
    return showServerError(titleId_, answer, Text::PasswordChangeFailed);
  }
  const QString result = answer.attr("Result");
  const QString error = answer.attr("ErrorCode");
  if (result == u"1") return onChanged();
  logon_.forgetNewPin();
  if (const int refusal = logonIdRefusal(error)) return refuse(refusal, logonId_);
  if (result == u"8" || error == u"50021") return refuse(Text::PasswordChangeReused, newPin_);
  showAlert(titleId_, result == u"9" || error == u"50575" ? Text::PasswordChangeTimedOut : Text::PasswordChangeFailed);
}

void CSSOForceChangePINDlg::onChanged() {
  theApp().m_bForcedOff = true;  // the program ends here, and asks nothing
  if (isFirstLogon_) {
    logon_.LogonID = logon_.LastLogonID = logonId_->text().trimmed();
    logon_.SavePreferences();  // the next logon offers the new name
  }
  form_.setWaiting(true);
  CInformationDlg::Tell(titleId_, Text::PasswordChangedLoginAgain);
  accept();
}
