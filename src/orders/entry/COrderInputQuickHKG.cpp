#include "orders/entry/COrderInputQuickHKG.h"

#include "orders/pad/PadControls.h"
#include "orders/pad/PadGrid.h"
#include "orders/parts/ClearButton.h"
#include "orders/parts/HandedOrders.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/PriceKeys.h"
#include "orders/parts/PriceSources.h"
#include "orders/parts/SymbolEntry.h"
#include "orders/parts/TargetMarks.h"
#include "orders/parts/TwoButtons.h"
#include "orders/ticket/PadRules.h"

namespace {

// Asks for the market's price when the user has clicked a price in another window. The clicked one stays in the field;
// the market's tells how far off it is.
class MarketBehindPrice : public PriceRefresh {
 public:
  using PriceRefresh::PriceRefresh;

 private:
  void orderHandedIn(const OrderFillRequest& order) override {
    if (order.price != 0 && order.symbol == pad_.typedInstrument().code) priceHandedIn();
  }
  void priceHandedIn() override {
    if (button->isEnabled()) askMarket();
  }
};

}  // namespace

COrderInputQuickHKG::COrderInputQuickHKG()
    : COrderTicketView({.rules = &kQuickPadRules, .band = hongKongBand(), .bracketsKeys = true}) {
  using enum PadField;
  add<TwoButtons>();
  add<SymbolEntry>(6);
  add<PriceField>();
  add<QuantityField>();
  add<PriceFromBalances>(PriceSource::AllButFastTraders);
  add<PriceKeys>(PriceKeys::Rules{.clearsPriceToo = false});
  add<HandedOrders>();

  PadGrid grid(*this);
  grid.addSymbol(add<TargetMarks>(TargetMarks::Both).marks());
  grid.addName();
  grid.add(Price, add<MarketBehindPrice>().button);
  grid.add(Quantity, pad::makeBlank());
  QWidget* clear = add<ClearButton>().button;
  grid.addButtons({clear});
  focus().orderTabs({Symbol, Price, Quantity}, {clear});
}
