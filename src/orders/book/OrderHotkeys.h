// Hotkeys that act on the user's own orders of the zone on screen, wherever the keyboard is: change, cancel or release
// the last, cancel the first, cancel many at once.
#pragma once

#include <chrono>

#include "orders/change/Dialogs.h"
#include "shell/app/Feature.h"
#include "shell/requests/WatchedRequests.h"

class CHalvexClientApp;

class OrderHotkeys : public Feature {
 public:
  explicit OrderHotkeys(CHalvexClientApp& app);

 private:
  enum Which { All, Buying, Selling };

  // A key for the last or the first order that allows something. As soon as that is done, another one is the last: so a
  // press that comes before the user can have seen it was still meant for the same, or for one that was placed since.
  class OneOrderKey {
   public:
    explicit OneOrderKey(CApiProcessor& hearer);
    bool mayMean(const COrders& order) const;
    void send(const QString& request);

   private:
    WatchedRequests changes_;
    std::chrono::milliseconds answeredAt_{};
    qint64 newest_ = 0;  // number of an order, at the last press
  };

  void modifyLast(OrderChange::What what);
  void releaseLast();
  void cancelMany(Which which);
  void cancel(OneOrderKey& key, COrders* order);
  void cancelSelected();
  void cancelShown(const COrders& shown);
  bool isExpected(const COrders& order);
  static bool mayMean(const OneOrderKey& key, const COrders& order);

  // The main window hears what the server says to them.
  WatchedRequests changes_;
  OneOrderKey cancelLast_, cancelFirst_, releaseLast_;
  const COrders* told_ = nullptr;  // that it was not placed here
};
