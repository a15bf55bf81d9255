// Takes orders through their life, and reports every step to clients.
//
// What a client asks for happens a moment later, as at a real exchange: the order is first new, then queued; a change
// is first pending, then done.
#pragma once

#include <QHash>
#include <QJsonArray>

#include <deque>
#include <functional>
#include <optional>

#include "practice/orders/Order.h"
#include "practice/orders/OrderRules.h"

class PracticeMarket;

class OrderDesk {
 public:
  explicit OrderDesk(PracticeMarket& market);

  // How long each step takes.
  int stepMs = 150;
  // The exchange of Hong Kong takes no more lots in one order.
  int mostLots = 3000;

  std::deque<Order>& all() { return orders_; }
  // Null when there is no such order.
  Order* find(const QString& number) { return byNumber_.value(number); }
  // All parts of the order that this one was split from, itself included; otherwise only itself.
  std::vector<Order*> partsOf(Order& order);

  // These do not check the request: see OrderRules.h.
  Order& place(Order order);
  // Splits an order that is too big into several. Returns the first.
  Order& placeInParts(Order order);
  void change(Order& order, const WantedChange& wanted);
  void cancel(Order& order);
  void release(Order& order);
  void hide(Order& order, bool isHidden);

  // For orders that the market places by itself: a refused one stands in the book as rejected, since no answer can say
  // so.
  void placeOrReject(Order order);

  void addCondition(Order& order, PriceCondition condition);
  void endCondition(Order& order, PriceCondition& condition, PriceCondition::State state);
  void changeAuto(Order& order);

  // Called by hand, through the control channel, or by the market.
  void reject(Order& order, const char* code, const QString& reason);
  void fill(Order& order, double quantity, Price price);

  // Clients ignore a push of an order unless its version is higher than the last.
  qint64 takeVersion() { return nextVersion_++; }

  // Called after each trade of an instrument.
  void onTrade(Instrument& instrument);
  void onSecond();
  // Ends the day orders of a zone. Good-till orders stay.
  void endDay(const QString& zone);

  QJsonArray save() const;
  void load(const QJsonArray& saved);

 private:
  Order& keep(Order order);
  OrderStatus nextStatus(const Order& order) const;
  bool isItsSession(const Order& order) const;
  void enterNextState(Order& order);
  // Starts the steps that follow by themselves in the order's state.
  void moveOn(Order& order);
  void decideCredit(Order& order);
  void queue(Order& order);
  void tradeAtOnce(Order& order);
  void tradeOddLot(Order& order);
  void endRest(Order& order);
  void checkTrigger(Order& order);
  void checkOtherLeg(Order& order);
  void checkCondition(Order& order);
  void followUp(Order& order, double quantity, Price price);
  void finishChange(Order& order, const WantedChange& wanted);
  void finishCancel(Order& order);

  // Runs `step` after `stepMs`, unless the order's state has changed by then.
  void later(Order& order, std::function<void(Order&)> step);
  void tell(Order& order, const char* push);
  void note(const Order& order, const char* action, Price price, double quantity, const QString& comment = {});
  void tellBalances(const Order& order);
  void holdMoneyAndShares(Account& account);

  PracticeMarket& market_;
  std::deque<Order> orders_;  // addresses stay
  QHash<QString, Order*> byNumber_;
  int nextNumber_ = 88001;
  qint64 nextVersion_ = 1;
  bool isTrading_ = false;  // true while a trade is reported that an order of this desk has made
};
