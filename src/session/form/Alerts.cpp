#include "session/form/Alerts.h"

#include "core/XmlNode.h"
#include "model/ModelHost.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/dialogs/MessageText.h"

void showAlert(int headingId, int textId) { showAlert(headingId, textOf(textId)); }

void showAlert(int headingId, const QString& sentence) {
  CAlertDlg alert;
  alert.m_nHeadingId = headingId;
  alert.SetPlainText(sentence);
  alert.DoModal();
}

void showServerError(int headingId, const XmlNode& answer, int otherwiseId) {
  const QString error = serverErrorText(answer);
  showAlert(headingId, error.isEmpty() ? textOf(otherwiseId) : error);
}

void showSuccess(int textId) {
  CAlertDlg alert;
  alert.m_bWarningIcon = false;
  alert.SetText(textId);
  alert.DoModal();
}

bool askUser(int titleId, const QString& question) {
  CMessageDlg message;
  message.SetTitleAndText(titleId, question);
  message.m_bWarningIcon = true;
  return message.DoModal();
}
