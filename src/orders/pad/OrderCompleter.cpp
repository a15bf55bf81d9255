#include "orders/pad/OrderCompleter.h"

#include "controls/edit/SteppedNumber.h"
#include "model/LotMath.h"
#include "model/records/CSymbol.h"
#include "orders/pad/COrderTicketView.h"
#include "orders/pad/InstrumentPicker.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/UnsentOrders.h"
#include "orders/parts/LargestQuantity.h"
#include "orders/parts/PriceKeys.h"
#include "orders/parts/PriceSources.h"

using namespace std::chrono_literals;

namespace {

bool awaitsProposal(const Awaited& awaits) {
  const bool isOfKey = awaits.priceKey && awaits.priceKey->setsPrice;
  return awaits.price && !isOfKey;
}

// True for an option that was placed before its lists had come, once the pad shows the next order: the answers only
// fill the lists of the pad.
bool hasLostContract(const PlacedOrder& order) {
  const auto& symbol = order.draft.awaits.symbol;
  return !order.standsInPad && symbol && symbol->code.isEmpty();
}

// Takes the steps one by one: how far each goes depends on where it begins.
void takeSteps(int& steps, const std::function<void(bool up)>& step) {
  for (; steps != 0; steps += steps > 0 ? -1 : 1) step(steps > 0);
}

}  // namespace

void OrderCompleter::completeAll() {
  for (PlacedOrder& one : pad_.sender().orders().waiting())
    one.fault = hasLostContract(one) ? Text::SymbolAwaited : complete(one.draft);
  // The user is told at once: the next key is for another order.
  const auto failed = pad_.sender().orders().takeWaiting([](const PlacedOrder& one) { return one.fault != 0; });
  if (!failed.empty()) pad_.later([this, failed] { tellUnsent(pad_, failed); });
  watch();
}

// The answers

void OrderCompleter::onReply(const CApiReplyData& reply) {
  for (PlacedOrder& one : pad_.sender().orders().waiting()) hear(one.draft, reply);
  completeAll();
  pad_.sender().sendWholeLater();  // once the other parts have handled the reply
}

bool OrderCompleter::takeAnswer(const CApiReplyData& reply) {
  if (reply.callerTag >= 0) return false;
  for (PlacedOrder& one : pad_.sender().orders().waiting()) {
    OrderDraft& order = one.draft;
    if (order.awaits.shareTag != reply.callerTag) continue;
    order.quantity = reply.element.is("ANSWER") ? pad_.find<LargestQuantity>()->mostToBuy(order, reply) : 0;
    order.awaits.share = order.awaits.shareTag = 0;
  }
  completeAll();
  pad_.sender().sendWholeLater();
  return true;
}

void OrderCompleter::hear(OrderDraft& order, const CApiReplyData& reply) const {
  Awaited& awaits = order.awaits;
  const auto tellsOf = [&reply](const InstrumentKey& instrument) {
    return reply.API == u"SYMBOL_LISTSINGLE" && InstrumentKey::askedBy(reply) == instrument;
  };
  if (awaits.symbol) {
    const CSymbol* symbol = awaits.symbol->loaded();
    const bool isOption = !order.strike.isEmpty();  // an unknown option is looked up by its terms next
    if (symbol || (tellsOf(*awaits.symbol) && !isOption)) awaits.symbol.reset();
    order.symbol = symbol && pad_.picker().accepts(*symbol) ? symbol : nullptr;
  }
  if (const InstrumentKey trigger{order.triggerSymbolText, order.exchangeText}; tellsOf(trigger)) {
    order.triggerSymbol = trigger.loaded();
    awaits.triggerSymbol = false;
  }
  if (awaits.priceKey && isForPriceKey(reply) && reply.callerTag == awaits.priceKey->tag)
    awaits.priceKey->answer = MarketPrices::of(reply.element);
  if (awaitsProposal(awaits)) takeProposal(order, reply);
}

// Takes the price that the server proposes for a new code. The user has not seen it yet.
void OrderCompleter::takeProposal(OrderDraft& order, const CApiReplyData& reply) const {
  const auto price = pad_.find<PriceSource>()->priceIn(reply, {order.symbolText, order.exchangeText});
  if (!price) return;
  order.price = *price;
  order.awaits.price = false;
  order.showFor(kFilledInUnseen);
}

// Fills in all that is known by now. Returns the text that says why the order can't be sent, or 0.
int OrderCompleter::complete(OrderDraft& order) {
  Awaited& awaits = order.awaits;
  if (awaits.symbol || awaits.triggerSymbol) return 0;
  if (!order.symbol) return awaits = {}, 0;  // the checks will refuse it
  if (std::exchange(awaits.lot, false) && !awaits.isForAll()) {
    order.quantity = order.symbol->LotSize;
    order.showFor(kFilledInUnseen);
  }
  if (awaits.priceKey && awaits.priceKey->isAnswered())
    if (const int fault = pad_.find<PriceKeys>()->complete(order)) return fault;
  if (awaits.price) return 0;
  takeSteps(awaits.priceSteps, [&](bool up) { order.price = steppedPrice(order.symbol, order.price, up); });
  if (awaits.share > 0 && !takeMost(order)) return 0;
  takeSteps(awaits.lotSteps,
            [&](bool up) { order.quantity = (up ? lotUp : lotDown)(order.quantity, order.symbol->LotSize); });
  return 0;
}

// Fills in the largest quantity. False while the server has not said how much can be bought.
bool OrderCompleter::takeMost(OrderDraft& order) {
  auto& most = *pad_.find<LargestQuantity>();
  if (order.awaits.shareTag) return false;
  if (order.side == BuySide && most.askMostToBuy(order, lastTag_ - 1)) {
    order.awaits.shareTag = --lastTag_;
    return false;
  }
  order.quantity = order.side == SellSide ? most.mostToSell(order) : 0;
  order.awaits.share = 0;
  return true;
}

// Orders whose data don't come

void OrderCompleter::watch() {
  auto waiting = pad_.sender().orders().waiting();
  const auto oldest = std::ranges::find_if(waiting, [](const PlacedOrder& one) { return !one.draft.isWhole(); });
  if (oldest == waiting.end()) return patience_.stop();
  const auto placedAt = oldest->placedAt;
  patience_.startOnce(std::max(placedAt + AwaitedAnswer::kPatience - platform::steadyNow(), 1ms),
                      [this, placedAt] { pad_.later([this, placedAt] { giveUpUntil(placedAt); }); });
}

void OrderCompleter::linkLost() {
  pad_.later([this, lostAt = platform::steadyNow()] { giveUpUntil(lostAt); });
}

bool OrderCompleter::keepsPadOpen() {
  tellUnsent(pad_, pad_.sender().orders().takeWaiting([](const PlacedOrder&) { return true; }));
  return false;
}

void OrderCompleter::giveUpUntil(std::chrono::milliseconds newest) {
  const auto isOverdue = [newest](const PlacedOrder& one) { return one.placedAt <= newest && !one.draft.isWhole(); };
  const auto overdue = pad_.sender().orders().takeWaiting(isOverdue);
  watch();
  tellUnsent(pad_, overdue);
}
