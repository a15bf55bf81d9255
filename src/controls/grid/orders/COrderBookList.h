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
  // These act on the grid's selection.
  virtual void ShowOrderDetail() {}
  virtual void ReleaseOrders() {}
  virtual void CancelOrders() {}
  virtual void ModifyOrderPrice() {}
  virtual void HideOrders() {}
};
