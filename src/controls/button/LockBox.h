// The lock beside a field. `clicked` is sent for clicks only, `toggled` also when code locks or unlocks the field.
#pragma once

#include "controls/button/CButtonToolTip.h"

class LockBox : public CButtonToolTip {
 public:
  explicit LockBox(QWidget* parent = nullptr);

 protected:
  void checkStateSet() override { showLock(); }
  void nextCheckState() override;

 private:
  void showLock();
};
