#include "orders/pad/SentOrders.h"

#include <ranges>

#include "net/CApiReplyData.h"
#include "shell/requests/WatchedRequests.h"

namespace {

bool isOf(const SentOrder& sent, std::optional<OrderSide> side) {
  return !side || (sent.order.side == SellSide) == (side == SellSide);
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

const SentOrder* latestLike(const OrderRequestRecord& order, const std::vector<SentOrder>& orders) {
  const auto latestFirst = orders | std::views::reverse;
  const auto isSame = [&order](const SentOrder& sent) { return sent.order.asksForTheSameAs(order); };
  const auto found = std::ranges::find_if(latestFirst, isSame);
  return found != latestFirst.end() ? &*found : nullptr;
}

const SentOrder* SentOrders::find(const OrderRequestRecord& order) const {
  return requests_.isWaiting() ? latestLike(order, orders_) : nullptr;
}

bool SentOrders::hasAny(std::optional<OrderSide> side) const {
  return requests_.isWaiting() &&
         std::ranges::any_of(orders_, [side](const SentOrder& sent) { return isOf(sent, side); });
}

bool SentOrders::hasInPad(std::optional<OrderSide> side) const {
  const auto stands = [side](const SentOrder& sent) { return sent.standsInPad && isOf(sent, side); };
  return requests_.isWaiting() && std::ranges::any_of(orders_, stands);
}

bool SentOrders::leavePad() {
  const bool wasInPad = hasInPad({});
  for (SentOrder& order : orders_) order.standsInPad = false;
  return wasInPad;
}
