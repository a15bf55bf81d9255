// The orders of one sender that have no answer yet: what its buttons show, and what is not sent a second time.
#pragma once

#include <map>
#include <optional>
#include <vector>

#include "model/requests/OrderRequestRecord.h"
#include "platform/UsersTurn.h"

class QWidget;
class WatchedRequests;
struct CApiReplyData;

struct SentOrder {
  QString request;
  OrderRequestRecord order;
  bool stoodInForm = true;  // else the user had begun the next one
  std::chrono::milliseconds askedAt = platform::questionTime();
};

class SentOrders {
 public:
  // The requests by which they are sent.
  explicit SentOrders(const WatchedRequests& requests) : requests_(requests) {}

  void add(SentOrder order) { orders_.push_back(std::move(order)); }
  // The one that the reply answers, which is then no longer kept.
  std::optional<SentOrder> take(const CApiReplyData& reply);
  // Before the next one is sent: the user knows of those that are overdue, or lost with the link.
  void forgetGivenUp();

  const SentOrder* find(const OrderRequestRecord& order) const;  // the latest; null when there is none
  // When nothing is awaited any more, but the last ones never got an answer.
  const SentOrder* findInDoubt(const OrderRequestRecord& order) const;
  bool hasAny(std::optional<OrderSide> side = {}) const;  // of that side, or at all
  // When the latest of those that still stand in the form was asked for.
  std::optional<std::chrono::milliseconds> inForm() const;
  // The user begins the next order. When the latest of those that still stood in the form was asked for, if any did.
  std::optional<std::chrono::milliseconds> leaveForm();

  // Nobody sees at once that an answer has come. So a press still means the order that has just been answered when it
  // goes on with others that were dropped, or comes too soon after a late answer; unless something in the form has been
  // changed since. The user has to be told, since they may want another one: whoever presses again after a moment does.
  // On a quick line the same order may be placed as fast as a hand can press.
  bool isStillMeant(OrderSide side, const QWidget& form);
  void pressDropped(OrderSide side);  // it meant an order that is still on its way
  void accepted(const SentOrder& order);
  void refused() { meant_.clear(); }  // whoever presses then tries again

 private:
  const SentOrder* latest(const OrderRequestRecord& order) const;

  struct Meant {
    std::chrono::milliseconds since{}, until{};
  };
  std::map<OrderSide, Meant> meant_;  // by the next press
  const WatchedRequests& requests_;
  std::vector<SentOrder> orders_;
};
