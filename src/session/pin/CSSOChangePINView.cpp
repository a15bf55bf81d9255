#include "session/pin/CSSOChangePINView.h"

#include "model/routing/ReplyTable.h"
#include "resources/Text.h"
#include "session/form/Alerts.h"
#include "session/pin/PinRequests.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/views/CChildFrame.h"

namespace {

constexpr PinPolicy kPolicy{.length = 8, .digits = 1, .unused = 2, .capitals = 1, .smallLetters = 1};

}  // namespace

CSSOChangePINView::CSSOChangePINView()
    : form_(*this, texts, Text::ChangePasswordTitle),
      oldPin_(new FormEdit(FormEdit::Secret, 30)),
      newPin_(new FormEdit(FormEdit::Secret, 15)),
      confirmation_(new FormEdit(FormEdit::Secret, 15)),
      rules_(new PinRulesPanel(texts, *oldPin_, *newPin_)),
      question_(*this, form_) {
  rules_->setPolicy(PinPolicy::parse(theApp().GetGeneralSetting(QStringLiteral("EService_Password_Policy")), kPolicy));
  form_.addRow(Text::OldPassword, oldPin_);
  form_.addRow(Text::NewPassword, newPin_);
  form_.addRow(Text::ConfirmPassword, confirmation_);
  form_.addHeading(Text::NewPasswordMustBe);
  form_.addWide(rules_);
  change_ = form_.addAction(Text::ChangeButton);
  change_->setEnabled(false);
  connect(change_, &QPushButton::clicked, this, [this] { OnChange(); });
  connect(form_.addCancel(Text::CancelButton), &QPushButton::clicked, this, [this] { GetParentFrame()->postClose(); });
  connect(newPin_, &QLineEdit::textChanged, this, [this] { CheckPolicy(); });
}

void CSSOChangePINView::OnInitialUpdate() {
  captionIcon = look::Icon::Key;
  AttachProcessor(false);
  GetParentFrame()->fixSize();
  oldPin_->setFocus();
}

void CSSOChangePINView::CheckPolicy() { change_->setEnabled(rules_->check(newPin_->text())); }

void CSSOChangePINView::OnChange() {
  const QString oldPin = oldPin_->text().trimmed();
  const QString newPin = newPin_->text();
  const struct {
    bool isWrong;
    int textId;
    FormEdit* edit;
  } checks[] = {{oldPin.isEmpty(), Text::InputOldPassword, oldPin_},
                {newPin.isEmpty(), Text::InputNewPassword, newPin_},
                {confirmation_->text().isEmpty(), Text::InputConfirmPassword, confirmation_},
                {oldPin_->text() == newPin, Text::PasswordUnchanged, newPin_},
                {newPin != confirmation_->text(), Text::PasswordsDiffer, newPin_},
                {newPin.contains(u' '), Text::NoSpaces, newPin_}};
  for (const auto& check : checks) {
    if (!check.isWrong) continue;
    showAlert(0, check.textId);
    return check.edit->refuse();
  }
  oldDigest_ = CLogonInfo::DigestOfPin(oldPin_->text());
  newDigest_ = CLogonInfo::DigestOfPin(newPin);
  digestInDoubt_ = theApp().m_pLogonInfo->NewPinDigest();
  question_.ask(BuildSsoRequestChangePin(*theApp().m_pLogonInfo));
}

void CSSOChangePINView::OnApiReply(const CApiReplyData& reply) {
  if (!question_.isAnsweredBy(reply)) return;
  isChangeOut_ = false;
  if (isRefusal(reply)) {
    onUnchanged(false);
    showServerError(Text::PasswordNotChanged, reply.element, Text::PasswordNotChanged);
  } else if (reply.API == u"SSO_REQUEST_CHANGE_PIN") {
    onKey(reply.element);
  } else if (reply.API == u"SSO_CHANGE_PIN") {
    onChanged(reply.element);
  }
}

void CSSOChangePINView::onKey(const XmlNode& answer) {
  QString request;
  if (answer.attr("Result") == u"1")
    request = BuildSsoChangePin(*theApp().m_pLogonInfo, newDigest_, oldDigest_, answer.attr("OneTimeKey"));
  if (request.isEmpty()) return showAlert(Text::ChangePasswordTitle, Text::PasswordNotChanged);
  theApp().m_pLogonInfo->expectPinDigest(newDigest_);
  isChangeOut_ = true;
  question_.change(request, Text::PinMayHaveChanged);
}

// Tells the outcome of a change whose answer was lost with the link, once the next logon has shown which PIN is valid.
void CSSOChangePINView::OnModelChanged(const ModelChanges&) {
  const CLogonInfo& logon = *theApp().m_pLogonInfo;
  if (!isChangeOut_ || logon.mayNewPinHold()) return;
  isChangeOut_ = false;
  question_.forget();
  if (logon.PinDigest() != newDigest_) return form_.sayError(textOf(Text::PasswordNotChanged));
  takeNewPin();
  form_.say(textOf(Text::PasswordChanged), look::kFocus);
}

void CSSOChangePINView::takeNewPin() {
  theApp().m_pLogonInfo->SetPinDigest(newDigest_);
  for (FormEdit* edit : {oldPin_, newPin_, confirmation_}) edit->clear();
  change_->setEnabled(false);
  rules_->reset();
}

// When the answer to an earlier change was lost, and the PIN that was valid before is refused now, that change had been
// carried out: its PIN is the valid one.
void CSSOChangePINView::onUnchanged(bool isOldOneWrong) {
  CLogonInfo& logon = *theApp().m_pLogonInfo;
  if (digestInDoubt_.isEmpty()) return logon.forgetNewPin();
  const bool hasChangedBefore = isOldOneWrong && oldDigest_ == logon.PinDigest();
  hasChangedBefore ? logon.SetPinDigest(digestInDoubt_) : logon.expectPinDigest(digestInDoubt_);
}

void CSSOChangePINView::onChanged(const XmlNode& answer) {
  const QString result = answer.attr("Result");
  if (result != u"1") onUnchanged(result == u"7");
  if (result == u"1" || theApp().m_pLogonInfo->PinDigest() == newDigest_) {
    takeNewPin();
    CInformationDlg::Tell(Text::ChangePasswordTitle, Text::PasswordChanged);
    GetParentFrame()->postClose();
  } else if (result == u"7") {
    showAlert(Text::ChangePasswordTitle, Text::WrongOldPassword);
    oldPin_->refuse();
  } else if (result == u"8") {
    showAlert(Text::ChangePasswordTitle, Text::CannotReusePreviousPassword);
    newPin_->refuse();
  } else {
    showAlert(Text::ChangePasswordTitle, result == u"9" ? Text::PasswordChangeTimedOut : Text::PasswordNotChanged);
  }
}
