#include "orders/parts/PriceKeys.h"

#include "model/storages/CMainStorage.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/SideChoice.h"
#include "orders/parts/HandedOrders.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/OrderTypeList.h"
#include "orders/parts/PriceSources.h"
#include "orders/ticket/MaxQuantities.h"
#include "platform/UsersTurn.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"

using namespace Qt::StringLiterals;

bool PriceKeys::runWord(const QString& word) {
  const auto key = parsePriceWord(word, rules_.words);
  if (key) press(*key);
  return key.has_value();
}

void PriceKeys::press(const MarketPriceRequestContext& key, bool isFromElsewhere) {
  OrderSender& sender = pad_.sender();
  if (!key.IsSend) sender.beginNext();
  if (pad_.typedInstrument().code.isEmpty()) return;
  if (key.IsSend && (sender.isBusy() || sender.isSamePress(sideOf(key), key))) return;
  pad_.tell(&PadPart::lookUpTyped);  // before turnTo(): a new code lets go of the side
  if (!pad_.sides().turnTo(sideOf(key))) {
    if (key.IsSend) pad_.keys().refuseSide();
    return;
  }
  if (key.IsSellHold) HandedOrders::unlockForHolding(pad_);

  const bool isAsked = ask(key);
  if (key.IsSend) {
    isPlacing_ = true;
    OrderDraft order = pad_.draft(sideOf(key));
    if (isFromElsewhere) order.showFor(kKeyOfOtherWindow);
    isPlacing_ = false;
    isAsked ? fill() : asked_.reset();
    sender.place(order, key);
  } else {
    if (setsPrice()) pad_.focus().moveTo(PadField::Price);  // now: the answer might come between two keys
    isAsked ? fill() : clearOldPrice();
  }
}

// Asks the server for the price, if the key sets one. False when the request can't be sent.
bool PriceKeys::ask(const MarketPriceRequestContext& key) {
  if (!key.IsSend) platform::noteEntry(pad_.price());  // an entry, even if the same price comes
  const bool takesHolding = key.IsSellHold && pad_.fields().at(PadField::Quantity).isEditable();
  asked_ = {key, setsPrice(), takesHolding, ++lastTag_};
  askedAt_ = platform::questionTime();
  patience_.startOnce(AwaitedAnswer::kPatience, [this] { clearOldPrice(); });
  if (!asked_->setsPrice) return true;
  const InstrumentKey typed = pad_.typedInstrument();
  const QString request = BuildSymbolGetMarketPriceRequest(typed.code, typed.exchange, true, key);
  return pad_.SendRequestWithContext(request, lastTag_);
}

// An order that is placed before the answer waits for it, unless the user has typed a price since.
void PriceKeys::addTo(OrderDraft& order) {
  if (!asked_ || (asked_->key.IsSend && !isPlacing_)) return;
  const platform::Turn since(platform::Turn::Others, askedAt_);
  PriceQuestion asked = *asked_;
  asked.setsPrice = setsPrice() && !pad_.price().isTheUsers();
  if (!asked.setsPrice && !asked.takesHolding && asked.key.Note.isEmpty()) return;
  order.awaits.price |= asked.setsPrice;
  if (sideOf(asked.key) == order.side)
    order.awaits.priceKey = asked;
  else
    order.awaits.onlyByFields |= asked.setsPrice;
}

int PriceKeys::complete(OrderDraft& order) const {
  const PriceQuestion asked = *std::exchange(order.awaits.priceKey, {});
  if (asked.setsPrice) {
    order.awaits.price = false;
    order.price = priceOf(asked.key, *order.symbol, asked.answer->bid, asked.answer->ask);
    if (order.price <= 0) return Text::PriceAwaited;
  }
  const auto* types = pad_.find<OrderTypeList>();
  if (asked.key.Note == u"SL" && types && types->has(u"SL"_s)) order.orderType = u"SL"_s;
  if (!asked.takesHolding) return 0;
  order.quantity = std::trunc(sellableQuantity(order.account, order.symbol));
  if (order.quantity > 0) return 0;
  return theModel().AllLoaded ? Text::NothingToSell : Text::DataAwaited;
}

void PriceKeys::onReply(const CApiReplyData& reply) {
  if (isForPriceKey(reply)) takeMarketPrices(pad_, reply);
  if (isForPriceKey(reply) && asked_ && asked_->tag == reply.callerTag)
    asked_->answer = MarketPrices::of(reply.element);
  fill();
}

// Fills in what the key stands for, once its answer is there. Waits for the instrument, which knows the size of a tick.
void PriceKeys::fill() {
  if (!asked_ || !asked_->isAnswered()) return;
  const platform::Turn since(askedAt_);
  OrderDraft order = pad_.draft(sideOf(asked_->key));
  if (order.awaits.symbol) return;
  order.awaits.priceKey = asked_;
  const int why = order.symbol ? complete(order) : int(Text::PriceAwaited);
  if (why == Text::PriceAwaited) return clearOldPrice();

  const PriceQuestion asked = *std::exchange(asked_, {});
  if (auto* types = pad_.find<OrderTypeList>(); types && asked.key.Note == u"SL") types->choose(order.orderType);
  if (setsPrice() && platform::mayRefill(pad_.price())) {
    pad_.price().SetValue(why && rules_.clearsPriceToo ? 0 : order.price);
    colourByBand(pad_.price(), pad_.ticket());
    if (hasKeyboard(pad_.price())) pad_.focus().selectFocusedText();
  }
  if (asked.takesHolding && pad_.fields().at(PadField::Quantity).isEditable())
    pad_.fields().proposeQuantity(order.quantity, SellSide);
}

// Clears the old price, which would pass for the one that the key asked for.
void PriceKeys::clearOldPrice() {
  if (!std::exchange(asked_, {})) return;
  const platform::Turn since(platform::Turn::Others, askedAt_);
  if (setsPrice() && platform::mayRefill(pad_.price())) pad_.fields().setNumber(PadField::Price, 0);
}

bool PriceKeys::setsPrice() const {
  return pad_.fields().at(PadField::Price).isEditable() && !(rules_.leavesFastTradersPrice && isFastTrader());
}
