// Selects orders in an order book for the user: the order that they had selected on this tab, when it comes again;
// their new order, if they want that; and the first row of a list, as long as they have selected nothing in this book.
// When a selected order goes, no other takes its place.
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

  void beginList();          // before another tab is shown
  void followList(int tab);  // after each change of the rows
  void selectionMoved(int tab);
  void chooseLatest(int tab);  // for a key: none when it is not in the list

  // The order that the user has sent last from here, until it has been shown, or they have turned to another one.
  const COrders* newOrder() const;  // null while it is not in the list of the zone
  bool awaitsNewOrder() const;      // to be selected: a key from another window is meant for it
  void turnToSelected();

  // The user means what is selected. Else whatever binds them asks first.
  bool isSure() const { return latest_.isSure && isChosenLast() && !awaitsNewOrder() && !grid_.isChoiceDoubtful(); }
  void trust();  // the user has been asked

 private:
  const OwnOrder* lastSent() const;
  bool selectsNewOrder() const;
  void showNewOrder();
  bool isChosenLast() const;

  const QWidget& view_;
  const BookDescription& book_;
  CGridOrderBook& grid_;
  std::vector<QStringList> remembered_;  // by tab: the order that the user has selected last, then those with it
  std::optional<QString> chosen_;        // last, on any tab: until then the first row of each list will do
  bool takesFirst_ = true;               // nothing has been selected in this list
  qintptr doneWith_ = 0;                 // the tag of the last new order that is awaited no more
  MeantOrder latest_;                    // while the order that chooseLatest has selected stays so
};
