// The lock beside a field. It tells of clicks by `clicked`; `toggled` also tells of changes by code.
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
