// Which order is selected in an order book when the user has not just done so: the next key or button is for that one.
#pragma once

#include <QSet>

#include <chrono>
#include <optional>
#include <vector>

#include "controls/grid/orders/CGridOrderBook.h"
#include "orders/book/BookDescription.h"

class OrderChoice {
 public:
  OrderChoice(const QWidget& view, const BookDescription& book, CGridOrderBook& grid);

  // Where the order is that the user has placed last, until they turn to another one in this book. Elsewhere: on
  // another tab, or filtered out, and what is selected here is an older one.
  enum class NewOrder { None, Selected, Elsewhere };
  NewOrder newOrder() const { return newOrder_; }
  void expectNewOrder(int ref) { newOrderRef_ = ref; }
  void lookOutForNewOrder(const QSet<COrders*>& changed);

  void followList(int tab);
  void chooseLatest();
  bool awaitsLatest() const { return awaitsLatest_; }
  // What to tell of the selected one if it was chosen since the latest has just ended, is not in this list, or was
  // placed by the server, and the user may not know: a text. Asked once. Before figures are typed for it, for longer.
  std::optional<int> whyOtherThanLatest(bool takesFigures);
  bool hasLostChosen(int tab) const;  // it has ended by itself, and is not listed any more

  // With the mouse, on what they see there.
  void userPressed() {
    newOrder_ = NewOrder::None;
    insteadOfLatest_ = nullptr;
  }
  void selectionMoved(int tab);
  QString lastOn(int tab) const { return remembered_[size_t(tab)].value(0); }

 private:
  bool isUserHere() const;
  void chooseNewOrder();
  void chooseRemembered(int tab);

  const QWidget& view_;
  const BookDescription& book_;
  CGridOrderBook& grid_;
  std::vector<QStringList> remembered_;       // by tab: the order that was selected last, then those selected with it
  int newOrderRef_ = 0;                       // of the latest new order, until it has been selected
  const COrders* insteadOfLatest_ = nullptr;  // selected for them
  int whyInstead_ = 0;                        // a text
  std::chrono::milliseconds isNoticedAt_{}, isReadAt_{};  // that it is another one
  std::chrono::milliseconds toldElsewhereAt_{};           // that the latest is not in this list
  bool awaitsLatest_ = false;                             // the user has asked for it, and it is still on its way
  NewOrder newOrder_ = NewOrder::None;
};
