// Hotkeys that act on the user's own orders of the zone on screen, wherever the keyboard is: change, cancel or release
// the last, cancel the first, cancel many at once.
#pragma once

#include "orders/change/Dialogs.h"
#include "shell/app/Feature.h"
#include "shell/requests/WatchedRequests.h"

class CHalvexClientApp;

class OrderHotkeys : public Feature {
 public:
  explicit OrderHotkeys(CHalvexClientApp& app);

 private:
  enum Which { All, Buying, Selling };

  void modifyLast(OrderChange::What what);
  void releaseLast();
  void cancelMany(Which which);
  void cancel(COrders* order);

  WatchedRequests changes_;  // the main window hears what the server says to them
};
