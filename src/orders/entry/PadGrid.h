// The body of the upright order pads: labels, fields and locks in three columns, what one reads beside them, and the
// order buttons right below.
#pragma once

#include "orders/entry/TicketField.h"

class QGridLayout;
class QLayout;

class PadGrid {
 public:
  explicit PadGrid(QGridLayout* grid);

  void addSymbol(TicketField& field, QWidget* buyTarget, QWidget* sellTarget);
  void addName(QLabel* name, QLabel* currency);
  void addList(TicketField& field);
  void addNumber(TicketField& field, QWidget* before = nullptr);
  void addRow(QWidget* label, QWidget* value);
  void addRow(QWidget* label, QLayout* value);
  void addFigure(QWidget* label, QWidget* figure);  // whose label may be longer than those of fields
  void addWide(QWidget* row);
  void addRule();
  // In the second column, next to the row that was added last.
  void beside(QWidget* label, QWidget* value);
  void beside(QWidget* wide);
  void beside(QLayout* wide);
  // The order buttons share the width; others stand apart.
  void addButtons(const QList<QWidget*>& orders, const QList<QWidget*>& others);

 private:
  void addLabelAndLock(TicketField& field);

  QGridLayout* grid_;
  int row_ = 0;
};
