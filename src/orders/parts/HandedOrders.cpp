#include "orders/parts/HandedOrders.h"

#include "model/requests/Requests.h"
#include "model/storages/CMainStorage.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/MissedKeys.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/OrdersOnTheirWay.h"
#include "orders/pad/SideChoice.h"
#include "orders/parts/ExchangeList.h"
#include "orders/parts/OrderTypeList.h"
#include "orders/parts/SymbolEntry.h"
#include "orders/ticket/FillRules.h"
#include "orders/ticket/OrderTypes.h"
#include "platform/windows/FieldChanges.h"

bool HandedOrders::takes(const OrderFillRequest& order) const {
  const bool isForGreyMarket = pad_.fields().find(PadField::GreyBroker);
  return order.isGrey == isForGreyMarket && (pad_.find<ExchangeList>() || order.exchange == pad_.exchange());
}

void HandedOrders::FillOrder(const OrderFillRequest& order) {
  const InstrumentKey instrument{order.symbol, order.exchange};
  const bool isPending =
      pending_ && instrument_.isOut() && InstrumentKey{pending_->symbol, pending_->exchange} == instrument;
  if (isPending && isPriceAlone(order)) {
    if (!turnTo(order.side)) return;
    if (std::exchange(pending_->side, order.side) != order.side) pending_->quantity = 0;
    pending_->price = order.price;
    return;
  }
  pending_.reset();
  if (pad_.typedInstrument() == instrument && isPriceAlone(order)) {
    if (turnTo(order.side)) takePrice(order);
    return pad_.focus().FocusAfterEntry();
  }
  if (const CSymbol* symbol = instrument.loaded()) return ApplyOrderFill(*symbol, order);
  if (!pad_.SendRequest(BuildSymbolListSingleRequest(order.symbol, order.exchange))) return;
  showAwaited(order);
  pending_ = order;
  instrument_.begin();
}

// What stood in the pad must not pass for this order, above all when no answer comes.
void HandedOrders::showAwaited(const OrderFillRequest& order) {
  using enum PadField;
  PadFields& fields = pad_.fields();
  if (fields.isLocked(Symbol) || !turnTo(order.side)) return;
  auto* exchanges = pad_.find<ExchangeList>();
  if (exchanges && !fields.isLocked(Exchange)) exchanges->select(order.exchange);
  pad_.find<SymbolEntry>()->await({order.symbol, order.exchange});
  // A market order of before would take no price that is typed meanwhile.
  if (auto* types = pad_.find<OrderTypeList>(); types && !fields.isLocked(OrderType)) types->choose(order.orderType);
  for (const PadField number : {Price, Quantity}) fields.setNumber(number, 0);
}

void HandedOrders::onReply(const CApiReplyData& reply) {
  if (!pending_ || reply.API != u"SYMBOL_LISTSINGLE") return;
  const InstrumentKey asked = InstrumentKey::askedBy(reply);
  if (asked != InstrumentKey{pending_->symbol, pending_->exchange}) return;
  OrderFillRequest order = *std::exchange(pending_, {});
  const bool isAnotherTyped = !pad_.fields().isLocked(PadField::Symbol) && pad_.typedInstrument() != asked;
  if (isAnotherTyped) return;
  // What the user has chosen for it meanwhile stays.
  const auto isChosen = [this](PadField name) {
    const QWidget* field = pad_.editorOf(name);
    return field && !platform::mayRefill(*field);
  };
  if (isChosen(PadField::OrderType)) order.orderType = pad_.orderType();
  if (isChosen(PadField::Held)) order.isHeld = pad_.draft(order.side).held;
  if (const CSymbol* symbol = asked.loaded()) ApplyOrderFill(*symbol, order);
}

void HandedOrders::numberChanged(PadField field) {
  if (field == PadField::Quantity) quantityFor_.reset();
}

void HandedOrders::unlockForHolding(COrderTicketView& pad) {
  if (userLevel() == 2 && options().unlockQtySellHold) pad.fields().unlock(PadField::Quantity);
}

// Whoever clicks on another price of the instrument in the pad means the price alone: what they have chosen stays. Over
// an order that is on its way, they begin the next one.
bool HandedOrders::isPriceAlone(const OrderFillRequest& order) {
  const auto stands = [this](std::optional<std::chrono::milliseconds> orderedAt) {
    return orderedAt && platform::isUntouchedSince(pad_, *orderedAt);
  };
  return order.price > 0 && order.quantity == 0 && order.orderType.isEmpty() &&
         !stands(pad_.sender().sent().inForm()) && !stands(pad_.onTheirWay().inForm());
}

