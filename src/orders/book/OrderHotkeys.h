// Hotkeys that act on the user's own orders of the zone on screen, wherever the keyboard is: change, cancel or release
// the last, cancel the first, cancel many at once.
#pragma once

#include <chrono>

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
  enum Key { None, ModifyLast, CancelLast, CancelFirst, ReleaseLast };

  void modifyLast(OrderChange::What what);
  void cancelLast();
  void cancelFirst();
  void releaseLast();
  void cancelMany(Which which);
  void cancelSelected();
  void cancelShown(const COrders& shown);
  void cancel(COrders& order);

  // Returns the order for the key, or null. If the user may mean another one, a message names the order first, and the
  // same key is for that order alone until the user sends a new one. `opensDialog`: the key's action does.
  COrders* orderFor(Key key, const MeantOrder& meant, bool opensDialog);
  COrders* lastOrderFor(Key key, bool COrders::*may, bool opensDialog);

  WatchedRequests changes_;  // the main window receives the answers
  MeantOrder named_;         // by the last such message
  // The last key that has acted or named an order, and when. A second press within 600 ms does nothing.
  Key lastKey_ = None;
  std::chrono::milliseconds actedAt_{};
};
