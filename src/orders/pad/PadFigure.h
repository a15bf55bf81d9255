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
  // What the account holds of the pad's instrument, as the model now has it. A figure of before does not outlive its
  // holding, and is unknown while the holdings are loaded anew.
  void followHolding(const COrderTicketView& pad, double CInstrumentBalance::*quantity);
  // The same when a code has just been answered. Only where the model has no such holding does the answer's figure
  // count: it may mean shares that can be sold, or all that are held.
  void showHolding(const COrderTicketView& pad, const CBalanceForNewOrder& answer,
                   double CInstrumentBalance::*quantity);
  double number() const { return number_; }

  QLabel* const label;
  QLabel* value() const;

 private:
  void setUnknown();

  CColorStatic* const value_;
  double number_ = 0;
  bool isWanted_ = false;  // of the pad's instrument, though it may be unknown for a while
};
