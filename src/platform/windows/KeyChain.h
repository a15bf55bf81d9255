// Leads a key from the focused widget up to the main window, until a window takes it.
#pragma once

#include <QKeyEvent>

#include "platform/windows/KeyTaker.h"

namespace platform {

// For a press that a native window gets, before the focused control does. True when a window has taken the key, or the
// press is stray.
bool takeAlong(const QObject& receiver, const QKeyEvent& press, KeyTaker* mainWindow);
// For a key that menus and mnemonics ask for at the focused control (QEvent::ShortcutOverride). True when a window
// wants it.
bool wantAlong(const QObject& receiver, const QKeyEvent& key, KeyTaker* mainWindow);

}  // namespace platform
