#include "session/pin/CSSOChangePINView.h"

#include "session/form/Alerts.h"
#include "session/form/FixedFrame.h"
#include "session/pin/PinRequests.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr int kTitle = 400153;
constexpr int kFailure = 200068;
constexpr PinPolicy kPolicy{.length = 8, .digits = 1, .unused = 2, .capitals = 1, .smallLetters = 1};

}  // namespace

CSSOChangePINView::CSSOChangePINView()
    : form_(*this, texts, kTitle),
      oldPin_(new FormEdit(FormEdit::Secret, 30)),
      newPin_(new FormEdit(FormEdit::Secret, 15)),
      confirmation_(new FormEdit(FormEdit::Secret, 15)),
      rules_(new PinRulesPanel(texts, *oldPin_, *newPin_)),
      question_(*this, form_) {
  rules_->setPolicy(PinPolicy::parse(theApp().GetGeneralSetting(QStringLiteral("EService_Password_Policy")), kPolicy));
  form_.addRow(103902, oldPin_);
  form_.addRow(103901, newPin_);
  form_.addRow(103903, confirmation_);
  form_.addHeading(105605);
  form_.addWide(rules_);
  change_ = form_.addAction(300003);
  change_->setEnabled(false);
  connect(change_, &QPushButton::clicked, this, [this] { OnChange(); });
  connect(form_.addCancel(300001), &QPushButton::clicked, this, [this] { GetParentFrame()->postClose(); });
  connect(newPin_, &QLineEdit::textChanged, this, [this] { CheckPolicy(); });
}

void CSSOChangePINView::OnInitialUpdate() {
  captionIcon = 555;
  AttachProcessor(false);
  fixFrame(*GetParentFrame());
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
  } checks[] = {{oldPin.isEmpty(), 200062, oldPin_},
                {newPin.isEmpty(), 200061, newPin_},
                {confirmation_->text().isEmpty(), 200063, confirmation_},
                {oldPin_->text() == newPin, 200064, newPin_},
                {newPin != confirmation_->text(), 200060, newPin_},
                {newPin.contains(u' '), 200069, newPin_}};
  for (const auto& check : checks) {
    if (!check.isWrong) continue;
    showAlert(0, check.textId);
    return check.edit->refuse();
  }
  oldDigest_ = CLogonInfo::DigestOfPin(oldPin_->text());
  newDigest_ = CLogonInfo::DigestOfPin(newPin);
  question_.ask(BuildSsoRequestChangePin(*theApp().m_pLogonInfo));
}

void CSSOChangePINView::OnApiReply(const CApiReplyData& reply) {
  if (!question_.isAnsweredBy(reply)) return;
  if (!reply.element.is("ANSWER"))
    showServerError(kFailure, reply.element, kFailure);
  else if (reply.API == u"SSO_REQUEST_CHANGE_PIN")
    onKey(reply.element);
  else if (reply.API == u"SSO_CHANGE_PIN")
    onChanged(reply.element);
}

void CSSOChangePINView::onKey(const XmlNode& answer) {
  QString request;
  if (answer.attr("Result") == u"1")
    request = BuildSsoChangePin(*theApp().m_pLogonInfo, newDigest_, oldDigest_, answer.attr("OneTimeKey"));
  if (request.isEmpty())
    showAlert(kTitle, kFailure);
  else
    question_.ask(request);
}

void CSSOChangePINView::onChanged(const XmlNode& answer) {
  const QString result = answer.attr("Result");
  if (result == u"1") {
    theApp().m_pLogonInfo->SetPinDigest(newDigest_);
    for (FormEdit* edit : {oldPin_, newPin_, confirmation_}) edit->clear();
    change_->setEnabled(false);
    rules_->reset();
    showMessage(kTitle, 200067);
  } else if (result == u"7") {
    showAlert(kTitle, 200100);
    oldPin_->refuse();
  } else if (result == u"8") {
    showAlert(kTitle, 200099);
    newPin_->refuse();
  } else {
    showAlert(kTitle, result == u"9" ? 200192 : kFailure);
  }
}
