#include "quotes/disclaimers/Disclaimers.h"

#include <QLabel>
#include <QPushButton>
#include <QTextEdit>
#include <QVBoxLayout>

#include "look/Look.h"
#include "resources/Text.h"
#include "resources/icons/Pictures.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormLayout.h"

DisclaimerDialog::DisclaimerDialog(int titleId, QSize size, const Picture* vendor) : text_(new QTextEdit) {
  setWindowTitle(textOf(titleId));
  text_->setReadOnly(true);
  text_->setTabChangesFocus(true);
  text_->setAccessibleName(windowTitle());
  text_->document()->setDocumentMargin(8);
  text_->setFont(look::font(13, QFont::Normal, look::Language(theApp().GetLanguage())));

  QPushButton* confirm = dialogButton(textOf(Text::ConfirmButton));
  confirm->setDefault(true);
  connect(confirm, &QPushButton::clicked, this, &QDialog::accept);
  QHBoxLayout* buttons = dialogButtons({confirm});
  if (vendor) {
    auto* logo = new QLabel;
    logo->setPixmap(vendor->pixmap(devicePixelRatio()));
    buttons->insertWidget(0, logo);
  }
  auto* form = new QVBoxLayout(this);
  form->setContentsMargins(16, 16, 16, 16);
  form->setSpacing(12);
  form->addWidget(text_, 1);
  form->addLayout(buttons);
  resize(size);
}

void DisclaimerDialog::addHeading(int textId) { add(textId, QFont::Bold, false); }
void DisclaimerDialog::addParagraph(int textId, bool close) { add(textId, QFont::Normal, close); }
void DisclaimerDialog::setPlainText(const QString& text) { text_->setPlainText(text); }

void DisclaimerDialog::add(int textId, QFont::Weight weight, bool close) {
  QTextCursor end(text_->document());
  end.movePosition(QTextCursor::End);
  QTextCharFormat type;
  type.setFontWeight(weight);
  if (!end.atStart()) end.insertText(close ? QStringLiteral("\n") : QStringLiteral("\n\n"));
  end.insertText(textOf(textId), type);
  text_->moveCursor(QTextCursor::Start);
}

CBMPDisclamer::CBMPDisclamer() : DisclaimerDialog(Text::BasicMarketPrice, {560, 440}) {
  addHeading(Text::BasicPriceHeading);
  addParagraph(Text::BasicPriceTerms, true);
  addHeading(Text::DisclaimerCapitals);
  addParagraph(Text::BasicPriceLiability, true);
}

CSSEQuoteDisclamer::CSSEQuoteDisclamer() : DisclaimerDialog(Text::Disclaimer, {620, 560}) {
  addParagraph(Text::NorthboundLiability);
  addHeading(Text::NorthboundHeading);
  addParagraph(Text::NorthboundTerms);
}

CInfocastDlg::CInfocastDlg() : DisclaimerDialog(Text::Disclaimer, {480, 240}, &Picture::infocast) {
  addHeading(Text::Disclaimer);
  addParagraph(Text::InfocastLiability);
}

CMegahubDlg::CMegahubDlg() : DisclaimerDialog(Text::Disclaimer, {560, 520}, &Picture::megaHub) {
  addHeading(Text::Disclaimer);
  addParagraph(Text::MegahubLiability);
}

CCorvanMartDisclaimerDlg::CCorvanMartDisclaimerDlg() : DisclaimerDialog(Text::Disclaimer, {560, 400}) {}
