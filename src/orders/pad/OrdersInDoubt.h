// Orders of which nobody knows what became: the link broke before their answer, or it has not come for too long. The
// user is asked before the same one leaves once more, from whichever pad.
#pragma once

#include <algorithm>
#include <vector>

#include "orders/pad/SentOrders.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/app/Feature.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/RequestWatch.h"

class OrdersInDoubt : public Feature {
 public:
  void add(const std::vector<SentOrder>& orders) { orders_.insert(orders_.end(), orders.begin(), orders.end()); }
  // It has been answered after all, or the user means it once more.
  void settle(const QString& request) {
    std::erase_if(orders_, [&request](const SentOrder& order) { return order.request == request; });
  }
  // One that has come to the list of orders is in doubt no more, whatever has become of it there.
  const SentOrder* find(const OrderRequestRecord& order) {
    OwnOrders& own = theApp().mainFrame().requestWatch().ownOrders();
    std::erase_if(orders_,
                  [&own](const SentOrder& sent) { return own.fateOf(sent.request) != OwnOrders::Fate::Unknown; });
    return latestLike(order, orders_);
  }

  void onSessionEnd() override { orders_.clear(); }

 private:
  std::vector<SentOrder> orders_;
};
