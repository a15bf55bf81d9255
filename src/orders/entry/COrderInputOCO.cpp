#include "orders/entry/COrderInputOCO.h"

#include "orders/pad/PadGrid.h"
#include "orders/parts/ClearButton.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/OrderFlags.h"
#include "orders/parts/OrderTypeList.h"
#include "orders/parts/PriceKeys.h"
#include "orders/parts/PriceSources.h"
#include "orders/parts/SecondLeg.h"
#include "orders/parts/SideList.h"
#include "orders/parts/SymbolEntry.h"
#include "orders/parts/Validity.h"
#include "orders/ticket/PadRules.h"
#include "resources/Text.h"

COrderInputOCO::COrderInputOCO()
    : COrderTicketView({.rules = &kOcoPadRules, .band = BandRule(), .locks = {.marks = LockStyle::NoMarks}}) {
  using enum PadField;
  add<SideList>();
  add<SymbolEntry>(6);
  add<PriceField>();
  add<QuantityField>();
  add<OrderTypeList>(Text::OrderType, limitTypeOnly, OrderTypeList::WithoutLock);
  add<Validity>();
  add<HeldBox>();
  add<PriceFromBalances>(PriceSource::Everybody);
  add<PriceKeys>(PriceKeys::Rules{.clearsPriceToo = false});
  keys().leave({"ORDERBUY", "ORDERSELL", "ORDSUBMIT", "LOCKHELD"});

  PadGrid grid(*this);
  grid.addSymbol();
  grid.addName();
  for (const PadField field : {Side, Price, Quantity, OrderType, TimeInForce, Expiry, Held}) grid.add(field);
  add<SecondLeg>().layOut(grid);
  QWidget* clear = add<ClearButton>().button;
  grid.addButtons({clear});
  focus().orderTabs({Symbol, Side, Price, Quantity, OrderType, TimeInForce, Expiry, Held, OcoPrice}, {clear});
}
