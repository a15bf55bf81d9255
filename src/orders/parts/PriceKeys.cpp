#include "orders/parts/PriceKeys.h"

#include <ranges>

#include "model/storages/CMainStorage.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/MissedKeys.h"
#include "orders/pad/OnceFilled.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/SideChoice.h"
#include "orders/parts/HandedOrders.h"
#include "orders/parts/NumberFields.h"
#include "orders/parts/OrderTypeList.h"
#include "orders/parts/PriceSources.h"
#include "orders/ticket/MaxQuantities.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/requests/RequestWatch.h"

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
  if (key.IsSend && isDropped(key)) return;
  if (key.IsSend && pad_.missedKeys().stopOrder()) return;
  if (key.IsSellHold) HandedOrders::unlockForHolding(pad_);
  Pressed pressed{pad_.orderToPlace(sideOfKey(key), filledBy(key)), key};  // looks up a code that was just typed …
  pad_.sides().turnTo(sideOfKey(key));                                     // … which frees the side
  pressed.setsPrice = setsPrice();
  pressed.takesHolding = key.IsSellHold && pad_.fields().at(PadField::Quantity).isEditable();
  if (key.IsSellHold) pressed.order.awaitsQuantity = false;  // it finds its own
  // Whoever confirms the order will see what has come.
  if (key.IsSend && pressed.order.awaitsQuantity && !options().confirmPlace)
    return CAlertDlg::Show(Text::QuantityAwaited);
  if (key.IsSend) {
    pressed.order.mayBeAstray = pad_.sender().mayNumberBeAstray();  // once the price has changed, it would not tell
    lastSend_ = pressed;
    patience_.startOnce(AwaitedAnswer::kPatience, [this] { giveUp([](const Pressed&) { return true; }); });
    pad_.focus().FocusAfterEntry();  // the keys that follow begin the next order, however late the price comes
  } else {
    patienceForPrice_.startOnce(AwaitedAnswer::kPatience, [this] { losePrices(); });
    if (pressed.setsPrice) pad_.focus().moveTo(PadField::Price);  // now: the answer might come between two keys
  }
  askFor(pressed);
  // What the answer changes is as old as the question, and no sign of the user's hand.
  if (key.IsSend) lastSend_->at = platform::questionTime();
  pad_.sides().showCaptions();
}

// Pressed again before its order has an answer, with nothing entered since, it means the same order: also when the
// market's price has moved.
bool PriceKeys::isDropped(const MarketPriceRequestContext& key) {
  if (!lastSend_ || lastSend_->key != key || !platform::isUntouchedSince(pad_, lastSend_->at)) return false;
  const auto sends = [](const auto& asked) { return asked.second.key.IsSend; };
  const OrderSide side = sideOfKey(key);
  SentOrders& sent = pad_.sender().sent();
  if (std::ranges::any_of(pressed_, sends) || sent.hasAny(side)) return sent.pressDropped(side), true;
  const bool isLastOne = sent.isStillMeant(side, pad_);
  if (isLastOne) pad_.sides().sayJustPlaced(side);
  return isLastOne;
}

void PriceKeys::askFor(const Pressed& pressed) {
  const InstrumentKey typed = pad_.typedInstrument();
  const QString request = BuildSymbolGetMarketPriceRequest(typed.code, typed.exchange, true, pressed.key);
  if (!pad_.SendRequestWithContext(request, ++lastTag_))
    return pressed.key.IsSend ? WatchedRequests::tellNothingWasSent() : losePrice(pressed);
  Pressed& asked = pressed_.emplace(lastTag_, pressed).first->second;
  asked.asksAgain = false;
  if (pressed.key.IsSend) asked.onItsWay = theApp().mainFrame().requestWatch().expectOrder(pad_.zone());
}

bool PriceKeys::isSending(std::optional<OrderSide> side) const {
  if (options().confirmPlace) return false;  // the user is asked first, when the price is there
  return std::ranges::any_of(pressed_, [side](const auto& asked) {
    const MarketPriceRequestContext& key = asked.second.key;
    return key.IsSend && (!side || sideOfKey(key) == *side);
  });
}

bool PriceKeys::isRepeat(const OrderDraft& order) const {
  const bool isWaiting = lastSend_ && isSending(order.side) && !order.awaitsPrice;
  return isWaiting && platform::isUntouchedSince(pad_, lastSend_->at);
}

// An order that leaves before the answer would be at whatever price stood there before, unless the user has typed one.
void PriceKeys::addTo(OrderDraft& order) {
  for (const auto& [tag, pressed] : pressed_) order.awaitsPrice |= isAwaited(pressed);
}

bool PriceKeys::isAwaited(const Pressed& pressed) const {
  const platform::Turn since(platform::Turn::Others, pressed.at);
  const bool isOut = !pressed.asksAgain && platform::steadyNow() - pressed.at < AwaitedAnswer::kPatience;
  return isOut && !pressed.key.IsSend && setsPrice() && !pad_.price().isTheUsers();
}

