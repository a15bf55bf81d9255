// The parts of a price or a quantity between its two steps, for a window that lays them out and steps them itself, as
// the order pads do. StepField is the same ready for use.
#pragma once

#include "controls/button/StepButton.h"

class CFloatEdit;
class CSymbol;
class QHBoxLayout;

struct SteppedNumber {
  SteppedNumber(int decimals, QWidget* parent);

  QHBoxLayout* row() const;  // a new layout of the three
  void setEnabled(bool enabled) const;
  void setVisible(bool visible) const;
  // See steppedPrice. From `start` while there is no price.
  void stepByTick(const CSymbol* symbol, bool upwards, double start = 0) const;

  StepButton* down;
  CFloatEdit* edit;
  StepButton* up;
};

// In bold figures. As wide as its row lets it be, and wider when its figure needs that: no digit is ever out of sight.
CFloatEdit* makeGrowingNumber(int decimals, QWidget* parent);

// The next valid price, but never down to nothing. Without an instrument the price stays.
double steppedPrice(const CSymbol* symbol, double price, bool up);
