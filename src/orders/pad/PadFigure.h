// A figure to read in a pad, with its label.
#pragma once

#include <QLabel>

class CColorStatic;
class COrderTicketView;

class PadFigure {
 public:
  PadFigure(COrderTicketView& pad, int caption);

  void show(double number, int decimals);
  void clear();
  double number() const { return number_; }

  QLabel* const label;
  QLabel* value() const;

 private:
  CColorStatic* const value_;
  double number_ = 0;
};
