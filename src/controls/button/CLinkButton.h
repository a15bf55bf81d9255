// A mark that is on or off, and wears its colour while it is on: the "B" and "S" of the pad that takes an order from
// outside. A click changes nothing by itself; the owner calls setChecked.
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
