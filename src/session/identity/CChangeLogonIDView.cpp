#include "session/identity/CChangeLogonIDView.h"

#include "core/XmlElement.h"
#include "session/form/Alerts.h"
#include "session/form/FixedFrame.h"
#include "session/identity/LogonIdRule.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

constexpr int kTitle = 400154;
constexpr int kChanged = 200070;
constexpr int kFailure = 200071;
constexpr int kLongestId = 15;

}  // namespace

CChangeLogonIDView::CChangeLogonIDView()
    : form_(*this, texts, kTitle),
      oldId_(new QLineEdit(theApp().m_pLogonInfo->LogonID)),
      newId_(new FormEdit(FormEdit::Capitals, kLongestId)),
      question_(*this, form_) {
  oldId_->setReadOnly(true);
  form_.addRow(103552, oldId_);
  form_.addRow(103553, newId_);
  form_.addRow(0, texts.caption(new QLabel, 103554));
  connect(form_.addAction(300003), &QPushButton::clicked, this, [this] { OnChange(); });
  connect(form_.addCancel(300001), &QPushButton::clicked, this, [this] { GetParentFrame()->postClose(); });
}

void CChangeLogonIDView::OnInitialUpdate() {
  captionIcon = 555;
  AttachProcessor(false);
  fixFrame(*GetParentFrame());
  newId_->setFocus();
}

void CChangeLogonIDView::OnChange() {
  const CLogonInfo& logon = *theApp().m_pLogonInfo;
  const QString newId = newId_->text().trimmed();
  if (newId.isEmpty() || newId == logon.LogonID) return;
  if (!isLogonIdAllowed(newId)) {
    showAlert(kTitle, logonIdTexts::badCharacters);
    return newId_->refuse();
  }
  requestedId_ = newId;
  question_.ask(XmlElement("SSO_CHANGE_LOGONID")
                    .attr("LogonID", logon.LogonID)
                    .attr("NewLogonID", newId)
                    .attr("UUID", logon.DeviceID)
                    .attr("RegistrationID", logon.RegistrationID)
                    .text());
}

void CChangeLogonIDView::OnApiReply(const CApiReplyData& reply) {
  if (!question_.isAnsweredBy(reply)) return;
  const XmlNode& answer = reply.element;
  if (!answer.is("ANSWER")) return showServerError(kFailure, answer, kFailure);
  if (answer.attr("Result") == u"1") return onChanged();
  const int refusal = logonIdRefusal(answer.attr("ErrorCode"));
  showAlert(kFailure, refusal ? refusal : kFailure);
  newId_->refuse();
}

void CChangeLogonIDView::onChanged() {
  CLogonInfo& logon = *theApp().m_pLogonInfo;
  logon.LogonID = logon.LastLogonID = requestedId_;
  logon.SavePreferences();  // the next logon offers the new name
  oldId_->setText(requestedId_);
  newId_->clear();
  showMessage(kTitle, kChanged);
}
