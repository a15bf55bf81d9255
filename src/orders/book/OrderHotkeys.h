// Hotkeys that act on the user's own orders of the zone on screen, wherever the keyboard is: change, cancel or release
// the last, cancel the first, cancel many at once.
#pragma once

#include <chrono>
#include <optional>

#include "orders/book/LastOrder.h"
#include "orders/change/Dialogs.h"
#include "shell/app/Feature.h"
#include "shell/requests/WatchedRequests.h"

class CHalvexClientApp;

class OrderHotkeys : public Feature {
 public:
  explicit OrderHotkeys(CHalvexClientApp& app);

 private:
  enum Which { All, Buying, Selling };

  static void modifyLast(OrderChange::What what);
  void cancelLast();
  void cancelFirst();
  void releaseLast();
  void cancelMany(Which which);
  void cancelSelected();
  void cancelShown(const COrders& shown);
  bool cancel(const MeantOrder& meant);  // true when it was sent

  WatchedRequests changes_;  // the main window hears what the server says to them
  // When each key for one order was obeyed last. An impatient second press, before the user can have seen what the
  // first has done, is the same one.
  using Time = std::optional<std::chrono::milliseconds>;
  static bool isSecondPress(Time& obeyedAt);
  Time cancelsLastAt_, cancelsFirstAt_, releasesLastAt_;
};
