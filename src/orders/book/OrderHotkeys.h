// Hotkeys that act on the user's own orders of the zone on screen, without an order book: change, cancel or release the
// newest, cancel the oldest, cancel many at once.
#pragma once

#include <memory>

#include "shell/app/Feature.h"
#include "shell/money/MoneyRequests.h"
#include "shell/windows/OrderBookActions.h"

class CHalvexClientApp;
class COrders;

class OrderHotkeys : public Feature {
 public:
  OrderHotkeys(CHalvexClientApp& app, std::unique_ptr<OrderBookActions> books);

 private:
  enum Which { All, Buying, Selling };

  void modifyNewest(OrderBookActions::Change change);
  void cancelNewest();
  void cancelOldest();
  void releaseNewest();
  void cancelMany(Which which);
  void cancel(COrders* order);

  MoneyRequests changes_;  // the main window hears what the server says to them
  const std::unique_ptr<OrderBookActions> books_;
};
