#include "shell/dialogs/CMessageDlg.h"

#include <QCheckBox>

#include "model/ModelHost.h"
#include "resources/Text.h"
#include "shell/views/FormTexts.h"

CMessageDlg::CMessageDlg() : MessageDialog(380) {}

bool CMessageDlg::Ask(int titleId, int textId, const std::optional<Outcomes>& outcomes) {
  CMessageDlg question;
  question.SetTitle(titleId);
  question.SetText(textId);
  question.m_outcomes = outcomes;
  return question.DoModal();
}

void CMessageDlg::askAside(std::function<void(bool agreed)> answered) {
  const MessageDialog* same = saying(GetPlainText());  // the older one, if there are two
  if (same && same != this) return deleteLater();
  isAside_ = true;
  connect(this, &QDialog::finished, this, [answered](int result) { answered(result == Accepted); });
  DoModal();
}

void CMessageDlg::SetTitleAndText(int titleId, const QString& text) {
  SetTitle(titleId);
  SetPlainText(text);
}

void CMessageDlg::SetTitleTextAndRemind(int titleId, const QString& text, bool showNeverRemind) {
  SetTitleAndText(titleId, text);
  m_bShowNeverRemind = showNeverRemind;
}

void CMessageDlg::reject() {
  if (m_nCancelCaption != Shutdown) MessageDialog::reject();
}

void CMessageDlg::prepare() {
  setPicture(m_bWarningIcon ? look::Icon::Warning : look::Icon::Question);
  QCheckBox* never = nullptr;
  if (m_bShowNeverRemind) {
    never = new QCheckBox(buttonText(textOf(Text::NeverRemindButton)));
    addBesideButtons(never);
  }
  if (m_bShowApplyNow) {
    addButton(Text::ApplyNowButton, [this] {
      m_bApplyNowPressed = true;
      accept();
    });
  }
  QPushButton* ok = addButton(m_nOkCaption, [this, never] {
    m_bNeverRemind = never && never->isChecked();
    accept();
  });
  QPushButton* cancel = addButton(m_nCancelCaption, [this] { done(Rejected); });
  if (m_outcomes) showOutcomes(*ok, *cancel, *m_outcomes);
  answerEnterWith(m_bEnterConfirms ? ok : cancel);
  if (m_nAutoCloseSeconds > 0) autoClose_.startOnce(std::chrono::seconds(m_nAutoCloseSeconds), [this] { accept(); });
  if (m_nWidth > 0 && m_nHeight > 0) setSize({m_nWidth, m_nHeight});
}
