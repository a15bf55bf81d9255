#include "orders/pad/SentOrders.h"

#include <ranges>

#include "net/CApiReplyData.h"
#include "shell/requests/WatchedRequests.h"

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

const SentOrder* SentOrders::find(const OrderRequestRecord& order) const {
  const auto latestFirst = orders_ | std::views::reverse;
  const auto found = std::ranges::find(latestFirst, order, &SentOrder::order);
  return requests_.isWaiting() && found != latestFirst.end() ? &*found : nullptr;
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
