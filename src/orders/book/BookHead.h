// The head of an order book: tabs with totals at their right, and below them the buttons and the filter.
//
// In a narrow window, the totals move below the tabs, and the buttons show only their icons. If the window is also too
// low for a third line, the totals stay beside the tabs in what width is left: the list needs that line more.
#pragma once

#include <QVBoxLayout>

class CButtonToolTip;
class CEnTabCtrl;

class BookHead {
 public:
  explicit BookHead(QWidget& book);
  void placeAbove(QWidget& list) { column_->addWidget(&list, 1); }

  CEnTabCtrl* const tabs;
  QWidget* const actions;
  void addBesideTabs(QWidget* widget) { strip_->addWidget(widget); }
  void setSummary(QWidget* summary);
  // Keeps the place of a button that is hidden for some orders, and shows its icon only: no other button moves under
  // the mouse when another order is selected.
  static void keepRoomFor(CButtonToolTip& button);

  void arrange();  // before each layout of the book
  QSize atItsNarrowest(const QSize& least) const;

 private:
  void placeSummary();
  void shortenActions();

  QWidget& book_;
  QVBoxLayout* const column_;  // the layout of the whole book
  QHBoxLayout* const strip_;   // the line of the tabs, with room at its right
  QWidget* summary_ = nullptr;
};
