#include "orders/global/COrderSimpleInputGlobal.h"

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

COrderSimpleInputGlobal::COrderSimpleInputGlobal()
    : COrderTicketView(globalPad(Text::BuyInputTitle, Text::SellInputTitle, kSimpleGlobalPadRules)) {
  using enum PadField;
  auto& side = add<WindowSide>();
  add<LastingExchangeList>();
  add<SymbolEntry>(SymbolEntry::kAnyLength, hasNoAlias);
  add<PriceField>();
  add<QuantityField>();
  add<GlobalTypeList>(globalShareTypes);
  add<StopPriceField>();
  add<SessionList>();
  add<PriceFromBalances>(PriceSource::Everybody);
  add<HandedOrders>();
  keys().classes = globalKeyClasses();

  PadGrid grid(*this);
  grid.add(Exchange);
  grid.addSymbol(add<TargetMarks>(TargetMarks::OwnSide).marks());
  grid.addName();
  for (const PadField field : {Price, Quantity, OrderType, StopPrice, Session}) grid.add(field);
  grid.addWide({add<HeldBox>().box, add<AllOrNothingBox>(Text::AllOrNone).box}, {add<MaxButton>().button});
  const QList<QWidget*> buttons{side.makeTurnButton(QStringLiteral("B<=>S")), add<ClearButton>().button};
  grid.addButtons(buttons);
  focus().orderTabs({Symbol, Price, Quantity, StopPrice}, buttons);
}
