// A figure to read in a pad, with its label.
#pragma once

#include <QLabel>

class CBalanceForNewOrder;
class CColorStatic;
class CInstrumentBalance;
class COrderTicketView;

class PadFigure {
 public:
  PadFigure(COrderTicketView& pad, int caption);

  void show(double number, int decimals);
  void clear();
  bool isShown() const;
  // What the account holds of the pad's instrument, as the model now has it. A figure of before does not outlive its
  // holding, nor a new load that has left the holdings out.
  void followHolding(const COrderTicketView& pad, double CInstrumentBalance::*quantity);
  // The same when a code has just been answered. Only where the model has no such holding does the answer's figure
  // count: it may mean shares that can be sold, or all that are held.
  void showHolding(const COrderTicketView& pad, const CBalanceForNewOrder& answer,
                   double CInstrumentBalance::*quantity);
  double number() const { return number_; }

  QLabel* const label;
  QLabel* value() const;

 private:
  CColorStatic* const value_;
  double number_ = 0;
};
