#include "orders/entry/COrderInputOCO.h"

#include <QCheckBox>
#include <QComboBox>
#include <QHBoxLayout>

#include "controls/button/CColorButton.h"
#include "controls/button/CLinkButton.h"
#include "controls/edit/CFloatEdit.h"
#include "look/Look.h"
#include "orders/entry/PadGrid.h"
#include "orders/entry/PadParts.h"
#include "orders/entry/TimeInForceFields.h"
#include "orders/ticket/PadRules.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormLayout.h"

namespace {

const PadSpec kOcoPad{
    .title = 400503,
    .rules = &kOcoPadRules,
    .choosesSide = true,
    .orderTypes = {QStringLiteral("LL")},
    .takesOrders = false,
    .unknownWords = {QStringLiteral("ORDERBUY"), QStringLiteral("ORDERSELL"), QStringLiteral("LOCKORDERTYPE")},
};

}  // namespace

COrderInputOCO::COrderInputOCO()
    : COrderTicketView(kOcoPad),
      held_(new QCheckBox(this)),
      timeInForce_(new TimeInForceFields(texts, this)),
      conditionLabel_(new QLabel(this)),
      condition_(new QComboBox(this)),
      triggerLabel_(new QLabel(this)),
      down_(new StepButton(false, this)),
      trigger_(new CFloatEdit(this)),
      up_(new StepButton(true, this)),
      priceLabel_(new QLabel(this)),
      price_(new CFloatEdit(this)) {
  texts.caption(held_, 103404);
  texts.caption(conditionLabel_, 104211);
  texts.caption(triggerLabel_, 104207);
  texts.caption(priceLabel_, 106251);
  texts.add([this] {
    const int chosen = condition_->currentIndex();
    condition_->clear();
    condition_->addItems({QString(), theApp().GetText(104218), theApp().GetText(104221)});
    condition_->setCurrentIndex(std::max(chosen, 0));
  });
  pad::styleNumber(*trigger_, 3);
  pad::styleNumber(*price_, 3);
  pad::makeSquare(*up_);
  pad::makeSquare(*down_);
  layOut();
  condition_->setEnabled(false);
  price_->setReadOnly(true);
  price_->setFocusPolicy(Qt::NoFocus);
  connect(trigger_, &CFloatEdit::valueChanged, this, [this] { price_->SetValue(trigger_->value()); });
  connect(trigger_, &CFloatEdit::wheelTurned, this, [this](int notches) {
    if (notches) stepTrigger(notches > 0);
  });
  connect(up_, &QPushButton::clicked, this, [this] { stepTrigger(true); });
  connect(down_, &QPushButton::clicked, this, [this] { stepTrigger(false); });
}

void COrderInputOCO::layOut() {
  targetButtons_[BuySide]->hide();
  targetButtons_[SellSide]->hide();
  // Its only order type: nothing to lock.
  fields_.at(PadField::OrderType).lock->hide();

  PadGrid grid(padGrid(*this));
  grid.addSymbol(fields_.at(PadField::Symbol), nullptr, nullptr);
  grid.addName(nameLabel_, currencyLabel_);
  grid.addList(fields_.at(PadField::Side));
  refreshButton_->hide();
  grid.addNumber(fields_.at(PadField::Price));
  grid.addNumber(fields_.at(PadField::Quantity));
  grid.addList(fields_.at(PadField::OrderType));
  grid.addRow(timeInForce_->label, timeInForce_->choice);
  grid.addRow(timeInForce_->dateLabel, timeInForce_->date);
  grid.addWide(held_);
  grid.addWide(groupHeading(texts, 106245));
  grid.addRow(conditionLabel_, condition_);
  auto* trigger = new QHBoxLayout;
  trigger->setSpacing(1);
  trigger->addStretch();
  for (QWidget* part : {static_cast<QWidget*>(down_), static_cast<QWidget*>(trigger_), static_cast<QWidget*>(up_)})
    trigger->addWidget(part);
  grid.addRow(triggerLabel_, trigger);
  auto* price = new QHBoxLayout;
  price->setSpacing(1);
  price->addStretch();
  price->addWidget(price_);
  price->addSpacing(look::kSizes[0].field + 1);
  grid.addRow(priceLabel_, price);
  grid.addButtons({orderButtons_[BuySide]}, {clearButton_});
}

void COrderInputOCO::addTo(OrderDraft& order) const {
  order.held = held_->isChecked();
  timeInForce_->readInto(order);
  order.ocoCondition = TriggerCondition(std::max(condition_->currentIndex(), 0));
  order.ocoTriggerPrice = trigger_->value();
  order.ocoPrice = price_->value();
}

void COrderInputOCO::resetExtras() {
  held_->setChecked(false);
  timeInForce_->reset();
  trigger_->SetValue(0);
  price_->SetValue(0);
  condition_->setCurrentIndex(0);
}

// The second leg of another instrument says nothing about this one: the user chooses the side again.
void COrderInputOCO::instrumentShown(const CSymbol&) {
  condition_->setCurrentIndex(0);
  trigger_->SetValue(0);
  price_->SetValue(0);
}

void COrderInputOCO::sideChosen(std::optional<OrderSide> side) {
  condition_->setCurrentIndex(side ? int(*side) + 1 : 0);
}

void COrderInputOCO::balancesKnown(const CBalanceForNewOrder& balance) {
  if (takesPrice()) trigger_->SetValue(preferredPrice(balance));
}

void COrderInputOCO::stepTrigger(bool up) {
  if (const CSymbol* symbol = shownSymbol()) {
    const double price = up ? symbol->TickUp(trigger_->value(), 1) : symbol->TickDown(trigger_->value(), 1);
    if (price > 0) trigger_->SetValue(price);
  }
  trigger_->setFocus();
  trigger_->selectAll();
}

bool COrderInputOCO::stepExtra(bool up) {
  if (!trigger_->hasFocus()) return false;
  stepTrigger(up);
  return true;
}

void COrderInputOCO::focusField(PadField field, bool select) {
  if (field != PadField::OcoPrice) return COrderTicketView::focusField(field, select);
  trigger_->setFocus();
  if (select) trigger_->selectAll();
}
