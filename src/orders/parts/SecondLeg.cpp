#include "orders/parts/SecondLeg.h"

#include <QHBoxLayout>

#include "model/ModelHost.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadControls.h"
#include "orders/pad/PadGrid.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/OcoCondition.h"
#include "resources/Text.h"

SecondLeg::SecondLeg(COrderTicketView& pad)
    : PadPart(pad), condition_(pad.add<OcoCondition>()), price_(makeGrowingNumber(pad.zone().priceDecimals(), &pad)) {
  price_->setReadOnly(true);
  price_->setFocusPolicy(Qt::NoFocus);
  pad.fields().addNumber(PadField::OcoPrice, Text::TriggerPrice, pad.zone().priceDecimals(),
                         [this](bool up) { StepOcoTriggerPrice(up); });
}

void SecondLeg::layOut(PadGrid& grid) {
  condition_.layOut(grid);
  grid.add(PadField::OcoPrice);
  auto* row = new QHBoxLayout;
  row->setSpacing(1);
  for (QWidget* part : QList<QWidget*>{pad::makeBlank(), price_, pad::makeBlank()}) row->addWidget(part);
  grid.addRow(pad_.texts.caption(new QLabel(&pad_), Text::ModifyOrderPriceTo), row);
  pad_.texts.add([this] { price_->setAccessibleName(textOf(Text::ModifyOrderPriceTo)); });
}

CFloatEdit& SecondLeg::trigger() const { return pad_.fields().number(PadField::OcoPrice); }

void SecondLeg::StepOcoTriggerPrice(bool up) {
  pad_.fields().at(PadField::OcoPrice).number->stepByTick(pad_.symbol(), up, pad_.ticket().latestPrice());
}

void SecondLeg::numberChanged(PadField field) {
  if (field != PadField::OcoPrice) return;
  price_->SetValue(trigger().value());
  colourByBand(*price_, pad_.ticket());
}

void SecondLeg::addTo(OrderDraft& order) {
  order.ocoTriggerPrice = trigger().value();
  order.ocoPrice = price_->value();
}
