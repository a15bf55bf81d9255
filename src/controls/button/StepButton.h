// One step up or down, again and again while it is held. The focus stays where it is: in the field that it steps.
#pragma once

#include "controls/button/CButtonToolTip.h"

class StepButton : public CButtonToolTip {
 public:
  explicit StepButton(bool up, QWidget* parent = nullptr);
};
