// An options pad at the practice market, filled in as with the mouse.
#pragma once

#include "model/records/CSymbol.h"
#include "support/PadControls.h"

// The middle one of each list of ACRN, at its closing price. `waits` is the test's way to wait for a condition.
template <class Wait>
bool chooseOptionContract(const PadControls& pad, Wait waits) {
  pad.view.activateWindow();
  if (!waits([&] { return pad.view.isActiveWindow(); })) return false;
  pad.price().setFocus();  // so that no list drops down
  pad.field(PadField::Symbol).lineEdit()->insert(QStringLiteral("ACRN"));
  for (const PadField field : {PadField::Symbol, PadField::Maturity, PadField::PutOrCall, PadField::Strike}) {
    QComboBox& list = pad.field(field);
    if (!waits([&] { return list.count() > 0; })) return false;
    list.setFocus();
    PadControls::choose(list, list.itemText(list.count() / 2));
    pad.price().setFocus();
  }
  if (!waits([&] { return pad.view.symbol() != nullptr; })) return false;
  pad.price().SetValue(pad.view.symbol()->ClosingPrice);
  return true;
}
