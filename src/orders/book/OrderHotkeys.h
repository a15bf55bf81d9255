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

  WatchedRequests changes_;  // the main window receives the answers
  // When each of these keys acted last. A second press within 600 ms must not reach the next order.
  using Time = std::optional<std::chrono::milliseconds>;
  static bool isSecondPress(Time& actedAt);
  Time cancelsLastAt_, cancelsFirstAt_, releasesLastAt_;
};
