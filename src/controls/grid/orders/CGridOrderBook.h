// The grid of an order book: rows in the colour of their side, texts from the book, a menu of what can be done with an
// order. Dragging over rows selects them.
#pragma once

#include "controls/grid/RecordGrid.h"
#include "controls/grid/orders/COrderBookList.h"
#include "model/records/COrders.h"

class CGridOrderBook : public RecordGrid<COrders> {
  Q_OBJECT

 public:
  // The book outlives its grid.
  CGridOrderBook(COrderBookList& book, QWidget* parent = nullptr);

  // Columns without a text of their own get it from the book.
  void setColumns(std::vector<ColumnSpec<COrders>> columns);

 protected:
  bool canSortBy(int column) const override { return column > 0 && RecordGrid::canSortBy(column); }

 private:
  void showMenu(int row, const QPoint& at);

  COrderBookList& book_;
};
