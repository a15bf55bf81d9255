#include "controls/button/LockBox.h"

LockBox::LockBox(QWidget* parent) : CButtonToolTip(parent) {
  setCheckable(true);
  setFlat(true);
  showLock();
}

void LockBox::nextCheckState() {
  CButtonToolTip::nextCheckState();
  showLock();
}

void LockBox::showLock() { setIcon(look::icon(isChecked() ? look::Icon::Lock : look::Icon::Unlock)); }
