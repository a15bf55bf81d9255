#include "orders/parts/PriceKeys.h"

#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/SideChoice.h"
#include "orders/parts/HandedOrders.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/OrderTypeList.h"
#include "orders/parts/PriceSources.h"
#include "orders/ticket/MaxQuantities.h"

using namespace Qt::StringLiterals;

namespace {

constexpr qintptr kAsSpecialLimit = 1;  // marks the request of a key with the note "SL"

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
  const InstrumentKey typed = pad_.typedInstrument();
  const QString request = BuildSymbolGetMarketPriceRequest(typed.code, typed.exchange, true, key);
  if (!pad_.SendRequestWithContext(request, key.Note == u"SL" ? kAsSpecialLimit : 0) && key.IsSend)
    MoneyRequests::tellNothingWasSent();
}

void PriceKeys::onReply(const CApiReplyData& reply) {
  const auto key = priceKeyOf(reply);
  const auto prices = key ? takeMarketPrices(pad_, reply) : std::nullopt;
  const double price = prices ? priceOf(*key, *pad_.symbol(), prices->bid, prices->ask) : 0;
  if (price <= 0) return;

  if (reply.callerTag == kAsSpecialLimit) chooseSpecialLimit();
  if (pad_.fields().at(PadField::Price).isEditable() && !(rules_.leavesFastTradersPrice && isFastTrader())) {
    pad_.price().SetValue(price);
    colourByBand(pad_.price(), pad_.ticket());
    pad_.focus().moveTo(PadField::Price);
  }
  if (key->IsSellHold && !takeHolding()) return;
  // The user may have turned the pad to the other side meanwhile, or be confirming another order.
  if (!key->IsSend || pad_.sender().isBusy() || !pad_.sides().mayFinish(sideOfKey(*key))) return;
  // As it stands now: the answer to the next key may be next in the queue.
  pad_.later([this, order = pad_.draft(sideOfKey(*key))] { pad_.sender().place(order); });
}

void PriceKeys::chooseSpecialLimit() {
  auto* types = pad_.find<OrderTypeList>();
  if (types && types->has(u"SL"_s)) types->choose(u"SL"_s);
}

// The quantity becomes all that the account can sell. False when that is nothing.
bool PriceKeys::takeHolding() {
  HandedOrders::unlockForHolding(pad_);
  if (pad_.fields().isLocked(PadField::Quantity)) return true;
  const double sellable = std::trunc(sellableQuantity(pad_.account(), pad_.symbol()));
  pad_.quantity().SetValue(sellable);
  if (sellable == 0 && rules_.clearsPriceToo) pad_.fields().setNumber(PadField::Price, 0);
  return sellable > 0;
}
