// Hotkeys that act on the user's own orders of the zone on screen, without an order book: change, cancel or release the
// newest, cancel the oldest, cancel many at once.
#pragma once

#include <memory>

#include "shell/windows/OrderBookActions.h"

class CApiProcessor;
class COrders;
class QString;

class OrderHotkeys {
 public:
  // `sender` hears what the server says to it.
  explicit OrderHotkeys(CApiProcessor& sender) : sender_(sender) {}

  void setOrderBooks(std::unique_ptr<OrderBookActions> books) { books_ = std::move(books); }

  void modifyNewest(OrderBookActions::Change change);
  void cancelNewest();
  void cancelOldest();
  void releaseNewest();
  // What is selected in the order book, whose key this is.
  void cancelSelected(const QString& key);

  enum Which { All, Buying, Selling };
  void cancelMany(Which which);

  void onAnswer() { --unanswered_; }
  // Nothing is sent again by itself: the user is told, and decides when he has seen his orders.
  void onLinkLost();

 private:
  void cancel(COrders* order);
  void send(const QString& request);

  CApiProcessor& sender_;
  std::unique_ptr<OrderBookActions> books_;
  int unanswered_ = 0;
};
