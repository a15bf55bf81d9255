// The orders of one sender that have no answer yet: what its buttons show, and what is not sent a second time.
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
  bool standsInPad = true;  // until the user begins the next one
  std::chrono::milliseconds askedAt = platform::questionTime();
};

// The latest of them that asks for the same; null when there is none.
const SentOrder* latestLike(const OrderRequestRecord& order, const std::vector<SentOrder>& orders);

class SentOrders {
 public:
  // The requests by which they are sent.
  explicit SentOrders(const WatchedRequests& requests) : requests_(requests) {}

  void add(SentOrder order) { orders_.push_back(std::move(order)); }
  // The one that the reply answers, which is then no longer kept.
  std::optional<SentOrder> take(const CApiReplyData& reply);
  // Before the next one is sent: the user knows of those that are overdue, or lost with the link.
  void forgetGivenUp();

  const std::vector<SentOrder>& all() const { return orders_; }
  const SentOrder* find(const OrderRequestRecord& order) const;
  bool hasAny(std::optional<OrderSide> side = {}) const;  // of that side, or at all
  bool hasInPad(std::optional<OrderSide> side) const;     // one that still stands in its pad
  bool leavePad();                                        // the user begins the next one. True: one stood there

 private:
  const WatchedRequests& requests_;
  std::vector<SentOrder> orders_;
};
