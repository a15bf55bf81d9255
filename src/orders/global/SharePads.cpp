#include "orders/global/SharePads.h"

#include "orders/global/GlobalParts.h"
#include "orders/pad/PadGrid.h"
#include "orders/parts/ClearButton.h"
#include "orders/parts/HandedOrders.h"
#include "orders/parts/MaxButtons.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/OneSide.h"
#include "orders/parts/OrderFlags.h"
#include "orders/parts/PriceSources.h"
#include "orders/parts/SymbolEntry.h"
#include "orders/parts/TargetMarks.h"
#include "orders/ticket/Exchanges.h"
#include "orders/ticket/PadRules.h"
#include "resources/Text.h"

namespace {

void addShareParts(COrderTicketView& pad, TurningSide& side, TargetMarks::Shown marks) {
  using enum PadField;
  pad.add<LastingExchangeList>();
  pad.add<SymbolEntry>(SymbolEntry::kAnyLength, hasNoAlias);
  pad.add<PriceField>();
  pad.add<QuantityField>();
  pad.add<GlobalTypeList>(globalShareTypes);
  pad.add<StopPriceField>();
  pad.add<SessionList>();
  pad.add<PriceFromBalances>(PriceSource::Everybody);
  pad.add<HandedOrders>();
  pad.keys().classes = globalKeyClasses();

  PadGrid grid(pad);
  grid.add(Exchange);
  grid.addSymbol(pad.add<TargetMarks>(marks).marks());
  grid.addName();
  for (const PadField field : {Price, Quantity, OrderType, StopPrice, Session}) grid.add(field);
  grid.addWide({pad.add<HeldBox>().box, pad.add<AllOrNothingBox>(Text::AllOrNone).box}, {pad.add<MaxButton>().button});
  const QList<QWidget*> buttons{side.makeTurnButton(QStringLiteral("B<=>S")), pad.add<ClearButton>().button};
  grid.addButtons(buttons);
  pad.focus().orderTabs({Symbol, Price, Quantity, StopPrice}, buttons);
}

PadSpec sharePadWithMarks() {
  PadSpec pad = globalPad(kSimpleGlobalPadRules);
  pad.locks.marks = LockStyle::ByDoubleClick;
  return pad;
}

}  // namespace

COrderSimpleInputGlobal::COrderSimpleInputGlobal() : COrderTicketView(globalPad(kSimpleGlobalPadRules)) {
  addShareParts(*this, add<WindowSide>(), TargetMarks::OwnSide);
}

COrderInputGlobal::COrderInputGlobal() : COrderTicketView(globalPad(kSimpleGlobalPadRules)) {
  addShareParts(*this, add<TurningSide>(), TargetMarks::Both);
}

COrderInputGlobalS1::COrderInputGlobalS1() : COrderTicketView(sharePadWithMarks()) {
  addShareParts(*this, add<TurningSide>(), TargetMarks::Both);
  fields().at(PadField::Exchange).takesMark = false;
}
