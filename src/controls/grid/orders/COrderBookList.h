// What an order grid asks of the order book that owns it: the texts of its cells, and the actions of its menu.
#pragma once

#include <QString>

#include <vector>

class COrders;

class COrderBookList {
 public:
  virtual ~COrderBookList() = default;

  // Ids of the columns in the order in which the book has them; the grid fills them in. Positions count from 1.
  std::vector<int> columns;
  int GetColumnAt(int position) const;  // -1: there is none
  int FindColumn(int id) const;         // 0: there is none

  bool offersMenu = true;

  virtual QString GetCellText(const COrders& /*order*/, int /*position*/) const { return {}; }
  // Acts on the grid's selection. The words are those to which keys are bound.
  virtual void runAction(const QString& /*word*/) {}
};
