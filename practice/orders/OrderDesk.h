// Takes orders through their life, and tells clients of every step.
//
// What a client asks for happens a moment later, as at a real exchange: the order is first new, then queued; a change
// is first under way, then done.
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
  // Those that it was split into together with others, itself included; else only itself.
  std::vector<Order*> partsOf(Order& order);

  // These ask no questions: see OrderRules.h.
  Order& place(Order order);
  // As several orders where it is too big for one. Gives the first.
  Order& placeInParts(Order order);
  void change(Order& order, const WantedChange& wanted);
  void cancel(Order& order);
  void release(Order& order);
  void hide(Order& order, bool isHidden);

  // For orders that the market makes by itself: nobody waits for an answer, so what is refused is in the book,
  // rejected.
  void placeOrReject(Order order);

  void addCondition(Order& order, PriceCondition condition);
  void endCondition(Order& order, PriceCondition& condition, PriceCondition::State state);
  void changeAuto(Order& order);

  // By hand, or by the market.
  void reject(Order& order, const char* code, const QString& reason);
  void fill(Order& order, double quantity, Price price);

  // Clients take a push of an order as news when its version is higher than the last.
  qint64 takeVersion() { return nextVersion_++; }

  // After each trade of an instrument.
  void onTrade(Instrument& instrument);
  void onSecond();
  // Day orders end; good-till orders go on.
  void endDay(const QString& zone);

  QJsonArray save() const;
  void load(const QJsonArray& saved);

 private:
  Order& keep(Order order);
  OrderStatus nextStatus(const Order& order) const;
  bool isItsSession(const Order& order) const;
  void passGate(Order& order);
  // Begins what happens by itself to an order in this state.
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

  // A step later, unless the order has changed its state meanwhile.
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
  bool isTrading_ = false;  // an order of ours made the trade that is being told
};