bool PriceKeys::sendAwaited(OrderSide side) {
  const auto latest = std::ranges::find_if(pressed_ | std::views::reverse, [&](const auto& asked) {
    return isAwaited(asked.second) && sideOfKey(asked.second.key) == side;
  });
  if (latest == pressed_.rend()) return false;
  MarketPriceRequestContext key = latest->second.key;
  key.IsSend = true;
  dropUnsent();
  SendMarketPriceRequest(key);
  return true;
}

void PriceKeys::dropUnsent() {
  std::erase_if(pressed_, [](const auto& asked) { return !asked.second.key.IsSend; });
}

// What stands there is not the price that the user has asked for, and would pass for it.
void PriceKeys::losePrice(const Pressed& pressed) {
  const platform::Turn since(platform::Turn::Others, pressed.at);
  const bool isReplaced = !platform::mayRefill(pad_.price());
  if (!pressed.key.IsSend && setsPrice() && !isReplaced) pad_.fields().setNumber(PadField::Price, 0);
}

void PriceKeys::losePrices() {
  for (const auto& [tag, pressed] : pressed_) losePrice(pressed);
}

void PriceKeys::onReply(const CApiReplyData& reply) {
  const auto key = priceKeyOf(reply);
  const auto prices = key ? takeMarketPrices(pad_, reply) : std::nullopt;
  const auto asked = key ? pressed_.find(reply.callerTag) : pressed_.end();
  if (asked == pressed_.end()) return;
  // A price that comes before its instrument can't be counted in ticks: the key asks again.
  asked->second.asksAgain = !prices && pad_.ticket().isLookingUp(InstrumentKey::askedBy(reply));
  if (asked->second.asksAgain)
    return pad_.find<OnceFilled>()->askFirst([this, tag = reply.callerTag] {
      if (const auto again = pressed_.extract(tag)) askFor(again.mapped());
    });
  Pressed pressed = pressed_.extract(asked).mapped();
  pad_.later([this] { pad_.sides().showCaptions(); });  // unless the order leaves now
  // The answer to an earlier key may have been lost, and would not count any more.
  if (!key->IsSend)
    std::erase_if(pressed_, [&](const auto& one) { return !one.second.key.IsSend && one.first < reply.callerTag; });
  if (key->IsSend && (!prices || !platform::mayRefill(pad_))) return sendFromMemory(std::move(pressed), reply);
  const double price = prices ? priceOf(*key, *pad_.symbol(), prices->bid, prices->ask) : 0;
  if (price <= 0) return key->IsSend ? tellUnsent() : losePrice(pressed);

  OrderDraft& order = pressed.order;
  order.symbol = pad_.symbol();  // it may have been looked up at the key, and its lot with it
  const bool wasNew = std::exchange(order.awaitsSymbol, false);
  if (order.awaitsQuantity) {
    const OrderDraft now = pad_.draft(order.side);
    order.quantity = now.quantity;
    order.awaitsQuantity = now.awaitsQuantity;
  }
  if ((order.quantity == 0 || wasNew) && !pad_.quantity().isTheUsers()) order.quantity = pad_.quantity().value();
  order.isUnseen |= wasNew && !pad_.isAsSeen(pad_.draft(order.side), filledBy(*key));
  if (pressed.key.Note == u"SL" && chooseSpecialLimit()) order.orderType = u"SL"_s;
  if (setsPrice() && platform::mayRefill(pad_.price())) {
    order.price = price;
    order.awaitsPrice = false;
    pad_.price().SetValue(price);
    colourByBand(pad_.price(), pad_.ticket());
    if (hasKeyboard(pad_.price())) pad_.focus().beginAnew();
  }
  if (key->IsSellHold && !takeHolding(order)) return key->IsSend ? tellUnsent(whyNothingIsSold()) : void();
  if (key->IsSend) send(order);
}

// The pad has gone on to the next order: it stays as it is, and the key's order goes as it stood there.
void PriceKeys::sendFromMemory(Pressed pressed, const CApiReplyData& reply) {
  const InstrumentKey instrument = InstrumentKey::askedBy(reply);
  const CSymbol* symbol = reply.element.is("ANSWER") ? instrument.loaded() : nullptr;
  const MarketPrices prices = MarketPrices::of(reply.element);
  const double price = symbol ? priceOf(pressed.key, *symbol, prices.bid, prices.ask) : 0;
  OrderDraft& order = pressed.order;
  if (price <= 0 || order.awaitsSymbol) return tellGivenUp(pressed, Text::PriceAwaited);
  if (order.awaitsQuantity) return tellGivenUp(pressed, Text::QuantityAwaited);
  order.symbol = symbol;
  if (pressed.setsPrice) order.price = price;
  order.awaitsPrice = false;
  const auto* types = pad_.find<OrderTypeList>();
  if (pressed.key.Note == u"SL" && types && types->has(u"SL"_s)) order.orderType = u"SL"_s;
  if (pressed.takesHolding) order.quantity = std::trunc(sellableQuantity(order.account, symbol));
  if (pressed.takesHolding && order.quantity == 0) return tellGivenUp(pressed, whyNothingIsSold());
  send(order);
}

