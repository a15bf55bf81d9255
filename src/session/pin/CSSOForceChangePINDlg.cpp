#include "session/pin/CSSOForceChangePINDlg.h"

#include <QKeyEvent>

#include "core/CLogonInfo.h"
#include "session/form/Alerts.h"
#include "session/identity/LogonIdRule.h"
#include "session/pin/PinRequests.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr int kFirstLogon = 400205;
constexpr int kChangePassword = 400206;
constexpr int kChanged = 200193;
constexpr int kFailed = 200194;
constexpr int kReused = 200195;
constexpr int kTimedOut = 200192;
constexpr int kShortestPin = 8;  // whatever the policy says
constexpr int kShortestLogonId = 6;

}  // namespace

CSSOForceChangePINDlg::CSSOForceChangePINDlg(CLogonInfo& logon, bool isFirstLogon)
    : SessionDialog(isFirstLogon ? kFirstLogon : kChangePassword),
      logon_(logon),
      isFirstLogon_(isFirstLogon),
      titleId_(isFirstLogon ? kFirstLogon : kChangePassword),
      logonId_(new FormEdit(FormEdit::Capitals, 15)),
      newPin_(new FormEdit(FormEdit::Secret, 15)),
      confirmation_(new FormEdit(FormEdit::Secret, 15)),
      rules_(new PinRulesPanel(texts, *logonId_, *newPin_)),
      question_(*this, form_) {
  removeCloseBox();
  SetPasswordPolicy({});
  logonId_->setText(logon.LogonID);
  logonId_->setEnabled(isFirstLogon);
  form_.addRow(1069, logonId_);
  form_.addRow(103901, newPin_);
  form_.addRow(103903, confirmation_);
  form_.addHeading(105644);
  form_.addWide(rules_);
  confirm_ = form_.addAction(300006);
  confirm_->setEnabled(false);
  connect(confirm_, &QPushButton::clicked, this, [this] { OnConfirm(); });
  QPushButton* cancel = form_.addCancel(300001);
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

// Either button ends the program: Return only ever moves on.
bool CSSOForceChangePINDlg::eventFilter(QObject* button, QEvent* event) {
  const int key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(event)->key() : 0;
  if (key != Qt::Key_Return && key != Qt::Key_Enter) return SessionDialog::eventFilter(button, event);
  focusNextChild();
  return true;
}

void CSSOForceChangePINDlg::refuse(int textId, FormEdit* edit) {
  showAlert(titleId_, textId);
  edit->refuse();
}

bool CSSOForceChangePINDlg::checkLogonId() {
  const QString logonId = logonId_->text().trimmed();
  if (!isLogonIdAllowed(logonId)) return refuse(logonIdTexts::badCharacters, logonId_), false;
  if (logonId.size() < kShortestLogonId) return refuse(logonIdTexts::tooShort, logonId_), false;
  return true;
}

bool CSSOForceChangePINDlg::checkPin() {
  const QString pin = newPin_->text();
  const struct {
    bool isWrong;
    int textId;
    FormEdit* edit;
  } checks[] = {{pin.isEmpty(), 200061, newPin_},
                {confirmation_->text().isEmpty(), 200063, confirmation_},
                {pin != confirmation_->text(), 200060, newPin_},
                {pin.size() < kShortestPin, 200065, newPin_},
                {pin.contains(u' '), 200069, newPin_},
                {logon_.IsPin(pin), 200064, newPin_}};
  for (const auto& check : checks)
    if (check.isWrong) return refuse(check.textId, check.edit), false;
  return true;
}

void CSSOForceChangePINDlg::OnConfirm() {
  if ((isFirstLogon_ && !checkLogonId()) || !checkPin()) return;
  const QByteArray pin = CLogonInfo::DigestOfPin(newPin_->text());
  const QString request =
      isFirstLogon_ ? BuildSsoFirstTimePin(logon_, pin, logonId_->text()) : BuildSsoForceChangePin(logon_, pin);
  if (request.isEmpty())
    showAlert(titleId_, kFailed);
  else
    question_.ask(request);
}

void CSSOForceChangePINDlg::OnApiReply(const CApiReplyData& reply) {
  if (!question_.isAnsweredBy(reply)) return;
  const XmlNode& answer = reply.element;
  if (!answer.is("ANSWER")) return showServerError(titleId_, answer, kFailed);
  const QString result = answer.attr("Result");
  const QString error = answer.attr("ErrorCode");
  if (result == u"1") return onChanged();
  if (const int refusal = logonIdRefusal(error)) return refuse(refusal, logonId_);
  if (result == u"8" || error == u"50021") return refuse(kReused, newPin_);
  showAlert(titleId_, result == u"9" || error == u"50575" ? kTimedOut : kFailed);
}

void CSSOForceChangePINDlg::onChanged() {
  theApp().m_bForcedOff = true;  // the program ends here, and asks nothing
  form_.setResting(true);
  showMessage(titleId_, kChanged);
  accept();
}
