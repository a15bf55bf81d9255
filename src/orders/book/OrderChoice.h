// Decides which order the next key or button of an order book is for: the selected one.
//
// What the user selects stays selected. When that order leaves the list, no other is selected in its place, so that no
// key acts on an order that the user has not chosen. The book itself selects only:
// - the first row of a list, as long as the user has selected nothing in this book;
// - on each tab, what the user had selected there before, when the order selected now is not there;
// - the user's new order, if they want that and the keyboard is not in this book.
#pragma once

#include <QStringList>

#include <functional>

#include "controls/grid/orders/CGridOrderBook.h"
#include "orders/book/BookDescription.h"

struct OwnOrder;

class OrderChoice {
 public:
  OrderChoice(const QWidget& view, const BookDescription& book, CGridOrderBook& grid);

  void beginList();          // before another tab is shown
  void followList(int tab);  // after each change of the rows
  void selectionMoved(int tab);
  void turnToSelected();       // after a click in the list, also on the selected row
  void chooseLatest(int tab);  // selects the last order for a key; none when it is not in the list

  // True while the order that was sent last from this program has yet to be selected, or has only just been refused:
  // keys from other windows are for it.
  bool awaitsNewOrder() const;

  // False when the user may mean another order than the selected one: actions then ask first, by `ask`.
  bool isCertain() const { return isChosenLast() && !awaitsNewOrder() && grid_.choice().isCertain(); }
  // Runs a dialog about the selected orders. True when the user has acted there. Once they have done so, or have had
  // the dialog before them for kTimeToSee, the choice is certain.
  bool ask(const std::function<bool()>& dialog);
  void beginVisit();  // after a change of the zone: the user may not have seen which order the book has selected

 private:
  // The order that was sent last from this program, until the list has shown it or the user has selected another one.
  // `alsoRefused`: a refused order counts until the user can have seen that.
  const OwnOrder* lastSent(bool alsoRefused = true) const;
  const COrders* newOrder() const;  // null while it is not in the list of the zone
  bool selectsNewOrder() const;
  void showNewOrder();
  void endWaiting();
  bool isChosenLast() const;

  const QWidget& view_;
  const BookDescription& book_;
  CGridOrderBook& grid_;

  struct Chosen {
    QString number;
    bool isByUser = false;
    bool isGuess = false;  // selected by the key for the last order, while the user may mean another
  };
  std::optional<Chosen> last_;           // selected on any tab; while empty, the first row may be selected
  std::vector<QStringList> remembered_;  // by tab: the orders selected there last, the current one first
  qintptr doneWith_ = 0;                 // new orders up to this tag are no longer awaited
};
