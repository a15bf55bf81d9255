// The way of a key from the focused widget to the main window.
#pragma once

#include <QEvent>

#include <chrono>

#include "platform/windows/KeyTaker.h"

class QWindow;

namespace platform {

// Looks at every event before it is delivered. True: a taker has used it up.
bool passAlong(QObject* receiver, QEvent* event, KeyTaker* mainWindow);

// At this window, until another key comes or the hand has rested for that time: quick ones are meant for the dialog
// that the first of them has ended.
void ignoreEnterFor(std::chrono::milliseconds time, const QWindow* at);

}  // namespace platform
