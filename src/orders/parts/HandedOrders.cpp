#include "orders/parts/HandedOrders.h"

#include "model/InstrumentKey.h"
#include "model/options/CurrentOptions.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/SideChoice.h"
#include "orders/parts/ExchangeList.h"
#include "orders/parts/OrderTypeList.h"
#include "orders/parts/SymbolEntry.h"
#include "orders/ticket/FillRules.h"
#include "orders/ticket/OrderTypes.h"
#include "platform/windows/FieldChanges.h"
#include "shell/app/CHalvexClientApp.h"

bool HandedOrders::takes(const OrderFillRequest& order) const {
  const bool isForGreyMarket = pad_.fields().find(PadField::GreyBroker);
  return order.isGrey == isForGreyMarket && (pad_.find<ExchangeList>() || order.exchange == pad_.exchange());
}

void HandedOrders::FillOrder(const OrderFillRequest& order) {
  pad_.sender().beginNext();
  if (pad_.typedInstrument() == InstrumentKey{order.symbol, order.exchange} && isPriceAlone(order)) {
    if (turnTo(order.side)) takePrice(order);
    return pad_.focus().FocusAfterEntry();
  }
  ApplyOrderFill(order);
  if (!order.isChoiceCertain) pad_.sender().showNextFor(kChoiceUncertain);
}

void HandedOrders::nameLost(OrderDraft& order) const {
  QStringList lost;
  for (const OrderCondition& condition : lost_)
    if (!condition.isIn(order)) lost << condition.text;
  order.notCopied = lost.join(u", ");
  if (!lost.isEmpty()) order.showFor(kConditionNotCopied);
}

void HandedOrders::numberChanged(PadField field) {
  if (field == PadField::Quantity) quantityFor_.reset();
}

void HandedOrders::unlockForHolding(COrderTicketView& pad) {
  if (userLevel() == 2 && currentOptions().unlockQtySellHold) pad.fields().unlock(PadField::Quantity);
}

// True when the order is no more than a clicked price. A pad with its instrument keeps what the user has chosen.
bool HandedOrders::isPriceAlone(const OrderFillRequest& order) {
  return order.price > 0 && order.quantity == 0 && order.orderType.isEmpty();
}

// False if the pad stays on the other side, unless that is locked: a sale must not be filled in as a purchase.
bool HandedOrders::turnTo(OrderSide side) {
  return !pad_.sender().isReserved() && (pad_.sides().turnTo(side) || pad_.fields().isLocked(PadField::Side));
}

void HandedOrders::takePrice(const OrderFillRequest& order) {
  if (isStopOrder(pad_.orderType()) && !pad_.takesPrice()) return;  // a stop market order takes no price, and stays one
  // Looks up a code whose answer was lost.
  if (!pad_.symbol() && !pad_.ticket().isLookingUp(pad_.typedInstrument())) pad_.find<SymbolEntry>()->lookUpAgain();
  auto* types = pad_.find<OrderTypeList>();
  if (types && !pad_.takesPrice() && !pad_.fields().isLocked(PadField::OrderType)) types->choose({});
  const bool isForOtherSide = quantityFor_ && *quantityFor_ != order.side;
  const bool takesFractions = pad_.quantity().decimals() > 0;
  if (!takesFractions && (isForOtherSide || pad_.quantity().value() == 0)) takeOneLot();
  for (CFloatEdit* number : {&pad_.price(), &pad_.quantity()}) platform::noteEntry(*number);
  if (pad_.takesPrice()) {  // the order type may be locked to one without a price
    pad_.fields().setNumber(PadField::Price, handedPrice(order.price, order.exchange, pad_.zone()));
    pad_.price().setTyped();
  }
  pad_.tell(&PadPart::priceHandedIn);
}

// Fills in at once what is known of the order. Its instrument may have to be looked up, like a typed one.
void HandedOrders::ApplyOrderFill(const OrderFillRequest& order) {
  using enum PadField;
  PadFields& fields = pad_.fields();
  const InstrumentKey instrument{order.symbol, order.exchange};
  auto* exchanges = pad_.find<ExchangeList>();
  if (pad_.sender().isReserved() || (!exchanges && instrument.exchange != pad_.exchange())) return;
  if (!instrument.loaded() && !theApp().isConnected()) return;  // the instrument can't be looked up
  if (order.isFromHolding && pad_.zone().isHongKong()) unlockForHolding(pad_);

  const FillFit fit =
      fitOf(instrument, pad_.typedInstrument(), fields.isLocked(Symbol), fields.isLocked(Exchange), pad_.zone());
  if (fit == FillFit::UnlocksAll) return fields.UnlockAll();
  if (fit == FillFit::OnlyClearsPrice) return fields.setNumber(Price, 0);
  if (order.copied) pad_.emptyFields(false, true);  // no term of the order that stood here is for the copy
  if (!turnTo(order.side)) return;
  // Counts as an entry even if nothing changes: the same price, clicked again, is for another order than the last.
  for (const PadField name : {Exchange, Symbol, OrderType, Quantity, Price})
    if (QWidget* field = pad_.editorOf(name)) platform::noteEntry(*field);
  if (fit == FillFit::Whole) {
    if (exchanges && !fields.isLocked(Exchange)) exchanges->select(instrument.exchange);
    pad_.find<SymbolEntry>()->set(instrument);
  }

  takeQuantity(order);
  if (auto* types = pad_.find<OrderTypeList>(); types && !fields.isLocked(OrderType)) types->choose(order.orderType);
  const bool takesItsPrice = pad_.takesPrice();
  fields.setNumber(Price, takesItsPrice ? handedPrice(order.price, instrument.exchange, pad_.zone()) : 0);
  if (takesItsPrice && order.price == 0 && !fields.isLocked(Price)) pad_.tell(&PadPart::priceWanted, instrument);
  pad_.tell(&PadPart::orderHandedIn, order);
  lost_ = order.copied ? conditionsOf(*order.copied) : std::vector<OrderCondition>();
  std::erase_if(lost_, [copy = pad_.draft(order.side)](const OrderCondition& one) { return one.isIn(copy); });
  pad_.focus().moveTo(order.quantity != 0 ? Price : Quantity);
  pad_.focus().FocusAfterEntry();
}

// Cuts a fraction if the pad takes none: rounded up, it would sell more than is held.
void HandedOrders::takeQuantity(const OrderFillRequest& order) {
  const bool takesFractions = pad_.quantity().decimals() > 0;
  pad_.fields().setNumber(PadField::Quantity, 0);  // clears a typed quantity
  if (order.quantity == 0) return takesFractions ? void() : takeOneLot();
  pad_.fields().setNumber(PadField::Quantity, takesFractions ? order.quantity : std::trunc(order.quantity));
  quantityFor_ = order.side;
}

// Fills in one lot, as soon as its size is known.
void HandedOrders::takeOneLot() {
  const CSymbol* symbol = pad_.symbol();
  pad_.fields().setNumber(PadField::Quantity, symbol ? symbol->LotSize : 0);
  if (!symbol) pad_.ticket().expectProposal(PadField::Quantity);
}
