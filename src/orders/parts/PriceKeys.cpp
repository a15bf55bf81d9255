#include "orders/parts/PriceKeys.h"

#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OnceFilled.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/SideChoice.h"
#include "orders/parts/HandedOrders.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/OrderTypeList.h"
#include "orders/parts/PriceSources.h"
#include "orders/ticket/MaxQuantities.h"

using namespace Qt::StringLiterals;

namespace {

OrderSide sideOfKey(const MarketPriceRequestContext& key) { return key.Side == u"B" ? BuySide : SellSide; }

}  // namespace

bool PriceKeys::runWord(const QString& word, bool isHeld) {
  const auto key = parsePriceWord(word, rules_.words);
  if (key && !(key->IsSend && isHeld)) SendMarketPriceRequest(*key);
  return key.has_value();
}

void PriceKeys::RequestQuotePrice(const PriceAction& price) {
  SendMarketPriceRequest({.NoOfSpread = price.depth,
                          .Side = price.side == BuySide ? u"B"_s : u"S"_s,
                          .IsBid = price.isBid,
                          .IsSellHold = price.sellsHolding,
                          .IsSend = price.sends});
}

void PriceKeys::SendMarketPriceRequest(const MarketPriceRequestContext& key) {
  if (pad_.typedInstrument().code.isEmpty() || !pad_.sides().turnTo(sideOfKey(key))) return;
  const OrderDraft order = pad_.orderToPlace(sideOfKey(key), filledBy(key));  // looks up a code that was just typed
  askFor(key, {order, key.Note == u"SL"});
}

void PriceKeys::askFor(const MarketPriceRequestContext& key, const Pressed& pressed) {
  const InstrumentKey typed = pad_.typedInstrument();
  const QString request = BuildSymbolGetMarketPriceRequest(typed.code, typed.exchange, true, key);
  if (pad_.SendRequestWithContext(request, ++lastTag_))
    pressed_[lastTag_] = pressed;
  else if (key.IsSend)
    WatchedRequests::tellNothingWasSent();
}

void PriceKeys::onReply(const CApiReplyData& reply) {
  const auto key = priceKeyOf(reply);
  const auto prices = key ? takeMarketPrices(pad_, reply) : std::nullopt;
  const auto pressed = key ? pressed_.extract(reply.callerTag) : decltype(pressed_)::node_type();
  // A price that comes before its instrument can't be counted in ticks: the key asks again.
  if (pressed && !prices && pad_.ticket().isLookingUp(InstrumentKey::askedBy(reply)))
    return pad_.find<OnceFilled>()->run([this, key = *key, order = pressed.mapped()] { askFor(key, order); });
  const double price = prices && pressed ? priceOf(*key, *pad_.symbol(), prices->bid, prices->ask) : 0;
  if (price <= 0) return;

  auto& [order, asSpecialLimit] = pressed.mapped();
  order.symbol = pad_.symbol();  // it may have been looked up at the key, and its lot with it
  const bool wasNew = std::exchange(order.awaitsSymbol, false);
  if ((order.quantity == 0 || wasNew) && !pad_.quantity().isTheUsers()) order.quantity = pad_.quantity().value();
  order.isUnseen |= wasNew && !pad_.isAsSeen(pad_.draft(order.side), filledBy(*key));
  if (asSpecialLimit && chooseSpecialLimit()) order.orderType = u"SL"_s;
  if (setsPrice()) {
    order.price = price;
    order.awaitsPrice = false;
    pad_.price().SetValue(price);
    colourByBand(pad_.price(), pad_.ticket());
    pad_.focus().moveTo(PadField::Price);
  }
  if (key->IsSellHold && !takeHolding(order)) return;
  // The user may have turned the pad to the other side meanwhile, or be confirming another order.
  if (!key->IsSend || pad_.sender().isBusy() || !pad_.sides().mayFinish(sideOfKey(*key))) return;
  // The key's order with the key's price, whatever has been typed since.
  pad_.later([this, order = order] { pad_.sender().place(order); });
}

bool PriceKeys::setsPrice() const {
  return pad_.fields().at(PadField::Price).isEditable() && !(rules_.leavesFastTradersPrice && isFastTrader());
}

FilledByKey PriceKeys::filledBy(const MarketPriceRequestContext& key) const {
  return {.price = setsPrice(), .quantity = key.IsSellHold};
}

bool PriceKeys::chooseSpecialLimit() {
  auto* types = pad_.find<OrderTypeList>();
  if (!types || !types->has(u"SL"_s)) return false;
  types->choose(u"SL"_s);
  return true;
}

// The quantity becomes all that the account can sell. False when that is nothing.
bool PriceKeys::takeHolding(OrderDraft& order) {
  HandedOrders::unlockForHolding(pad_);
  if (!pad_.fields().at(PadField::Quantity).isEditable()) return true;
  const double sellable = order.quantity = std::trunc(sellableQuantity(pad_.account(), pad_.symbol()));
  pad_.quantity().SetValue(sellable);
  if (sellable == 0 && rules_.clearsPriceToo) pad_.fields().setNumber(PadField::Price, 0);
  return sellable > 0;
}
