#include "orders/global/COrderSimpleAutoGlobal.h"

#include "orders/global/ExpiryPick.h"
#include "orders/global/GlobalParts.h"
#include "orders/pad/PadGrid.h"
#include "orders/parts/AlgoFields.h"
#include "orders/parts/ClearButton.h"
#include "orders/parts/HandedOrders.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/OneSide.h"
#include "orders/parts/PriceSources.h"
#include "orders/parts/SymbolEntry.h"
#include "orders/parts/TargetMarks.h"
#include "orders/ticket/Exchanges.h"
#include "orders/ticket/GlobalPadRules.h"
#include "platform/windows/KeyNames.h"
#include "resources/Text.h"

namespace {

// Offers the main exchange only: the others take no automated orders.
class MainExchangeAlone : public ExchangeList {
 public:
  using ExchangeList::ExchangeList;

 private:
  QStringList offered() const override {
    const QString main = pad_.zone().mainExchange();
    return ExchangeList::offered().contains(main) ? QStringList(main) : QStringList();
  }
};

PadSpec globalAutoPad() {
  PadSpec pad = globalPad(kGlobalAutoPadRules);
  pad.bracketsKeys = false;
  return pad;
}

}  // namespace

COrderSimpleAutoGlobal::COrderSimpleAutoGlobal() : COrderTicketView(globalAutoPad()) {
  using enum PadField;
  // Its button has colours of its own, so that it is not taken for the simple pad.
  auto& side = add<WindowSide>(SideColours{.button = {QColor(64, 213, 255), QColor(231, 157, 255)}});
  add<MainExchangeAlone>();
  add<SymbolEntry>(SymbolEntry::kAnyLength, hasNoAlias);
  add<PriceField>();
  add<QuantityField>();
  add<GlobalTypeList>(limitTypeOnly);
  add<SessionList>();
  add<ExpiryPick>();
  add<PriceFromBalances>(PriceSource::Everybody);
  add<HandedOrders>();
  keys().classes.withModifier = {platform::keys::Space};

  PadGrid grid(*this);
  grid.add(Exchange);
  grid.addSymbol(add<TargetMarks>(TargetMarks::OwnSide).marks());
  grid.addName();
  for (const PadField field : {Price, Quantity, OrderType, Session, Expiry}) grid.add(field);
  grid.addRule();
  add<AlgoFields>(AlgoFields::Captions{Text::BuyCentsFromLastSold, Text::SellCentsFromLastBought, Text::PartialFill,
                                       Text::LoopUpTo99})
      .layOut(grid, AlgoFields::Above);
  const QList<QWidget*> buttons{side.makeTurnButton(QStringLiteral("B ~ S")), add<ClearButton>().button};
  grid.addButtons(buttons);
  focus().orderTabs({Symbol, Price, Quantity, BuySpread, SellSpread, Expiry, Loop, LoopCount, PartialFill}, buttons);
}
