#include "orders/pad/PlacedOrders.h"

#include "net/CApiReplyData.h"
#include "shell/requests/WatchedRequests.h"

const PlacedOrder* latestLike(const OrderRequestRecord& order, const std::vector<PlacedOrder>& orders) {
  const auto latestFirst = orders | std::views::reverse;
  const auto isSame = [&order](const PlacedOrder& one) { return one.isSent() && one.record.asksForTheSameAs(order); };
  const auto found = std::ranges::find_if(latestFirst, isSame);
  return found != latestFirst.end() ? &*found : nullptr;
}

PlacedOrder PlacedOrders::take(const PlacedOrder& order) {
  const auto at = orders_.begin() + (&order - orders_.data());
  PlacedOrder taken = std::move(*at);
  orders_.erase(at);
  return taken;
}

std::optional<PlacedOrder> PlacedOrders::takeAnswered(const CApiReplyData& reply) {
  for (const PlacedOrder& one : sent())
    if (reply.requestText && one.request == *reply.requestText) return take(one);
  return {};
}

std::vector<PlacedOrder> PlacedOrders::takeWaiting(const std::function<bool(const PlacedOrder&)>& isMeant) {
  std::vector<PlacedOrder> taken;
  std::ranges::copy_if(waiting(), std::back_inserter(taken), isMeant);
  std::erase_if(orders_, [&](const PlacedOrder& one) { return !one.isSent() && isMeant(one); });
  return taken;
}

void PlacedOrders::forgetGivenUp() {
  if (!requests_.isWaiting()) std::erase_if(orders_, &PlacedOrder::isSent);
}

const PlacedOrder* PlacedOrders::findSent(const OrderRequestRecord& order) const {
  return requests_.isWaiting() ? latestLike(order, orders_) : nullptr;
}

bool PlacedOrders::isSending(std::optional<OrderSide> side, bool confirms) const {
  return std::ranges::any_of(
      orders_, [&](const PlacedOrder& one) { return isOnItsWay(one, side) && (one.isSent() || !confirms); });
}

bool PlacedOrders::hasInPad(std::optional<OrderSide> side) const {
  return std::ranges::any_of(orders_, [&](const PlacedOrder& one) { return one.standsInPad && isOnItsWay(one, side); });
}

void PlacedOrders::leavePad() {
  for (PlacedOrder& one : orders_) one.standsInPad = false;
}

// False for another side than this one, and for a sent order whose answer is no longer expected.
bool PlacedOrders::isOnItsWay(const PlacedOrder& order, std::optional<OrderSide> side) const {
  return (!side || order.draft.side == *side) && (!order.isSent() || requests_.isWaiting());
}
