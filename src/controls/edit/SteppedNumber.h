// A number with a button for a step down and one for a step up, for windows that lay out the three and do the steps
// themselves, as order pads do. StepField is a complete field of these parts.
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
  // Changes the price to the next one, see steppedPrice. While there is no price, begins at `start`.
  void stepByTick(const CSymbol* symbol, bool upwards, double start = 0) const;

  StepButton* down;
  CFloatEdit* edit;
  StepButton* up;
};

// An edit with bold figures, which fills the room in its row. It grows beyond that when its number would be cut.
CFloatEdit* makeGrowingNumber(int decimals, QWidget* parent);

// The next valid price up or down, but never 0. Without an instrument, the same price.
double steppedPrice(const CSymbol* symbol, double price, bool up);
