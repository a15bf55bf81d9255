// The body of the upright order pads: labels, fields and locks in three columns, what one reads beside them, and the
// order buttons right below.
#pragma once

#include <QWidget>

#include "orders/ticket/OrderDraft.h"

class COrderTicketView;
class PadFigure;
class QGridLayout;

class PadGrid {
 public:
  explicit PadGrid(COrderTicketView& pad);
  PadGrid(COrderTicketView& pad, QGridLayout* grid);  // in a pad that has more than this

  // With its label, steps and lock. `before` stands left of a number's steps.
  void add(PadField field, QWidget* before = nullptr);
  void addWithoutSteps(PadField number);  // where there is no room: keys and the wheel still step it
  void addSymbol(const QList<QWidget*>& marks = {});
  enum Currency { WithCurrency, WithoutCurrency };
  void addName(Currency currency = WithCurrency);
  void addRow(QWidget* label, QWidget* value);
  void addRow(QWidget* label, QLayout* value);
  void addFigure(const PadFigure& figure);  // whose label may be longer than those of fields
  void addWide(QWidget* row);
  void addWide(const QList<QWidget*>& left, const QList<QWidget*>& right = {});
  void addHeading(int text);
  void addRule();
  // In the second column, next to the row that was added last.
  void beside(QWidget* label, QWidget* value);
  void beside(const PadFigure& figure);
  void beside(QWidget* wide);
  void beside(QLayout* wide);
  // The order buttons share the width; others stand apart.
  void addButtons(const QList<QWidget*>& others = {});

 private:
  void addLabelAndLock(PadField field);
  int width() const;  // in columns: that of the locks counts where there is one

  COrderTicketView& pad_;
  QGridLayout* grid_;
  int row_ = 0;
};
