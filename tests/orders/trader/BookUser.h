// Somebody at the order books of one zone, where orders come, trade and go by themselves: see ListTrader.h.
#pragma once

#include "orders/book/OrderBookView.h"
#include "orders/trader/ListTrader.h"

class BookUser : public ListTrader {
 protected:
  explicit BookUser(int seed);

  void begin() override;
  void somethingHappens() override;
  QString numberOf(int row) const override;
  void look(OrderBookView& book);
  QString anyShare();  // that is traded here
  static Price moved(const Order& order, Price price, int steps);

  Zone zone_;
  std::vector<OrderBookView*> books_;
  OrderBookView* book_ = nullptr;  // at which they are
  CGridOrderBook* orders_ = nullptr;

 private:
  Order order();
};
