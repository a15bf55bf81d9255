#include "orders/simple/SimplePads.h"

#include "orders/entry/HongKongPads.h"
#include "orders/pad/PadGrid.h"
#include "orders/parts/AlgoFields.h"
#include "orders/parts/ClearButton.h"
#include "orders/parts/MaxButtons.h"
#include "orders/parts/OneSide.h"
#include "orders/parts/OrderFlags.h"
#include "orders/parts/TargetMarks.h"
#include "orders/simple/PreClosedRetry.h"
#include "orders/ticket/PadRules.h"
#include "resources/Text.h"

namespace {

// Adds the parts and rows down to the order type. Returns the buttons that stand beside the order button.
QList<QWidget*> addSimpleParts(COrderTicketView& pad, PadGrid& grid, OrderTypeFilter types) {
  auto& side = pad.add<WindowSide>();
  addHongKongParts(pad, types);
  pad.add<PreClosedRetry>();

  grid.add(PadField::Exchange);
  grid.addSymbol(pad.add<TargetMarks>(TargetMarks::OwnSide).marks());
  grid.addName();
  for (const PadField field : {PadField::Price, PadField::Quantity, PadField::OrderType}) grid.add(field);
  return {side.makeTurnButton(QStringLiteral("B ~ S")), pad.add<ClearButton>().button};
}

}  // namespace

COrderSimpleInputHKG::COrderSimpleInputHKG() : COrderTicketView(hongKongPad(kSimplePadRules)) {
  using enum PadField;
  PadGrid grid(*this);
  const QList<QWidget*> buttons = addSimpleParts(*this, grid, hongKongTypes);
  grid.addWide({add<HeldBox>().box, add<AllOrNothingBox>(Text::AllOrNothing).box}, {add<MaxButton>().button});
  for (const PadField box : {Held, AllOrNothing}) fields().addMark(box);
  grid.addButtons(buttons);
  grid.addWide(find<PreClosedRetry>()->notice);
  focus().orderTabs({Exchange, Symbol, Price, Quantity, OrderType}, buttons);
}

COrderSimpleAutoHKG::COrderSimpleAutoHKG() : COrderTicketView(hongKongPad(kAutoPadRules)) {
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
