// The body of the upright order pads: labels, fields and locks in three columns, figures beside them, and the order
// buttons right below.
#pragma once

#include <QWidget>

#include "orders/ticket/OrderDraft.h"

class COrderTicketView;
class PadFigure;
class QGridLayout;

class PadGrid {
 public:
  explicit PadGrid(COrderTicketView& pad);
  PadGrid(COrderTicketView& pad, QGridLayout* grid);  // `grid`: one part of the pad

  // Adds a field with its label, steps and lock. `before` stands left of a number's steps.
  void add(PadField field, QWidget* before = nullptr);
  void addWithoutSteps(PadField number);  // where there is no room for them: keys and the wheel still step the number
  void addSymbol(const QList<QWidget*>& marks = {});
  enum Currency { WithCurrency, WithoutCurrency };
  void addName(Currency currency = WithCurrency);
  void addRow(QWidget* label, QWidget* value);
  void addRow(QWidget* label, QLayout* value);
  void addFigure(const PadFigure& figure);  // across the columns, since its label may be long
  void addWide(QWidget* row);
  void addWide(const QList<QWidget*>& left, const QList<QWidget*>& right = {});
  void addHeading(int text);
  void addRule();
  // In the second column, next to the row that was added last.
  void beside(QWidget* label, QWidget* value);
  void beside(const PadFigure& figure);
  void beside(QWidget* wide);
  void beside(QLayout* wide);
  // Adds the order buttons, and the others behind them or in the second column.
  void addButtons(const QList<QWidget*>& others = {});

 private:
  void addLabelAndLock(PadField field);
  int width() const;  // in columns, up to that of the locks

  COrderTicketView& pad_;
  QGridLayout* grid_;
  int row_ = 0;
};
