#include "orders/entry/HongKongPads.h"

#include "orders/parts/ClearButton.h"
#include "orders/parts/ExchangeList.h"
#include "orders/parts/HandedOrders.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/OrderAmount.h"
#include "orders/parts/OrderFlags.h"
#include "orders/parts/OrderTypeList.h"
#include "orders/parts/PriceKeys.h"
#include "orders/parts/PriceSources.h"
#include "orders/parts/SymbolEntry.h"
#include "orders/parts/TargetMarks.h"
#include "resources/Text.h"

PadSpec hongKongPad(const SubmitRules& rules) {
  return {.rules = &rules, .band = hongKongBand(), .answers = {.tellsOddLotPrice = true}};
}

void addHongKongParts(COrderTicketView& pad, OrderTypeFilter types) {
  pad.add<ExchangeList>();
  pad.add<SymbolEntry>(6);
  pad.add<PriceField>();
  pad.add<QuantityField>();
  pad.add<OrderTypeList>(Text::OrderType, types);
  pad.add<LotCorrection>();
  pad.add<PriceFromBalances>(PriceSource::AllButFastTraders);
  pad.add<PriceKeys>(PriceKeys::Rules{});
  pad.add<HandedOrders>();
  pad.keys().clearable << PadField::OrderType;
}

void addLargePadParts(COrderTicketView& pad, int amountCaption) {
  addHongKongParts(pad, hongKongTypes);
  pad.add<HeldBox>();
  pad.add<AllOrNothingBox>(Text::AllOrNothing);
  pad.add<OrderAmount>(amountCaption);
  pad.add<FeeButton>();
  pad.add<ClearButton>();
  pad.add<PriceRefresh>();
  pad.add<TargetMarks>(TargetMarks::Both);
}
