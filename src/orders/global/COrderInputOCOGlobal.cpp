#include "orders/global/COrderInputOCOGlobal.h"

#include "model/records/CSymbol.h"
#include "orders/global/GlobalParts.h"
#include "orders/global/SecondLegPrices.h"
#include "orders/pad/PadGrid.h"
#include "orders/parts/ClearButton.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/OcoCondition.h"
#include "orders/parts/OrderFlags.h"
#include "orders/parts/PriceSources.h"
#include "orders/parts/SideList.h"
#include "orders/parts/SymbolEntry.h"
#include "orders/parts/Validity.h"
#include "orders/ticket/GlobalPadRules.h"
#include "resources/Text.h"

namespace {

constexpr int kLongestOcoCode = 8;

bool isNoTreasury(const CSymbol& symbol) { return symbol.InstrumentType != u"TBOND"; }

}  // namespace

COrderInputOCOGlobal::COrderInputOCOGlobal()
    : COrderTicketView({.zone = Zone::Global,
                        .rules = &kGlobalOcoPadRules,
                        .locks = {.marks = LockStyle::NoMarks},
                        .bracketsKeys = true}) {
  using enum PadField;
  add<SideList>();
  add<SymbolEntry>(SymbolEntry::kAnyLength, isNoTreasury);
  static_cast<QLineEdit*>(editorOf(Symbol))->setMaxLength(kLongestOcoCode);
  add<PriceField>();
  add<QuantityField>();
  add<OrderTypeList>(Text::OrderType, limitTypeOnly);
  add<Validity>();
  add<SessionChoice>();
  add<PriceFromBalances>(PriceSource::Everybody);
  add<SecondLegPrices>();
  keys().leave({"ORDERBUY", "ORDERSELL", "ORDSUBMIT", "LOCKHELD"});
  keys().clearable = {Symbol, Price, Quantity, OrderType};

  PadGrid grid(*this);
  grid.addSymbol();
  grid.addName();
  for (const PadField field : {Side, Price, Quantity, OrderType, TimeInForce, Expiry, Session}) grid.add(field);
  fields().at(OrderType).lock->hide();  // there is nothing else to choose
  grid.addWide({add<HeldBox>().box, add<AllOrNothingBox>(Text::AllOrNone).box});
  add<OcoCondition>().layOut(grid);
  grid.add(TriggerPrice);
  grid.add(OcoPrice);
  QWidget* clear = add<ClearButton>().button;
  grid.addButtons({clear});
  focus().orderTabs({Symbol, Side, Price, Quantity, OrderType, TimeInForce, Expiry, Session, Held, AllOrNothing,
                     TriggerPrice, OcoPrice},
                    {clear});
}
