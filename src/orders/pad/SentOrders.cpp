#include "orders/pad/SentOrders.h"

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

bool SentOrders::contains(const OrderRequestRecord& order) const {
  return requests_.isWaiting() && std::ranges::find(orders_, order, &SentOrder::order) != orders_.end();
}

SentOrder* SentOrders::latest() {
  return requests_.isWaiting() && !orders_.empty() ? &orders_.back() : nullptr;
}

bool SentOrders::hasAny(std::optional<OrderSide> side) const {
  const auto isMeant = [side](const SentOrder& sent) {
    return !side || (sent.order.side == SellSide) == (side == SellSide);
  };
  return requests_.isWaiting() && std::ranges::any_of(orders_, isMeant);
}
