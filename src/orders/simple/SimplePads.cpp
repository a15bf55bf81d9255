#include "orders/simple/SimplePads.h"

#include "orders/pad/PadGrid.h"
#include "orders/parts/AlgoFields.h"
#include "orders/parts/ClearButton.h"
#include "orders/parts/ExchangeList.h"
#include "orders/parts/HandedOrders.h"
#include "orders/parts/MaxButtons.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/OneSide.h"
#include "orders/parts/OrderFlags.h"
#include "orders/parts/OrderTypeList.h"
#include "orders/parts/PriceKeys.h"
#include "orders/parts/PriceSources.h"
#include "orders/parts/SymbolEntry.h"
#include "orders/parts/TargetMarks.h"
#include "orders/simple/PreClosedRetry.h"
#include "orders/ticket/PadRules.h"
#include "resources/Text.h"

namespace {

PadSpec simplePad(int buyTitle, int sellTitle, const SubmitRules& rules) {
  return {.title = buyTitle,
          .sellTitle = sellTitle,
          .rules = &rules,
          .band = hongKongBand(),
          .answers = {.tellsOddLotPrice = true}};
}

// Adds the parts and rows down to the order type. Returns the buttons that stand beside the order button.
QList<QWidget*> addSimpleParts(COrderTicketView& pad, PadGrid& grid, OrderTypeFilter types) {
  auto& side = pad.add<WindowSide>();
  pad.add<ExchangeList>();
  pad.add<SymbolEntry>(6);
  pad.add<PriceField>();
  pad.add<QuantityField>();
  pad.add<OrderTypeList>(Text::OrderType, types);
  pad.add<LotCorrection>();
  pad.add<PriceFromBalances>(PriceSource::AllButFastTraders);
  pad.add<PriceKeys>(PriceKeys::Rules{});
  pad.add<HandedOrders>();
  pad.add<PreClosedRetry>();
  pad.keys().clearable << PadField::OrderType;

  grid.add(PadField::Exchange);
  grid.addSymbol(pad.add<TargetMarks>(TargetMarks::OwnSide).marks());
  grid.addName();
  grid.add(PadField::Price);
  grid.add(PadField::Quantity);
  grid.add(PadField::OrderType);
  return {side.makeTurnButton(QStringLiteral("B ~ S")), pad.add<ClearButton>().button};
}

}  // namespace

COrderSimpleInputHKG::COrderSimpleInputHKG()
    : COrderTicketView(simplePad(Text::BuyInputTitle, Text::SellInputTitle, kSimplePadRules)) {
  using enum PadField;
  PadGrid grid(*this);
  const QList<QWidget*> buttons = addSimpleParts(*this, grid, hongKongTypes);
  grid.addWide({add<HeldBox>().box, add<AllOrNothingBox>(Text::AllOrNothing).box}, {add<MaxButton>().button});
  for (const PadField box : {Held, AllOrNothing}) fields().addMark(box);
  grid.addButtons(buttons);
  grid.addWide(find<PreClosedRetry>()->notice);
  focus().orderTabs({Exchange, Symbol, Price, Quantity, OrderType}, buttons);
}

COrderSimpleAutoHKG::COrderSimpleAutoHKG()
    : COrderTicketView(simplePad(Text::BuyAfterSellTitle, Text::SellAfterBuyTitle, kAutoPadRules)) {
  using enum PadField;
  PadGrid grid(*this);
  const QList<QWidget*> buttons = addSimpleParts(*this, grid, limitTypeOnly);
  grid.addRule();
  add<AlgoFields>(AlgoFields::Captions{Text::BuySpreadFromLastSold, Text::SellSpreadFromLastBought, Text::PartialFill,
                                       Text::LoopUpTo99})
      .layOut(grid, AlgoFields::Above);
  grid.addButtons(buttons);
  grid.addWide(find<PreClosedRetry>()->notice);
  focus().orderTabs({Exchange, Symbol, Price, Quantity, BuySpread, SellSpread, Loop, LoopCount, PartialFill}, buttons);
}
