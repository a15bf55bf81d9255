#include "orders/pad/SentOrders.h"

#include <ranges>

#include "net/CApiReplyData.h"
#include "platform/Clock.h"
#include "platform/windows/FieldChanges.h"
#include "shell/requests/WatchedRequests.h"

using namespace std::chrono_literals;

namespace {

constexpr auto kTimeToReact = 250ms;  // from what is seen to the finger

// Until an impatient finger presses again, at the latest: it may be a slow one.
std::chrono::milliseconds rhythmAfter(std::chrono::milliseconds sinceLastPress) {
  const bool isImpatient = sinceLastPress <= 2s;
  return std::max<std::chrono::milliseconds>(1s, isImpatient ? sinceLastPress * 5 / 4 : 0ms);
}

}  // namespace

std::optional<SentOrder> SentOrders::take(const CApiReplyData& reply) {
  const auto isAnswered = [&](const SentOrder& one) { return reply.requestText && one.request == *reply.requestText; };
  const auto found = std::ranges::find_if(orders_, isAnswered);
  if (found == orders_.end()) return {};
  std::optional<SentOrder> answered(std::move(*found));
  orders_.erase(found);
  return answered;
}

void SentOrders::forgetGivenUp() {
  if (!requests_.isWaiting()) orders_.clear();
}

const SentOrder* SentOrders::latest(const OrderRequestRecord& order) const {
  const auto latestFirst = orders_ | std::views::reverse;
  const auto found = std::ranges::find(latestFirst, order, &SentOrder::order);
  return found != latestFirst.end() ? &*found : nullptr;
}

const SentOrder* SentOrders::find(const OrderRequestRecord& order) const {
  return requests_.isWaiting() ? latest(order) : nullptr;
}

const SentOrder* SentOrders::findInDoubt(const OrderRequestRecord& order) const {
  return requests_.isWaiting() || requests_.doubt().isEmpty() ? nullptr : latest(order);
}

bool SentOrders::isStillMeant(OrderSide side, const QWidget& form) {
  const auto now = platform::steadyNow();
  const auto meant = meant_.find(side);
  if (meant == meant_.end() || now > meant->second.until) return false;
  if (!platform::isUntouchedSince(form, meant->second.since)) return false;
  meant->second.until = now + platform::kTimeToSee;  // that it was dropped
  return true;
}

void SentOrders::pressDropped(OrderSide side) {
  const auto now = platform::steadyNow();
  const auto lastPress = std::max(meant_[side].since, orders_.empty() ? 0ms : orders_.back().askedAt);
  meant_[side] = {now - 1ms, now + rhythmAfter(now - lastPress)};  // what is typed at once after it counts as a change
}

void SentOrders::accepted(const SentOrder& order) {
  const auto now = platform::steadyNow();
  if (now - order.askedAt <= platform::kTimeToSee) return;
  Meant& meant = meant_[order.order.side == SellSide ? SellSide : BuySide];
  if (meant.until < now + kTimeToReact) meant = {order.askedAt, now + kTimeToReact};
}

std::optional<std::chrono::milliseconds> SentOrders::inForm() const {
  const auto latestFirst = orders_ | std::views::reverse;
  const auto found = std::ranges::find_if(latestFirst, &SentOrder::stoodInForm);
  return requests_.isWaiting() && found != latestFirst.end() ? std::optional(found->askedAt) : std::nullopt;
}

std::optional<std::chrono::milliseconds> SentOrders::leaveForm() {
  std::optional<std::chrono::milliseconds> latest;
  if (!requests_.isWaiting()) return latest;
  for (SentOrder& order : orders_)
    if (std::exchange(order.stoodInForm, false)) latest = order.askedAt;
  return latest;
}

bool SentOrders::hasAny(std::optional<OrderSide> side) const {
  const auto isMeant = [side](const SentOrder& sent) {
    return !side || (sent.order.side == SellSide) == (side == SellSide);
  };
  return requests_.isWaiting() && std::ranges::any_of(orders_, isMeant);
}
