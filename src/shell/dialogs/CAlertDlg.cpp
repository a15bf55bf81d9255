#include "shell/dialogs/CAlertDlg.h"

#include "model/ModelHost.h"
#include "resources/Text.h"
#include "shell/dialogs/MessageText.h"

CAlertDlg::CAlertDlg() : MessageDialog(300) { SetTitle(Text::Alert); }

void CAlertDlg::Show(int textId) {
  CAlertDlg alert;
  alert.SetText(textId);
  alert.DoModal();
}

void CAlertDlg::ShowReply(const XmlNode& element) {
  CAlertDlg alert;
  alert.SetReply(element);
  alert.DoModal();
}

void CAlertDlg::ShowOnce(int headingId, const QString& sentence) {
  if (saying(sentence)) return;
  CAlertDlg alert;
  alert.m_nHeadingId = headingId;
  alert.SetPlainText(sentence);
  alert.DoModal();
}

void CAlertDlg::SetReply(const XmlNode& element) {
  m_nTextMode = TextMode::Reply;
  m_pReplyXml = element;
}

void CAlertDlg::SetTitleAndMessageKey(int headingId, const QString& key) {
  m_nHeadingId = headingId;
  SetMessageKey(key);
}

QString CAlertDlg::message() const {
  if (m_nTextMode == TextMode::Reply) return refusalReason(m_pReplyXml);
  // In a list, a key without a text is shown itself, so that no reason is lost.
  if (m_nTextMode == TextMode::TextKeys && m_pTextKeys) return errorLines(*m_pTextKeys, true);
  return MessageDialog::message();
}

void CAlertDlg::prepare() {
  setPicture(m_bWarningIcon ? look::Icon::Warning : look::Icon::Success);
  QPushButton* confirm = addButton(Text::ConfirmButton, [this] { accept(); });
  if (m_bShowCancel) addButton(Text::CancelButton, [this] { reject(); });
  if (m_nAutoCloseSeconds > 0) countdown_.start(std::chrono::seconds(1), [this, confirm] { countDown(*confirm); });
}

void CAlertDlg::countDown(QPushButton& confirm) {
  const int left = m_nAutoCloseSeconds - ticks_++;
  if (left > 0) return confirm.setText(QStringLiteral("%1 (%2)").arg(textOf(Text::ConfirmButton)).arg(left));
  countdown_.stop();
  accept();
}
