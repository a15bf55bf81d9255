// A sum of money that is only read: blue, and red when it is owed.
#pragma once

#include "controls/text/ColourControls.h"

class AmountDisplay : public CColorEdit {
 public:
  AmountDisplay();
  void setAmount(double amount);
};