// A sale must never stand in a pad as a purchase, unless the user has locked the side.
bool HandedOrders::turnTo(OrderSide side) {
  return !pad_.sender().isReserved() && (pad_.sides().turnTo(side) || pad_.fields().isLocked(PadField::Side));
}

void HandedOrders::takePrice(const OrderFillRequest& order) {
  if (isStopOrder(pad_.orderType()) && !pad_.takesPrice()) return;  // it has none, and stays what it is
  // The answer to the code may have been lost.
  if (!pad_.symbol() && !pad_.ticket().isLookingUp(pad_.typedInstrument())) pad_.find<SymbolEntry>()->lookUpAgain();
  auto* types = pad_.find<OrderTypeList>();
  if (types && !pad_.takesPrice() && !pad_.fields().isLocked(PadField::OrderType)) types->choose({});
  const bool isForOtherSide = quantityFor_ && *quantityFor_ != order.side;
  const bool takesFractions = pad_.quantity().decimals() > 0;
  const auto ordered = pad_.sender().sent().inForm();
  const bool isOrdered = ordered && platform::isUntouchedSince(pad_.quantity(), *ordered);
  if (pad_.symbol() && !takesFractions && (isForOtherSide || isOrdered || pad_.quantity().value() == 0))
    pad_.fields().setNumber(PadField::Quantity, handedQuantity(0, *pad_.symbol()));
  for (CFloatEdit* number : {&pad_.price(), &pad_.quantity()}) platform::noteEntry(*number);
  if (pad_.takesPrice()) {  // it may be locked to a type that takes none
    pad_.fields().setNumber(PadField::Price, handedPrice(order.price, order.exchange, pad_.zone()));
    pad_.price().setTyped();
  }
  pad_.tell(&PadPart::priceHandedIn);
  notePrice(order);
}

// Who has forgotten that the price is locked believes to order at the one that they have clicked.
void HandedOrders::notePrice(const OrderFillRequest& order) {
  const bool isLocked = order.price != 0 && pad_.fields().isLocked(PadField::Price);
  const bool isOther = pad_.price().value() != handedPrice(order.price, order.exchange, pad_.zone());
  if (isLocked && isOther && !options().confirmPlace) pad_.missedKeys().noteAstray();
}

void HandedOrders::ApplyOrderFill(const CSymbol& symbol, const OrderFillRequest& order) {
  using enum PadField;
  PadFields& fields = pad_.fields();
  const InstrumentKey instrument = InstrumentKey::of(symbol);
  auto* exchanges = pad_.find<ExchangeList>();
  if (pad_.sender().isReserved() || (!exchanges && instrument.exchange != pad_.exchange())) return;
  if (order.isFromHolding && pad_.zone().isHongKong()) unlockForHolding(pad_);

  const FillFit fit =
      fitOf(instrument, pad_.typedInstrument(), fields.isLocked(Symbol), fields.isLocked(Exchange), pad_.zone());
  if (fit == FillFit::UnlocksAll) return fields.UnlockAll();
  if (fit == FillFit::OnlyEndsPrice) {
    if (!options().confirmPlace) pad_.missedKeys().noteAstray();  // they may go on as if it stood there
    return fields.setNumber(Price, 0);
  }
  if (!turnTo(order.side)) return;
  // Whoever clicks on the same price again means another order, and not the one that is on its way.
  for (const PadField name : {Exchange, Symbol, OrderType, Quantity, Price})
    if (QWidget* field = pad_.editorOf(name)) platform::noteEntry(*field);
  if (fit == FillFit::Whole) {
    if (exchanges && !fields.isLocked(Exchange)) exchanges->select(instrument.exchange);
    pad_.find<SymbolEntry>()->set(symbol);
  }

  const bool takesFractions = fields.number(Quantity).decimals() > 0;
  fields.setNumber(Quantity, 0);  // whatever was typed there
  fields.setNumber(Quantity, takesFractions ? order.quantity : handedQuantity(order.quantity, symbol));
  if (order.quantity > 0) quantityFor_ = order.side;
  if (auto* types = pad_.find<OrderTypeList>(); types && !fields.isLocked(OrderType)) types->choose(order.orderType);
  const bool takesItsPrice = pad_.takesPrice();
  fields.setNumber(Price, takesItsPrice ? handedPrice(order.price, instrument.exchange, pad_.zone()) : 0);
  if (takesItsPrice && order.price == 0 && !fields.isLocked(Price)) pad_.tell(&PadPart::priceWanted, instrument);
  pad_.tell(&PadPart::orderHandedIn, order);
  pad_.focus().moveTo(order.quantity != 0 ? Price : Quantity);
  pad_.focus().FocusAfterEntry();
  notePrice(order);
}
