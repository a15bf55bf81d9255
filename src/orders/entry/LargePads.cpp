#include "orders/entry/LargePads.h"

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

PadSpec largePad(int title, const SubmitRules& rules) {
  return {.title = title, .rules = &rules, .band = hongKongBand(), .answers = {.tellsOddLotPrice = true}};
}

void addLargePadParts(COrderTicketView& pad, int amountCaption) {
  pad.add<ExchangeList>();
  pad.add<SymbolEntry>(6);
  pad.add<PriceField>();
  pad.add<QuantityField>();
  pad.add<OrderTypeList>(Text::OrderType, hongKongTypes);
  pad.add<HeldBox>();
  pad.add<AllOrNothingBox>(Text::AllOrNothing);
  pad.add<OrderAmount>(amountCaption);
  pad.add<FeeButton>();
  pad.add<ClearButton>();
  pad.add<LotCorrection>();
  pad.add<PriceFromBalances>(PriceSource::AllButFastTraders);
  pad.add<PriceRefresh>();
  pad.add<PriceKeys>(PriceKeys::Rules{});
  pad.add<HandedOrders>();
  pad.add<TargetMarks>(TargetMarks::Both);
  pad.keys().clearable << PadField::OrderType;
}
