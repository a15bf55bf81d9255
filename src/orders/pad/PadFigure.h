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
  // Shows what the account holds of the pad's instrument: 0 when the holding is gone, and nothing when the list of
  // holdings has not come.
  void followHolding(const COrderTicketView& pad, double CInstrumentBalance::*quantity);
  // The same when the server has answered a code. The figure in the answer counts only if the model has no such
  // holding: it may mean shares that can be sold, or all that are held.
  void showHolding(const COrderTicketView& pad, const CBalanceForNewOrder& answer,
                   double CInstrumentBalance::*quantity);
  double number() const { return number_; }

  QLabel* const label;
  QLabel* value() const;

 private:
  void setUnknown();

  CColorStatic* const value_;
  double number_ = 0;
  bool isWanted_ = false;  // from show() to clear(), also while the figure is unknown
};
