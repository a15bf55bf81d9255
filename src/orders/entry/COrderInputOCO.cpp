#include "orders/entry/COrderInputOCO.h"

#include <QCheckBox>
#include <QHBoxLayout>

#include "controls/edit/CFloatEdit.h"
#include "orders/entry/OrderButton.h"
#include "orders/entry/PadGrid.h"
#include "orders/entry/PadParts.h"
#include "orders/entry/TimeInForceFields.h"
#include "orders/ticket/PadRules.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"

using namespace Qt::StringLiterals;

namespace {

const PadSpec kOcoPad{
    .title = Text::PlaceOcoOrderTitle,
    .rules = &kOcoPadRules,
    .choosesSide = true,
    .orderTypes = {u"LL"_s},
    .takesOrders = false,
    .marksKept = false,
    .alwaysProposesPrice = true,
    .unknownWords = {u"ORDERBUY"_s, u"ORDERSELL"_s, u"LOCKORDERTYPE"_s},
};

}  // namespace

COrderInputOCO::COrderInputOCO()
    : COrderTicketView(kOcoPad),
      held_(texts.caption(pad::makeCheckBox(this), Text::Held)),
      timeInForce_(new TimeInForceFields(texts, this)),
      condition_(new QComboBox(this)),
      trigger_(3, this),
      ocoPrice_(pad::makeNumber(3, this)) {
  FillOcoConditionCombo();
  ocoPrice_->setReadOnly(true);
  ocoPrice_->setFocusPolicy(Qt::NoFocus);
  layOut();
  orderTabs({timeInForce_->choice, timeInForce_->date, held_, trigger_.edit}, {});
  connectSteps(trigger_, [this](bool up) { StepOcoTriggerPrice(up); });
  connect(trigger_.edit, &CFloatEdit::valueChanged, this, &COrderInputOCO::OnOcoTriggerPriceChange);
}

void COrderInputOCO::FillOcoConditionCombo() {
  condition_->addItems({{}, {}, {}});
  condition_->setEnabled(false);
  texts.add([this] {
    condition_->setItemText(int(TriggerCondition::AtOrAbove), theApp().GetText(Text::SendIfAtOrAboveLabel));
    condition_->setItemText(int(TriggerCondition::AtOrBelow), theApp().GetText(Text::SendIfAtOrBelowLabel));
  });
}

void COrderInputOCO::layOut() {
  fields_.at(PadField::OrderType).lock->hide();  // its only order type: nothing to lock
  refreshButton_->hide();
  const auto label = [this](int text, QWidget* field) {
    texts.add([text, field] { field->setAccessibleName(theApp().GetText(text)); });
    return texts.caption(new QLabel(this), text);
  };

  PadGrid grid(padGrid(*this));
  grid.addSymbol(fields_.at(PadField::Symbol), nullptr, nullptr);
  grid.addName(nameLabel_, currencyLabel_);
  grid.addList(fields_.at(PadField::Side));
  grid.addNumber(fields_.at(PadField::Price));
  grid.addNumber(fields_.at(PadField::Quantity));
  grid.addList(fields_.at(PadField::OrderType));
  grid.addRow(timeInForce_->label, timeInForce_->choice);
  grid.addRow(timeInForce_->dateLabel, timeInForce_->date);
  grid.addRow(nullptr, held_);
  grid.addWide(groupHeading(texts, Text::OcoParameters));
  grid.addRow(label(Text::TriggerCondition, condition_), condition_);
  grid.addRow(label(Text::TriggerPrice, trigger_.edit), trigger_.row());
  auto* price = new QHBoxLayout;
  price->setSpacing(1);
  for (QWidget* part : QList<QWidget*>{pad::makeBlank(), ocoPrice_, pad::makeBlank()}) price->addWidget(part);
  grid.addRow(label(Text::ModifyOrderPriceTo, ocoPrice_), price);
  grid.addButtons({orderButtons_[BuySide]}, {clearButton_});
}

// The second price can only be changed through its trigger.
QWidget* COrderInputOCO::editorOf(PadField field) const {
  return field == PadField::OcoPrice ? trigger_.edit : COrderTicketView::editorOf(field);
}

// No key presses it, whatever the side.
void COrderInputOCO::UpdateSideCaptions() { orderButtons_[BuySide]->setText(theApp().GetText(Text::ConfirmButton)); }

void COrderInputOCO::addTo(OrderDraft& order) const {
  order.held = held_->isChecked();
  timeInForce_->readInto(order);
  order.ocoCondition = TriggerCondition(condition_->currentIndex());
  order.ocoTriggerPrice = trigger_.edit->value();
  order.ocoPrice = ocoPrice_->value();
}

void COrderInputOCO::resetExtras() {
  held_->setChecked(false);
  timeInForce_->reset();
  trigger_.edit->SetValue(0);
  condition_->setCurrentIndex(0);
}

// The second leg of another instrument says nothing about this one: the user chooses the side again.
void COrderInputOCO::instrumentShown(const CSymbol&) { condition_->setCurrentIndex(0); }

void COrderInputOCO::instrumentGone() { trigger_.edit->SetValue(0); }

void COrderInputOCO::sideShown() { condition_->setCurrentIndex(side() ? int(*side()) + 1 : 0); }

void COrderInputOCO::ShowBalances(const CBalanceForNewOrder& balance) {
  COrderTicketView::ShowBalances(balance);
  if (!takesPrice() || !ticket_.takesProposal(PadField::OcoPrice)) return;
  trigger_.edit->SetValue(preferredPrice(balance));
  if (trigger_.edit->hasFocus()) trigger_.edit->selectAll();
}

void COrderInputOCO::StepOcoTriggerPrice(bool up) { trigger_.stepByTick(shownSymbol(), up); }

void COrderInputOCO::OnOcoTriggerPriceChange() {
  ticket_.fieldChanged(PadField::OcoPrice);
  ocoPrice_->SetValue(trigger_.edit->value());
  colourByBand(*ocoPrice_);
}
