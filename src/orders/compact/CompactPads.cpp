#include "orders/compact/CompactPads.h"

#include "orders/pad/PadGrid.h"
#include "orders/parts/ExchangeList.h"
#include "orders/parts/HandedOrders.h"
#include "orders/parts/LocalMaxima.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/OneSide.h"
#include "orders/parts/OrderAmount.h"
#include "orders/parts/OrderTypeList.h"
#include "orders/parts/PriceKeys.h"
#include "orders/parts/PriceSources.h"
#include "orders/parts/SymbolEntry.h"
#include "orders/ticket/PadRules.h"
#include "platform/windows/KeyNames.h"
#include "resources/Text.h"

namespace {

// In the list, the keypad's digits choose a type by its place.
class NumberedTypes : public OrderTypeList {
 public:
  explicit NumberedTypes(COrderTicketView& pad) : OrderTypeList(pad, Text::Type, hongKongTypes) {}

 private:
  bool takeKey(const QKeyEvent& key) override {
    const int place = platform::keyCode(key) - platform::keys::Num0;
    if (!list_->hasFocus() || place < 1 || place > 9) return false;
    if (place <= list_->count()) {
      list_->setCurrentIndex(place - 1);
      emit list_->activated(place - 1);
    }
    return true;
  }
};

PadSpec compactPad() {
  return {.rules = &kCompactPadRules,
          .band = hongKongBand(),
          .locks = {.hasBoxes = false},
          .answers = {.repeatsOnDoubleClick = false, .tellsOddLotPrice = true},
          .bracketsKeys = true};
}

}  // namespace

COrderInputS1::COrderInputS1() : COrderTicketView(compactPad()) {
  using enum PadField;
  namespace key = platform::keys;
  add<TurningSide>();
  add<ExchangeList>();
  add<SymbolEntry>(6).currency->hide();
  add<PriceField>();
  add<QuantityField>();
  add<NumberedTypes>();
  add<LotCorrection>();
  add<PriceFromQuote>();
  add<PriceKeys>(PriceKeys::Rules{.words = PriceWords::All, .leavesFastTradersPrice = true});
  const auto& amount = add<OrderAmount>(Text::OrderAmountLabel);
  const auto& maxima = add<LocalMaxima>();
  fields().at(Exchange).takesMark = false;
  keys().classes = {.alone = {key::Up, key::Down, key::NumPlus, key::NumMinus}, .never = {key::Enter}};

  PadGrid grid(*this);
  grid.add(Exchange);
  grid.add(OrderType);
  grid.addSymbol();
  grid.addName(PadGrid::WithoutCurrency);
  grid.addWithoutSteps(Price);
  grid.addWithoutSteps(Quantity);
  grid.addButtons();
  for (const PadFigure* figure : {&amount.figure, &maxima.byBuyingPower, &maxima.byCash, &maxima.toSell})
    grid.addFigure(*figure);
  focus().orderTabs({Exchange, OrderType, Symbol, Price, Quantity});
}

COrderInputS2::COrderInputS2() { add<HandedOrders>(); }
