// The way of a key from the focused widget to the main window.
#pragma once

#include <QEvent>

#include "platform/windows/KeyTaker.h"

namespace platform {

// Looks at every event before it is delivered. True: a taker has used it up.
bool passAlong(QObject* receiver, QEvent* event, KeyTaker* mainWindow);

}  // namespace platform
