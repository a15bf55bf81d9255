// The orders of one pad or quote window from the moment they are placed until they are answered. Each waits for data,
// or has been sent. The window's buttons show them, and none is sent twice unasked.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <ranges>
#include <utility>
#include <vector>

#include "model/requests/OrderRequestRecord.h"
#include "orders/ticket/OrderDraft.h"
#include "platform/UsersTurn.h"

class WatchedRequests;
struct CApiReplyData;

struct PlacedOrder {
  OrderDraft draft;
  bool standsInPad = true;  // until the next order begins
  std::chrono::milliseconds placedAt = platform::questionTime();

  // While it waits for data
  std::shared_ptr<const Zone> expected = {};  // see RequestWatch::expectOrder
  int fault = 0;                              // the text that says why it can't be sent; 0: it can

  // Once it has been sent
  QString request = {};
  OrderRequestRecord record = {};
  bool isSent() const { return !request.isEmpty(); }
};

// The latest of `orders` that has been sent and asks for the same as this one; null when there is none.
const PlacedOrder* latestLike(const OrderRequestRecord& order, const std::vector<PlacedOrder>& orders);

class PlacedOrders {
 public:
  // `requests` sends the orders, and knows whether answers are still to come.
  explicit PlacedOrders(const WatchedRequests& requests) : requests_(requests) {}

  void add(PlacedOrder order) { orders_.push_back(std::move(order)); }
  auto sent() const { return orders_ | std::views::filter(&PlacedOrder::isSent); }
  auto waiting() { return orders_ | std::views::filter(std::not_fn(&PlacedOrder::isSent)); }  // oldest first

  // Each of these removes the orders that it returns.
  PlacedOrder take(const PlacedOrder& order);  // one of this list
  std::optional<PlacedOrder> takeAnswered(const CApiReplyData& reply);
  std::vector<PlacedOrder> takeWaiting(const std::function<bool(const PlacedOrder&)>& isMeant);
  // Drops the sent orders whose answer is overdue, or lost with the link. The user has been told of them.
  void forgetGivenUp();

  const PlacedOrder* findSent(const OrderRequestRecord& order) const;
  // True while an order of that side, or of any, is on its way to the market. `confirms`: the user is asked about each
  // order, so one that waits for data is not yet on its way.
  bool isSending(std::optional<OrderSide> side, bool confirms = true) const;
  bool hasInPad(std::optional<OrderSide> side = {}) const;  // one that its pad still shows
  void leavePad();                                          // the next order begins

 private:
  bool isOnItsWay(const PlacedOrder& order, std::optional<OrderSide> side) const;

  const WatchedRequests& requests_;
  std::vector<PlacedOrder> orders_;
};
