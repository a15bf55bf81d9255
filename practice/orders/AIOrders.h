// AI orders: each watches the best queues of one instrument, and places its order when its conditions are met.
#pragma once

#include <QJsonArray>

#include <deque>

#include "practice/reference/Fields.h"
#include "practice/reference/Instruments.h"

class PracticeMarket;

struct AIOrder {
  Fields fields;  // as the client reads them: AIRefNo, Status, BidPx …
  // One side of the market since the order was started.
  struct Side {
    double queuedAtStart = 0;
    double traded = 0;  // at the order's price for that side
  };
  Side bid;
  Side ask;

  QString text(const char* name) const { return fields[QLatin1StringView(name)].toString(); }
  double number(const char* name) const { return text(name).toDouble(); }
};

class AIOrders {
 public:
  explicit AIOrders(PracticeMarket& market) : market_(market) {}

  const std::deque<AIOrder>& all() const { return orders_; }
  // Null when there is no such order.
  AIOrder* find(const QString& refNo);

  const AIOrder& add(Fields wanted);
  void changePrices(AIOrder& order, const Fields& wanted);
  // "0" waiting, "1" running, "2" stopped, "3" completed, "4" cancelled; "5" while it buys what the client is to sell
  // again for a gain.
  void changeStatus(AIOrder& order, const QString& status, const QString& actionedBy);

  void onTrade(const Instrument& instrument);
  void onPurchaseEnded(int refNo);

  QJsonArray save() const;
  void load(const QJsonArray& saved);

 private:
  void start(AIOrder& order);
  void placeOrder(const AIOrder& order);
  void tell(const char* push, const AIOrder& order);

  PracticeMarket& market_;
  std::deque<AIOrder> orders_;
};
