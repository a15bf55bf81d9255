// Orders without an answer, because the link broke or the answer is overdue: they may be in the market. Before any pad
// sends the same order again, it asks the user.
#pragma once

#include <algorithm>
#include <vector>

#include "orders/pad/PlacedOrders.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/Feature.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"

class OrdersInDoubt : public Feature {
 public:
  void add(const PlacedOrders& orders) { std::ranges::copy(orders.sent(), std::back_inserter(orders_)); }
  // Drops an order that has been answered after all, or that the user has chosen to place once more.
  void settle(const QString& request) {
    std::erase_if(orders_, [&request](const PlacedOrder& order) { return order.request == request; });
  }
  // The order in doubt that asks for the same, or null. An order that the order book shows is no longer in doubt.
  const PlacedOrder* find(const OrderRequestRecord& order) {
    OwnOrders& own = theApp().mainFrame().requestWatch().ownOrders();
    std::erase_if(orders_,
                  [&own](const PlacedOrder& sent) { return own.fateOf(sent.request) != OwnOrders::Fate::Unknown; });
    return latestLike(order, orders_);
  }

  void onSessionEnd() override { orders_.clear(); }

 private:
  std::vector<PlacedOrder> orders_;
};
