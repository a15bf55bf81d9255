// Which order the next key or button of an order book is for: the one that is selected.
//
// What the user selects stays selected. When it goes, nothing is selected in its place, so that no key hits what nobody
// has chosen. Only these are selected for them:
// - the first row of a list, as long as they have selected nothing in this book;
// - on each tab, what they had selected there before, when what is selected now is not there;
// - their new order, if they want that and are not at work here.
#pragma once

#include <QStringList>

#include "controls/grid/orders/CGridOrderBook.h"
#include "orders/book/BookDescription.h"

struct OwnOrder;

class OrderChoice {
 public:
  OrderChoice(const QWidget& view, const BookDescription& book, CGridOrderBook& grid);

  void beginList();          // before another tab is shown
  void followList(int tab);  // after each change of the rows
  void selectionMoved(int tab);
  void turnToSelected();       // the user has pressed it, whatever was selected before
  void chooseLatest(int tab);  // for a key: none when it is not in the list

  // The order that the user has sent last from here, until it has been shown, or they have turned to another one.
  const COrders* newOrder() const;  // null while it is not in the list of the zone
  bool awaitsNewOrder() const;      // to be selected: a key from another window is meant for it

  // The user means what is selected. Else whatever binds them asks first.
  bool isSure() const { return isChosenLast() && !awaitsNewOrder() && !grid_.isChoiceDoubtful(); }
  void trust();  // the user has been asked

 private:
  const OwnOrder* lastSent() const;
  bool selectsNewOrder() const;
  void showNewOrder();
  void endWaiting();
  bool isChosenLast() const;

  const QWidget& view_;
  const BookDescription& book_;
  CGridOrderBook& grid_;

  struct Chosen {
    QString number;
    bool isGuess = false;  // of the key for the last order: the user may think of another one
  };
  std::optional<Chosen> last_;           // that was selected, on any tab: until then the first row will do
  std::vector<QStringList> remembered_;  // by tab: the order that the user has selected there last, then those with it
  qintptr doneWith_ = 0;                 // the tag of the last new order that is awaited no more
};
