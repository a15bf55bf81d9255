#include "orders/parts/TargetMarks.h"

#include "orders/pad/COrderTicketView.h"
#include "orders/pad/PadControls.h"
#include "trading/OrderOpeners.h"

TargetMarks::TargetMarks(COrderTicketView& pad, Shown shown) : PadPart(pad), shown_(shown) {
  for (const OrderSide side : {BuySide, SellSide}) {
    marks_[side] = new CLinkButton(QLatin1String(side == BuySide ? "B" : "S"), pad::colourOf(side), &pad);
    pad::makeSquare(*marks_[side]);
    pad.texts.tip(marks_[side], side == BuySide ? Text::TakesBuyOrdersTip : Text::TakesSellOrdersTip);
    connect(marks_[side], &QPushButton::clicked, this, [this, side] {
      if (!pad_.IsTargetPad(side)) orderOpeners().SelectTargetPad(pad_, side, pad_.zone());
    });
  }
}

void TargetMarks::targetChanged() {
  for (const OrderSide side : {BuySide, SellSide}) marks_[side]->setChecked(pad_.IsTargetPad(side));
}

void TargetMarks::sideChanged() {
  if (shown_ == Both) return;
  const OrderSide own = pad_.side().value_or(BuySide);
  marks_[1 - own]->hide();
  marks_[own]->show();
}
