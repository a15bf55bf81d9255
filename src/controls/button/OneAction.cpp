#include "controls/button/OneAction.h"

#include <QAbstractButton>

#include "platform/windows/LastPress.h"

void actOncePerGesture(QAbstractButton& button) {
  platform::takeDoubleClickAsOne(button);
}
