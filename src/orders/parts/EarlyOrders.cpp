#include "orders/parts/EarlyOrders.h"

#include <ranges>

#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/SideChoice.h"
#include "orders/parts/HandedOrders.h"
#include "orders/parts/SymbolEntry.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/requests/RequestWatch.h"

using namespace std::chrono_literals;

bool EarlyOrders::keep(const OrderDraft& order) {
  const auto isSame = [&](const Early& early) {
    return early.order.side == order.side && early.order.symbolText == order.symbolText &&
           platform::isUntouchedSince(pad_, early.at);
  };
  if (std::ranges::any_of(orders_, isSame)) {  // an impatient second press
    pad_.sender().sent().pressDropped(order.side);
    return true;
  }

  const bool isPlain = pad_.description().rules->form == OrderCreator::Form::Plain &&
                       order.condition == TriggerCondition::None && order.sendTime == SendTime::Now;
  const auto* handed = pad_.find<HandedOrders>();
  const bool awaitsMore = order.awaitsPrice || order.awaitsQuantity || (handed && handed->isWaiting());
  if (!order.awaitsSymbol || awaitsMore || !isPlain || !pad_.find<SymbolEntry>()) return false;
  if (!isSettled(PadField::Price) || !isSettled(PadField::Quantity)) return false;
  add(order, false);
  return true;
}

// Typed after the code, or locked: no answer will replace it.
bool EarlyOrders::isSettled(PadField number) const {
  const bool isTyped = pad_.fields().number(number).isTyped() && !pad_.ticket().takesProposal(number);
  return !pad_.fields().at(number).isEditable() || isTyped;
}

void EarlyOrders::add(const OrderDraft& order, bool isSecond) {
  orders_.push_back({order, isSecond, theApp().mainFrame().requestWatch().expectOrder(pad_.zone())});
  pad_.sides().showCaptions();
  watch();
}

bool EarlyOrders::hasAny(std::optional<OrderSide> side) const {
  return std::ranges::any_of(orders_, [side](const Early& early) { return !side || early.order.side == *side; });
}

std::optional<std::chrono::milliseconds> EarlyOrders::inForm() const {
  if (orders_.empty() || !orders_.back().standsInPad) return {};
  return orders_.back().at;
}

void EarlyOrders::codeTyped() {
  for (Early& early : orders_) early.standsInPad = false;
}

void EarlyOrders::nextBegun() {
  const auto placedAt = inForm();
  codeTyped();
  if (placedAt) pad_.clearAfter(*placedAt);
}

// The other parts have yet to hear of it.
void EarlyOrders::onReply(const CApiReplyData& reply) {
  if (orders_.empty() || reply.API != u"SYMBOL_LISTSINGLE") return;
  pad_.later([this, answered = InstrumentKey::askedBy(reply)] {
    for (Early& early : orders_) {
      if (InstrumentKey{early.order.symbolText, early.order.exchangeText} != answered) continue;
      const CSymbol* symbol = answered.loaded();
      early.order.symbol = symbol && pad_.find<SymbolEntry>()->accepts(*symbol) ? symbol : nullptr;
      early.order.awaitsSymbol = false;
    }
    goOn();
  });
}

// While the user is asked about another order, these wait.
void EarlyOrders::submissionEnded() {
  if (!orders_.empty()) pad_.later([this] { goOn(); });
}

void EarlyOrders::goOn() {
  while (!pad_.sender().isBusy()) {
    const auto ready = std::ranges::find(orders_, false, [](const Early& early) { return early.order.awaitsSymbol; });
    if (ready == orders_.end()) break;
    const Early early = std::move(*ready);
    orders_.erase(ready);
    const platform::Turn since(early.at);  // the order is as new as the user's word
    early.isSecond ? pad_.sender().placeAgain(early.order) : void(pad_.sender().place(early.order));
  }
  pad_.sides().showCaptions();
}

void EarlyOrders::watch() {
  if (orders_.empty()) return patience_.stop();
  const auto due = orders_.front().at + AwaitedAnswer::kPatience;
  patience_.startOnce(std::max(due - platform::steadyNow(), 1ms),
                      [this, due] { pad_.later([this, due] { giveUpUntil(due - AwaitedAnswer::kPatience); }); });
}

// Whoever empties the pad before the order has left may have thought better of it. Once they have begun the next one,
// that is what they clear.
void EarlyOrders::clearedByUser() { giveUp(&Early::standsInPad); }

void EarlyOrders::linkLost() {
  pad_.later([this, lostAt = platform::steadyNow()] { giveUpUntil(lostAt); });
}

bool EarlyOrders::keepsPadOpen() {
  giveUpUntil(platform::steadyNow());
  return false;
}

void EarlyOrders::giveUpUntil(std::chrono::milliseconds newest) {
  giveUp([newest](const Early& early) { return early.at <= newest; });
}

void EarlyOrders::giveUp(const std::function<bool(const Early&)>& isMeant) {
  if (orders_.empty()) return;
  const auto latest = orders_.back().at;
  QStringList lines;
  std::erase_if(orders_, [&](const Early& early) {
    if (!isMeant(early)) return false;
    lines << orderInWords(early.order.side == BuySide, early.order.symbolText, early.order.quantity);
    return true;
  });
  watch();
  if (lines.isEmpty()) return;
  pad_.sides().showCaptions();
  pad_.sender().tellGivenUp(lines, Text::SymbolAwaited, latest);
}
