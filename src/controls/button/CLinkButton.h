// The mark "B" or "S" of an order pad, coloured while it is on: orders of that side from other windows go to this pad.
// A click does not turn it on or off; the owner calls setChecked.
#pragma once

#include "controls/button/CButtonToolTip.h"

class CLinkButton : public CButtonToolTip {
 public:
  CLinkButton(const QString& mark, const QColor& colour, QWidget* parent = nullptr);

 protected:
  void checkStateSet() override;
  void nextCheckState() override {}

 private:
  QColor colour_;
};
