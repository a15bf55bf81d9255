#include "orders/pad/OrdersOnTheirWay.h"

#include <ranges>

#include "orders/pad/COrderTicketView.h"
#include "orders/pad/OrderSender.h"
#include "orders/pad/SideChoice.h"
#include "orders/parts/SymbolEntry.h"
#include "platform/windows/FieldChanges.h"
#include "resources/Text.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestOutcome.h"
#include "shell/requests/RequestWatch.h"

using namespace std::chrono_literals;

bool OrdersOnTheirWay::keep(const OrderDraft& order) {
  const auto isSame = [&](const Waiting& one) {
    return one.order.side == order.side && one.order.symbolText == order.symbolText &&
           platform::isUntouchedSince(pad_, one.at);
  };
  if (std::ranges::any_of(orders_, isSame)) {  // an impatient second press
    pad_.sender().sent().pressDropped(order.side);
    return true;
  }

  const bool awaitsMore = order.awaitsPrice || order.awaitsQuantity || order.awaitsTriggerSymbol;
  if (!order.awaitsSymbol || awaitsMore || !pad_.find<SymbolEntry>()) return false;
  if (!isSettled(PadField::Price) || !isSettled(PadField::Quantity)) return false;
  add(order, false);
  return true;
}

// Entered with the code or after it, or locked: no answer will replace it.
bool OrdersOnTheirWay::isSettled(PadField number) const {
  return !pad_.fields().at(number).isEditable() || !pad_.ticket().takesProposal(number);
}

void OrdersOnTheirWay::add(const OrderDraft& order, bool isSecond) {
  orders_.push_back({order, isSecond, theApp().mainFrame().requestWatch().expectOrder(pad_.zone())});
  pad_.sides().showCaptions();
  watch();
}

bool OrdersOnTheirWay::hasAny(std::optional<OrderSide> side) const {
  return std::ranges::any_of(orders_, [side](const Waiting& one) { return !side || one.order.side == *side; });
}

std::optional<std::chrono::milliseconds> OrdersOnTheirWay::inForm() const {
  if (orders_.empty() || !orders_.back().standsInPad) return {};
  return orders_.back().at;
}

void OrdersOnTheirWay::codeTyped() {
  for (Waiting& one : orders_) one.standsInPad = false;
}

void OrdersOnTheirWay::nextBegun() {
  const auto placedAt = inForm();
  codeTyped();
  if (placedAt) pad_.clearAfter(*placedAt);
}

// The other parts have yet to hear of it.
void OrdersOnTheirWay::onReply(const CApiReplyData& reply) {
  if (orders_.empty() || reply.API != u"SYMBOL_LISTSINGLE") return;
  pad_.later([this, answered = InstrumentKey::askedBy(reply)] {
    for (Waiting& one : orders_) {
      if (InstrumentKey{one.order.symbolText, one.order.exchangeText} != answered) continue;
      const CSymbol* symbol = answered.loaded();
      one.order.symbol = symbol && pad_.find<SymbolEntry>()->accepts(*symbol) ? symbol : nullptr;
      one.order.awaitsSymbol = false;
    }
    goOn();
  });
}

// While the user is asked about another order, these wait.
void OrdersOnTheirWay::submissionEnded() {
  if (!orders_.empty()) pad_.later([this] { goOn(); });
}

void OrdersOnTheirWay::goOn() {
  while (!pad_.sender().isBusy()) {
    const auto ready = std::ranges::find(orders_, false, [](const Waiting& one) { return one.order.awaitsSymbol; });
    if (ready == orders_.end()) break;
    const Waiting one = std::move(*ready);
    orders_.erase(ready);
    const platform::Turn since(one.at);  // the order is as new as the user's word
    one.isSecond ? pad_.sender().placeAgain(one.order) : void(pad_.sender().place(one.order));
  }
  pad_.sides().showCaptions();
}

void OrdersOnTheirWay::watch() {
  if (orders_.empty()) return patience_.stop();
  const auto due = orders_.front().at + AwaitedAnswer::kPatience;
  patience_.startOnce(std::max(due - platform::steadyNow(), 1ms),
                      [this, due] { pad_.later([this, due] { giveUpUntil(due - AwaitedAnswer::kPatience); }); });
}

// Whoever empties the pad before the order has left may have thought better of it. Once they have begun the next one,
// that is what they clear.
void OrdersOnTheirWay::clearedByUser() { giveUp(&Waiting::standsInPad); }

void OrdersOnTheirWay::linkLost() {
  pad_.later([this, lostAt = platform::steadyNow()] { giveUpUntil(lostAt); });
}

bool OrdersOnTheirWay::keepsPadOpen() {
  giveUpUntil(platform::steadyNow());
  return false;
}

void OrdersOnTheirWay::giveUpUntil(std::chrono::milliseconds newest) {
  giveUp([newest](const Waiting& one) { return one.at <= newest; });
}

void OrdersOnTheirWay::giveUp(const std::function<bool(const Waiting&)>& isMeant) {
  if (orders_.empty()) return;
  const auto latest = orders_.back().at;
  QStringList lines;
  std::erase_if(orders_, [&](const Waiting& one) {
    if (!isMeant(one)) return false;
    lines << orderInWords(one.order.side == BuySide, one.order.symbolText, one.order.quantity);
    return true;
  });
  watch();
  if (lines.isEmpty()) return;
  pad_.sides().showCaptions();
  pad_.sender().tellGivenUp(lines, Text::SymbolAwaited, latest);
}
