// The way of a key from the focused widget to the main window.
#pragma once

#include <QKeyEvent>

#include "platform/windows/KeyTaker.h"

namespace platform {

// Of a press at a native window, before it goes on to the focused control. True: a taker has used it up.
bool takeAlong(const QObject& receiver, const QKeyEvent& press, KeyTaker* mainWindow);
// Of a key that menus and mnemonics ask for at the focused control (QEvent::ShortcutOverride). True: a taker wants it.
bool wantAlong(const QObject& receiver, const QKeyEvent& key, KeyTaker* mainWindow);

}  // namespace platform
