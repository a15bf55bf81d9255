#include "orders/entry/COrderInputLongHKG.h"

#include <QGridLayout>

#include "orders/entry/Conditions.h"
#include "orders/entry/HongKongPads.h"
#include "orders/pad/InstrumentPicker.h"
#include "orders/pad/LongPad.h"
#include "orders/parts/ClearButton.h"
#include "orders/parts/MaxButtons.h"
#include "orders/parts/OrderAmount.h"
#include "orders/parts/PriceSources.h"
#include "orders/parts/SideList.h"
#include "orders/parts/TargetMarks.h"
#include "orders/ticket/PadRules.h"
#include "resources/Text.h"

namespace {

QHBoxLayout* line(const QList<QWidget*>& left, const QList<QWidget*>& right = {}) {
  auto* row = new QHBoxLayout;
  row->setSpacing(4);
  for (QWidget* part : left) row->addWidget(part);
  row->addStretch();
  for (QWidget* part : right) row->addWidget(part);
  return row;
}

}  // namespace

COrderInputLongHKG::COrderInputLongHKG() : COrderTicketView(hongKongPad(kLongPadRules)) {
  using enum PadField;
  add<SideList>();
  addLargePadParts(*this, Text::Amount);
  const auto& maximum = add<MaxButton>();
  const auto& conditions = add<Conditions>(TriggerPanel::Short);
  layOut();
  const QList<QWidget*> extras{find<ClearButton>()->button, maximum.button, editorOf(Held), editorOf(AllOrNothing),
                               conditions.button};
  focus().orderTabs({Exchange, Symbol, Side, Price, Quantity, OrderType}, extras + conditions.panel->editors()
                                                                              << find<FeeButton>()->button);
}

// Each field has its label and its lock above it, so that the fields stand in one row.
void COrderInputLongHKG::layOut() {
  enum Row { Labels, Fields, Extras };
  enum Column { Exchange, Symbol, Side, Price, Quantity };
  enum SecondHalf { OrderType, Amount, Order, Clear };
  const LongPad pad(*this, 8);
  const auto [terms, sending] = pad.halves;
  const auto place = [&](PadField name, QGridLayout* grid, int column, int width = 0) {
    const TicketField& field = fields().at(name);
    if (width) field.editor->setFixedWidth(width);
    grid->addLayout(line({field.label}, {field.lock}), Labels, column);
    if (!field.number) return grid->addWidget(field.editor, Fields, column);
    QHBoxLayout* number = field.number->row();
    if (name == PadField::Price) number->insertWidget(0, find<PriceRefresh>()->button);
    grid->addLayout(number, Fields, column);
  };
  place(PadField::Exchange, terms, Exchange, 74);
  place(PadField::Symbol, terms, Symbol, 66);
  place(PadField::Side, terms, Side, 68);
  place(PadField::Price, terms, Price);
  place(PadField::Quantity, terms, Quantity);
  terms->addWidget(picker().name, Extras, Exchange, 1, 2);
  terms->addLayout(line(find<TargetMarks>()->marks()), Extras, Side);
  terms->addWidget(picker().currency, Extras, Price);
  terms->addWidget(find<MaxButton>()->button, Extras, Quantity);

  place(PadField::OrderType, sending, OrderType, 92);
  const PadFigure& amount = find<OrderAmount>()->figure;
  amount.value()->setMinimumWidth(92);
  sending->addLayout(line({}, {amount.label, find<FeeButton>()->button}), Labels, Amount);
  sending->addWidget(amount.value(), Fields, Amount);
  QWidget *order = sides().settledButton(), *clear = find<ClearButton>()->button;
  order->setFixedWidth(92);
  clear->setFixedWidth(56);
  sending->addWidget(order, Labels, Order, 2, 1);
  sending->addWidget(clear, Labels, Clear, 2, 1);
  sending->addLayout(line({editorOf(PadField::Held)}, {editorOf(PadField::AllOrNothing)}), Extras, OrderType, 1, 2);
  sending->addWidget(find<Conditions>()->button, Extras, Order, 1, 2);
  pad.whole->addWidget(find<Conditions>()->panel, 1, 0);
}
