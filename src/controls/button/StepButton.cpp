#include "controls/button/StepButton.h"

StepButton::StepButton(bool up, QWidget* parent) : CButtonToolTip(up ? look::Icon::Up : look::Icon::Down, parent) {
  setAutoRepeat(true);
  setAutoRepeatDelay(400);
  setAutoRepeatInterval(80);
  setFocusPolicy(Qt::NoFocus);
  setAccessibleName(up ? QStringLiteral("+") : QStringLiteral("-"));
}
