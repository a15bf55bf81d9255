// The head of an order book: tabs with totals at their right, and below them the buttons and the filter.
//
// It takes two lines as long as there is room in them. In a narrow window the totals stand under the tabs, and the
// buttons lose their words: neither may be crowded out. But in a low one, the totals make do with what the tabs leave:
// the orders need the line more.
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
  // For a button that comes and goes with the selected order: it has no word and keeps its room, so that no other
  // button moves under the user's hand.
  static void keepRoomFor(CButtonToolTip& button);

  void arrange();  // before each layout of the book
  QSize atItsNarrowest(const QSize& least) const;

 private:
  void placeSummary();
  void shortenActions();

  QWidget& book_;
  QVBoxLayout* const column_;  // the whole book's
  QHBoxLayout* const strip_;   // the line of the tabs, with room at its right
  QWidget* summary_ = nullptr;
};
