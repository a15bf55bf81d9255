#include "session/identity/CChangeLogonIDView.h"

#include "core/XmlElement.h"
#include "resources/Text.h"
#include "session/form/Alerts.h"
#include "session/identity/LogonIdRule.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CInformationDlg.h"
#include "shell/views/CChildFrame.h"

namespace {

constexpr int kLongestId = 15;

}  // namespace

CChangeLogonIDView::CChangeLogonIDView()
    : form_(*this, texts, Text::ChangeLoginIdTitle),
      oldId_(new QLineEdit(theApp().m_pLogonInfo->LogonID)),
      newId_(new FormEdit(FormEdit::Capitals, kLongestId)),
      question_(*this, form_) {
  oldId_->setReadOnly(true);
  form_.addRow(Text::OldLoginId, oldId_);
  form_.addRow(Text::NewLoginId, newId_);
  form_.addRow(0, texts.caption(new QLabel, Text::CapitalsHint));
  connect(form_.addAction(Text::ChangeButton), &QPushButton::clicked, this, [this] { OnChange(); });
  connect(form_.addCancel(Text::CancelButton), &QPushButton::clicked, this, [this] { GetParentFrame()->postClose(); });
}

void CChangeLogonIDView::OnInitialUpdate() {
  captionIcon = look::Icon::Key;
  AttachProcessor(false);
  GetParentFrame()->fixSize();
  newId_->setFocus();
}

void CChangeLogonIDView::OnChange() {
  const CLogonInfo& logon = *theApp().m_pLogonInfo;
  const QString newId = newId_->text().trimmed();
  if (newId.isEmpty() || newId == logon.LogonID) return newId_->refuse();
  if (!isLogonIdAllowed(newId)) {
    showAlert(Text::ChangeLoginIdTitle, Text::LoginIdBadCharacter);
    return newId_->refuse();
  }
  requestedId_ = newId;
  question_.change(XmlElement("SSO_CHANGE_LOGONID")
                       .attr("LogonID", logon.LogonID)
                       .attr("NewLogonID", newId)
                       .attr("UUID", logon.DeviceID)
                       .attr("RegistrationID", logon.RegistrationID)
                       .text());
}

void CChangeLogonIDView::OnApiReply(const CApiReplyData& reply) {
  if (!question_.isAnsweredBy(reply)) return;
  const XmlNode& answer = reply.element;
  if (!answer.is("ANSWER")) return showServerError(Text::LoginIdNotChanged, answer, Text::LoginIdNotChanged);
  if (answer.attr("Result") == u"1") return onChanged();
  const int refusal = logonIdRefusal(answer.attr("ErrorCode"));
  showAlert(Text::LoginIdNotChanged, refusal ? refusal : Text::LoginIdNotChanged);
  newId_->refuse();
}

void CChangeLogonIDView::onChanged() {
  takeNewId();
  CInformationDlg::Tell(Text::ChangeLoginIdTitle, Text::LoginIdChanged);
}

// Takes over the new ID when its answer was lost with the link, and the next logon has shown that it is valid.
void CChangeLogonIDView::OnModelChanged(const ModelChanges&) {
  if (requestedId_.isEmpty() || theApp().m_pLogonInfo->LogonID != requestedId_) return;
  question_.forget();
  takeNewId();
  form_.say(textOf(Text::LoginIdChanged), look::kFocus);
}

void CChangeLogonIDView::takeNewId() {
  CLogonInfo& logon = *theApp().m_pLogonInfo;
  logon.LogonID = logon.LastLogonID = std::exchange(requestedId_, {});
  logon.SavePreferences();  // the next logon offers the new name
  oldId_->setText(logon.LogonID);
  newId_->clear();
}
