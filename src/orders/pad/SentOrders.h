// The orders of one pad or quote window that have no answer yet. Its buttons show them, and none is sent twice unasked.
#pragma once

#include <optional>
#include <vector>

#include "model/requests/OrderRequestRecord.h"
#include "platform/UsersTurn.h"

class WatchedRequests;
struct CApiReplyData;

struct SentOrder {
  QString request;
  OrderRequestRecord order;
  bool standsInPad = true;  // until the next order begins
  std::chrono::milliseconds askedAt = platform::questionTime();
};

// The latest of `orders` that asks for the same as this one; null when there is none.
const SentOrder* latestLike(const OrderRequestRecord& order, const std::vector<SentOrder>& orders);

class SentOrders {
 public:
  // `requests` sends the orders, and knows whether answers are still to come.
  explicit SentOrders(const WatchedRequests& requests) : requests_(requests) {}

  void add(SentOrder order) { orders_.push_back(std::move(order)); }
  // Removes and returns the order that the reply answers.
  std::optional<SentOrder> take(const CApiReplyData& reply);
  // Drops the orders whose answer is overdue, or lost with the link. The user has been told of them.
  void forgetGivenUp();

  const std::vector<SentOrder>& all() const { return orders_; }
  const SentOrder* find(const OrderRequestRecord& order) const;
  bool hasAny(std::optional<OrderSide> side = {}) const;  // of that side, or any
  bool hasInPad(std::optional<OrderSide> side) const;     // one that its pad still shows
  bool leavePad();                                        // the next order begins. True: the pad showed one of these

 private:
  const WatchedRequests& requests_;
  std::vector<SentOrder> orders_;
};
