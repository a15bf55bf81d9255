#include "orders/parts/HandedOrders.h"

#include "model/requests/Requests.h"
#include "model/storages/CMainStorage.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrderSender.h"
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
  pending_.reset();
  if (const CSymbol* symbol = InstrumentKey{order.symbol, order.exchange}.loaded())
    return ApplyOrderFill(*symbol, order);
  if (!pad_.SendRequest(BuildSymbolListSingleRequest(order.symbol, order.exchange))) return;
  showAwaited(order);
  pending_ = order;
  instrument_.begin();
}

// What stood in the pad must not pass for this order, above all when no answer comes.
void HandedOrders::showAwaited(const OrderFillRequest& order) {
  using enum PadField;
  PadFields& fields = pad_.fields();
  if (fields.isLocked(Symbol) || pad_.sender().isReserved()) return;
  if (!pad_.sides().turnTo(order.side) && !fields.isLocked(Side)) return;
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

void HandedOrders::unlockForHolding(COrderTicketView& pad) {
  if (userLevel() == 2 && options().unlockQtySellHold) pad.fields().unlock(PadField::Quantity);
}

// Whoever clicks on another price of the instrument in the pad means the price alone: what they have chosen stays. Over
// an order that is on its way, they begin the next one.
bool HandedOrders::takePrice(const CSymbol& symbol, const OrderFillRequest& order) {
  const bool isPriceAlone = order.price > 0 && order.quantity == 0 && order.orderType.isEmpty();
  const auto ordered = pad_.sender().sent().inForm();
  const bool isSent = ordered && platform::isUntouchedSince(pad_, *ordered);
  const bool isInPad = pad_.symbol() == &symbol && pad_.quantity().value() > 0 && !isSent;
  if (!isPriceAlone || !isInPad) return false;
  if (isStopOrder(pad_.orderType()) && !pad_.takesPrice()) return true;  // it has none, and stays what it is
  auto* types = pad_.find<OrderTypeList>();
  if (types && !pad_.takesPrice() && !pad_.fields().isLocked(PadField::OrderType)) types->choose({});
  // What the program has worked out, perhaps for the other side, was for another purpose.
  if (!pad_.quantity().isTyped()) pad_.fields().setNumber(PadField::Quantity, handedQuantity(0, symbol));
  for (CFloatEdit* number : {&pad_.price(), &pad_.quantity()}) platform::noteEntry(*number);
  pad_.fields().setNumber(PadField::Price, handedPrice(order.price, symbol, pad_.zone()));
  pad_.tell(&PadPart::priceHandedIn);
  return true;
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
  if (fit == FillFit::ClearsNumbers) {
    fields.setNumber(Price, 0);
    return fields.setNumber(Quantity, 0);
  }
  // A sale must never stand in a pad as a purchase, unless the user has locked the side.
  if (!pad_.sides().turnTo(order.side) && !fields.isLocked(Side)) return;
  if (takePrice(symbol, order)) return pad_.focus().FocusAfterEntry();
  // Whoever clicks on the same price again means another order, and not the one that is on its way.
  for (const PadField name : {Exchange, Symbol, OrderType, Quantity, Price})
    if (QWidget* field = pad_.editorOf(name)) platform::noteEntry(*field);
  if (fit == FillFit::Whole) {
    if (exchanges && !fields.isLocked(Exchange)) exchanges->select(instrument.exchange);
    pad_.find<SymbolEntry>()->set(symbol);
  }

  // A pad that is locked to another instrument takes neither the quantity nor the lot of this one.
  const bool isOfAnother = fit == FillFit::WithoutPrice;
  const CSymbol* inPad = isOfAnother ? pad_.typedInstrument().loaded() : &symbol;
  const double quantity = isOfAnother ? 0 : order.quantity;
  const bool takesFractions = fields.number(Quantity).decimals() > 0;
  fields.setNumber(Quantity, 0);  // whatever was typed there
  fields.setNumber(Quantity, takesFractions || !inPad ? quantity : handedQuantity(quantity, *inPad));
  if (auto* types = pad_.find<OrderTypeList>(); types && !fields.isLocked(OrderType)) types->choose(order.orderType);
  const bool takesItsPrice = fit != FillFit::WithoutPrice && pad_.takesPrice();
  fields.setNumber(Price, takesItsPrice ? handedPrice(order.price, symbol, pad_.zone()) : 0);
  if (takesItsPrice && order.price == 0 && !fields.isLocked(Price)) pad_.tell(&PadPart::priceWanted, instrument);
  OrderFillRequest taken = order;
  if (fit == FillFit::WithoutPrice) taken.triggerPrice = 0;  // another instrument's, like the price
  pad_.tell(&PadPart::orderHandedIn, taken);
  pad_.focus().moveTo(order.quantity != 0 ? Price : Quantity);
  pad_.focus().FocusAfterEntry();
}
