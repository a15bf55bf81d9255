#include "platform/windows/SwitchedOff.h"

#include <QVariant>

#include "platform/windows/InsideDialog.h"

namespace platform {
namespace {
constexpr const char* kHasHeard = "keepsKeyboardSwitchedOff";
}

// Qt looks for the next one before the control hears of it.
bool isSwitchingOff(const QWidget& window) {
  const QWidget* focused = focusAround(window);
  return focused && !focused->isEnabled() && !focused->property(kHasHeard).isValid();
}

void noteEnabled(QWidget& control) {
  if (control.isEnabled())
    control.setProperty(kHasHeard, {});
  else if (focusAround(control) == &control)
    control.setProperty(kHasHeard, true);
}

}  // namespace platform