// Unless the user has turned the pad to the other side meanwhile.
void PriceKeys::send(const OrderDraft& order) {
  const SideChoice& sides = pad_.sides();
  const bool isTurned = !sides.mayFinish(order.side) && !sides.mayFinish(sideOfKey(lastSend_->key));
  if (isTurned && order.symbol == pad_.symbol()) return tellUnsent();
  if (pad_.sender().isBusy()) {
    isMissed_ = !pad_.sender().isReserved();
    return;
  }
  isLeaving_ = true;
  pad_.later([this, order] {
    isLeaving_ = false;
    pad_.sender().place(order);
  });
}

// Once they have begun the next order, that is what they clear.
void PriceKeys::clearedByUser() {
  withdraw([](const Pressed& pressed) { return pressed.standsInPad; });
  if (pressed_.empty()) lastSend_.reset();
  isMissed_ = false;
}

bool PriceKeys::keepsPadOpen() {
  withdraw([](const Pressed&) { return true; });
  return false;
}

// The user clears or closes the pad before the price has come. They may have thought better of it, or think that the
// order has gone.
void PriceKeys::withdraw(bool (*isMeant)(const Pressed&)) {
  dropUnsent();
  const QStringList orders = dropOrders(isMeant);
  if (!orders.isEmpty()) pad_.sender().tellGivenUp(orders, Text::PriceAwaited, lastSend_->at);
}

// The user has gone on to the next order.
void PriceKeys::tellGivenUp(const Pressed& pressed, int why) {
  pad_.sides().showCaptions();
  pad_.later([this, order = inWords(pressed), why, at = pressed.at] { pad_.sender().tellGivenUp({order}, why, at); });
}

QString PriceKeys::inWords(const Pressed& pressed) {
  const OrderDraft& order = pressed.order;
  const bool takesAll = pressed.takesHolding && order.symbol;
  const double quantity = takesAll ? std::trunc(sellableQuantity(order.account, order.symbol)) : order.quantity;
  return orderInWords(order.side == BuySide, order.symbolText, quantity);
}

// What they were, in words.
QStringList PriceKeys::dropOrders(bool (*isMeant)(const Pressed&)) {
  QStringList orders;
  std::erase_if(pressed_, [&](const auto& asked) {
    if (!asked.second.key.IsSend || !isMeant(asked.second)) return false;
    orders << inWords(asked.second);
    return true;
  });
  pad_.sides().showCaptions();
  return orders;
}

// What the user was asked about another order has taken too long: the price may be another by now.
void PriceKeys::submissionEnded() {
  if (std::exchange(isMissed_, false)) pad_.later([] { CAlertDlg::Show(Text::PriceCameMeanwhile); });
}

// What it waits for is given up by the pad, too.
void PriceKeys::codeTyped() {
  dropUnsent();
  giveUp([](const Pressed& pressed) { return pressed.order.awaitsSymbol; });
  for (auto& [tag, pressed] : pressed_) pressed.standsInPad = false;
}

// Nothing of the pad is needed any more for an order whose instrument is known. The next one may be for the other side.
void PriceKeys::nextBegun() {
  const auto isKept = [](const auto& asked) { return asked.second.key.IsSend && !asked.second.order.awaitsSymbol; };
  const bool isUnderWay = lastSend_ && (isLeaving_ || !pressed_.empty());
  if (isUnderWay && std::ranges::all_of(pressed_, isKept)) pad_.clearAfter(lastSend_->at);
  for (auto& [tag, pressed] : pressed_) pressed.standsInPad = false;
}

void PriceKeys::linkLost() {
  losePrices();
  dropUnsent();
  giveUp([](const Pressed&) { return true; });
}

void PriceKeys::giveUp(bool (*isMeant)(const Pressed&)) {
  const QStringList orders = dropOrders(isMeant);
  if (orders.isEmpty()) return;
  pad_.later([this, orders, at = lastSend_->at] { pad_.sender().tellGivenUp(orders, Text::PriceAwaited, at); });
}

void PriceKeys::tellUnsent(int why) {
  pad_.sides().showCaptions();
  pad_.later([why] { CAlertDlg::Show(why); });
}

int PriceKeys::whyNothingIsSold() {
  return CMainStorage::instance()->AllLoaded ? Text::NothingToSell : Text::DataAwaited;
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

// The quantity becomes all that the account can sell, unless it is locked. False when that is nothing.
bool PriceKeys::takeHolding(OrderDraft& order) {
  if (!pad_.fields().at(PadField::Quantity).isEditable()) return true;
  const double sellable = order.quantity = std::trunc(sellableQuantity(pad_.account(), pad_.symbol()));
  pad_.fields().proposeQuantity(sellable, SellSide);
  if (sellable == 0 && rules_.clearsPriceToo) pad_.fields().setNumber(PadField::Price, 0);
  return sellable > 0;
}
