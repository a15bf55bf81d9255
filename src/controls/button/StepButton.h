// A small button that changes the number in the field beside it by one step, again and again while the button is held.
// The keyboard stays in the field.
#pragma once

#include "controls/button/CButtonToolTip.h"

class StepButton : public CButtonToolTip {
 public:
  explicit StepButton(bool up, QWidget* parent = nullptr);
};
