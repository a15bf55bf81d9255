// Which order is selected in an order book when the user has not just done so: the one that they had selected on this
// tab, when it comes again, and the one that they have just sent, if they want that. Never another in its place.
//
// It also knows when the next key may be meant for another order than the selected one.
#pragma once

#include <QStringList>

#include "controls/grid/orders/CGridOrderBook.h"
#include "orders/book/BookDescription.h"
#include "orders/book/LastOrder.h"

struct OwnOrder;

class OrderChoice {
 public:
  OrderChoice(const QWidget& view, const BookDescription& book, CGridOrderBook& grid);

  void followList(int tab);
  void selectionMoved(int tab);
  void chooseLatest();  // for a key
  QString lastOn(int tab) const { return remembered_[size_t(tab)].value(0); }

  // The order that the user has sent last from here, until it has been shown, or they have turned to another one.
  const COrders* newOrder() const;  // null while it is not in the list of the zone
  bool awaitsNewOrder() const;      // to be selected: a key from another window is meant for it
  void turnToSelected();

  // The user means what is selected. Else whatever binds them asks first.
  bool isSure() const { return latest_.isSure && !awaitsNewOrder() && !grid_.isChoiceDoubtful(); }
  void trust();  // they have been asked

 private:
  const OwnOrder* lastSent() const;
  bool selectsNewOrder() const;
  void showNewOrder();

  const QWidget& view_;
  const BookDescription& book_;
  CGridOrderBook& grid_;
  std::vector<QStringList> remembered_;  // by tab: the order that was selected last, then those selected with it
  qintptr doneWith_ = 0;                 // the tag of the last new order that is awaited no more
  MeantOrder latest_;                    // while it is selected by that key
};
