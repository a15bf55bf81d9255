// Leaves the keyboard with a control that is switched off while it has it. Qt would go on to the next one, which may be
// the button that places the order.
#pragma once

#include <QWidget>

namespace platform {

// For focusNextPrevChild(): the focused control is being switched off just now, and nobody has pressed Tab.
bool isSwitchingOff(const QWidget& window);

// For Application: the control has heard whether it can be used.
void noteEnabled(QWidget& control);

}  // namespace platform
