#include "orders/parts/OrderAmount.h"

#include "model/records/CSymbol.h"
#include "orders/confirm/CFeeCalculatorView.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadControls.h"
#include "resources/Text.h"

void OrderAmount::ShowOrderAmount() {
  const double amount = pad_.price().value() * pad_.quantity().value();
  amount != 0 ? figure.show(amount, 2) : figure.clear();
}

FeeButton::FeeButton(COrderTicketView& pad) : PadPart(pad), button(new CButtonToolTip(look::Icon::Fees, &pad)) {
  pad::makeSquare(*button);
  pad.texts.tip(button, Text::CalculateOrderFeeTip);
  connect(button, &QPushButton::clicked, this, &FeeButton::OnFeeCalculator);
}

void FeeButton::numberChanged(PadField field) {
  CFeeCalculatorView* calculator = CFeeCalculatorView::current(pad_.zone());
  if (!calculator || (field != PadField::Price && field != PadField::Quantity)) return;
  const InstrumentKey typed = pad_.typedInstrument();
  calculator->FillFeeList(typed.exchange, typed.code, pad_.price().value(), pad_.quantity().value());
}

void FeeButton::OnFeeCalculator() {
  if (const CSymbol* symbol = pad_.symbol())
    CFeeCalculatorView::open(pad_.zone(), symbol->Exchange, symbol->Symbol, pad_.price().value(),
                             pad_.quantity().value());
}
