#include "quotes/oddlot/AutoTradeBar.h"

#include <QGridLayout>
#include <QLabel>

#include "controls/button/CColorButton.h"
#include "controls/edit/CFloatEdit.h"
#include "model/ModelHost.h"
#include "platform/windows/KeyNames.h"
#include "platform/windows/TypingKey.h"
#include "resources/Text.h"
#include "shell/views/FormLayout.h"

AutoTradeBar::AutoTradeBar(FormTexts& texts, BookSide side)
    : side_(side),
      price_(makeLimit(3)),
      lowest_(makeLimit(0)),
      highest_(makeLimit(0)),
      button_(new CColorButton(this)) {
  auto* quantities = new QLabel;
  texts.add([this, quantities] {
    quantities->setText(textOf(Text::Qty) + u' ' + textOf(Text::Lower) + u'/' + textOf(Text::Upper));
    lowest_->setAccessibleName(textOf(Text::Qty) + u' ' + textOf(Text::Lower));
    highest_->setAccessibleName(textOf(Text::Qty) + u' ' + textOf(Text::Upper));
    showButton();
  });
  button_->setMinimumWidth(104);
  button_->setFixedHeight(40);

  QGridLayout* grid = padGrid(*this);
  grid->setContentsMargins(6, 0, 6, 6);
  grid->addWidget(texts.caption(new QLabel, side == BookSide::Bid ? Text::BidPrice : Text::AskPrice), 0, 0);
  grid->addWidget(price_, 0, 1);
  grid->addWidget(quantities, 1, 0);
  grid->addWidget(lowest_, 1, 1);
  grid->addWidget(highest_, 1, 2);
  grid->setColumnStretch(3, 1);
  grid->addWidget(button_, 0, 4, 2, 1);
  connect(button_, &QPushButton::clicked, this, &AutoTradeBar::buttonClicked);
}

CFloatEdit* AutoTradeBar::makeLimit(int decimals) {
  auto* edit = new CFloatEdit(this);
  edit->setDecimals(decimals);
  edit->SetValue(0);
  edit->setAlignment(Qt::AlignRight);
  edit->setFixedWidth(76);
  connect(edit, &CFloatEdit::valueChanged, this, [this, edit] {
    look::setInvalid(*edit, false);
    emit limitsChanged();
  });
  return edit;
}

OddLotLimits AutoTradeBar::limits() const { return {price_->value(), lowest_->value(), highest_->value()}; }

void AutoTradeBar::clearLimits() {
  for (CFloatEdit* edit : {price_, lowest_, highest_}) edit->SetValue(0);
}

void AutoTradeBar::refusePrice() {
  look::setInvalid(*price_, true);
  price_->setFocus();
  price_->selectAll();
}

void AutoTradeBar::setRunning(bool isRunning) {
  isRunning_ = isRunning;
  button_->setFocus();
  for (CFloatEdit* edit : {price_, lowest_, highest_}) edit->setEnabled(!isRunning);
  showButton();
}

void AutoTradeBar::showButton() {
  const bool sells = side_ == BookSide::Bid;
  const int captionId =
      isRunning_ ? (sells ? Text::StopAutoSell : Text::StopAutoBuy) : (sells ? Text::AutoSell : Text::AutoBuy);
  // In one line: a second one would be taken for the name of a key.
  button_->setText(textOf(captionId).simplified());
  look::setFace(*button_, isRunning_ ? look::kNotice : sells ? look::kSell : look::kBuy);
}

bool AutoTradeBar::takeKey(const QKeyEvent& key) {
  using namespace platform;
  if (button_->hasFocus()) return false;
  if (platform::isEnter(key)) return focusNextChild();
  return keyCode(key) == keys::Minus || keyCode(key) == keys::NumMinus;  // no limit is negative
}
