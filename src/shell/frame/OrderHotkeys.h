// Hotkeys that act on the user's own orders of the zone on screen, without an order book: change, cancel or release the
// newest, cancel the oldest, cancel many at once.
#pragma once

#include <memory>

#include "shell/money/MoneyRequests.h"
#include "shell/windows/OrderBookActions.h"

class COrders;

class OrderHotkeys {
 public:
  // `sender` hears what the server says to it.
  explicit OrderHotkeys(CApiProcessor& sender) : changes_(sender, MoneySubject::OrderChange) {}

  void setOrderBooks(std::unique_ptr<OrderBookActions> books) { books_ = std::move(books); }

  void modifyNewest(OrderBookActions::Change change);
  void cancelNewest();
  void cancelOldest();
  void releaseNewest();
  // What is selected in the order book, whose key this is.
  void cancelSelected(const QString& key);

  enum Which { All, Buying, Selling };
  void cancelMany(Which which);

 private:
  void cancel(COrders* order);

  MoneyRequests changes_;
  std::unique_ptr<OrderBookActions> books_;
};
