// The large buttons of the order pads, in the colour of their side.
#pragma once

#include "controls/button/CButtonToolTip.h"

class CColorButton : public CButtonToolTip {
 public:
  using CButtonToolTip::CButtonToolTip;

  // Buttons are painted in one colour: the first.
  void SetGradientColors(const QColor& face, const QColor& = {}, const QColor& = {}) { look::setFace(*this, face); }
};
