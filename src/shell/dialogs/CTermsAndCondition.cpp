#include "shell/dialogs/CTermsAndCondition.h"

#include <QHBoxLayout>
#include <QPushButton>
#include <QTextEdit>

#include "look/Look.h"
#include "model/ModelHost.h"
#include "model/records/HistoryRecords.h"
#include "model/records/RecordText.h"
#include "resources/Text.h"
#include "shell/dialogs/TickLine.h"
#include "shell/views/FormLayout.h"

namespace {

constexpr int kLearnMoreResult = 3;

struct Captions {
  int accept, refuse;  // 0: no such button
};

Captions captionsOf(const CTermsAndCondition& terms) {
  if (terms.m_bInfoOnly) return {0, Text::ConfirmButton};
  if (terms.m_bLearnMore) return {Text::AgreeButton, 0};
  if (terms.m_bNextButton) return {Text::NextButton, Text::CancelButton};
  if (terms.m_bConfirmButton) return {Text::ConfirmButton, Text::CancelButton};
  return {Text::AgreeButton, Text::NotAgreeButton};
}

}  // namespace

void CTermsAndCondition::SetCheckBoxTexts(const QString& first, const QString& second, const QString& third) {
  m_strAgreeText = first;
  m_strAgreeText2 = second;
  m_strAgreeText3 = third;
  m_bThreeBoxes = true;
}

void CTermsAndCondition::SetService(const CServices& service) {
  const int language = ModelHost::current().GetLanguage();
  m_strHeadline = localText(language, service.Name, service.Name1, service.Name2);
  m_bHeadlineBold = true;
  m_strText = localText(language, service.TermsAndCondition1, service.TermsAndCondition2, service.TermsAndCondition3);
}

bool CTermsAndCondition::DoModal() {
  build();
  const int result = exec();
  m_bLearnMorePressed = result == kLearnMoreResult;
  return result != Rejected;
}

void CTermsAndCondition::build() {
  setWindowTitle(m_strTitle.isEmpty() ? textOf(Text::TermsAndConditions) : m_strTitle);
  auto* form = new QVBoxLayout(this);
  form->setContentsMargins(16, 16, 16, 16);
  form->setSpacing(8);
  form->addWidget(makeText(), 1);

  const bool mustTick = !m_bInfoOnly && !m_bLearnMore;
  if (mustTick) {
    QStringList captions{m_strAgreeText.isEmpty() ? textOf(Text::AgreeToGeneralTerms) : m_strAgreeText};
    if (m_bThreeBoxes) captions << m_strAgreeText2 << m_strAgreeText3;
    for (const QString& caption : captions) {
      auto* line = new TickLine(caption);
      boxes_.push_back(&line->box());
      form->addWidget(line);
    }
  }

  QHBoxLayout* buttons = dialogButtons({});
  const Captions captions = captionsOf(*this);
  if (captions.accept) {
    QPushButton* accept = addButton(*buttons, captions.accept, Accepted);
    accept->setDefault(mustTick || m_bInfoOnly);  // Enter by habit agrees to no terms that have just come up
    accept->setEnabled(!mustTick);
    const auto decide = [this, accept] {
      accept->setEnabled(std::all_of(boxes_.begin(), boxes_.end(), [](QCheckBox* box) { return box->isChecked(); }));
    };
    for (QCheckBox* box : boxes_) connect(box, &QCheckBox::toggled, this, decide);
  }
  if (captions.refuse) addButton(*buttons, captions.refuse, Rejected);
  if (m_bLearnMore && !m_bInfoOnly) addButton(*buttons, Text::LearnMoreButton, kLearnMoreResult);
  form->addSpacing(4);
  form->addLayout(buttons);
  const int highest = this->highest();  // the text scrolls
  m_nHeight > 0 ? setFixedSize(m_nWidth > 0 ? m_nWidth : 520, std::min(m_nHeight, highest)) : resize(520, 460);
}

QWidget* CTermsAndCondition::makeText() {
  auto* box = new QTextEdit;
  box->setReadOnly(true);
  box->setTabChangesFocus(true);
  box->document()->setDocumentMargin(8);
  box->setFont(look::font(13));
  QTextCursor text(box->document());
  if (!m_strHeadline.isEmpty()) {
    QTextCharFormat headline;
    headline.setFontWeight(m_bHeadlineBold ? QFont::Bold : QFont::Normal);
    headline.setFontUnderline(m_bHeadlineUnderline);
    headline.setFontItalic(m_bHeadlineItalic);
    text.insertText(m_strHeadline, headline);
    text.insertText(QStringLiteral("\n\n"), QTextCharFormat());
  }
  text.insertText(QString(m_strText).replace("\r\n", "\n"), QTextCharFormat());
  box->moveCursor(QTextCursor::Start);
  return box;
}

QPushButton* CTermsAndCondition::addButton(QHBoxLayout& buttons, int textId, int result) {
  QPushButton* button = dialogButton(buttonText(textOf(textId)));
  connect(button, &QPushButton::clicked, this, [this, result] { done(result); });
  buttons.addWidget(button);
  return button;
}
