// The user's hotkeys for windows, orders and market prices. Each key is looked up when it is pressed, so that a changed
// one works at once. Keys bound to what order pads and books do themselves are left to these.
#pragma once

#include <QKeyEvent>

bool IsHotkey(const QKeyEvent& key);
// True when the key has been used up.
bool DispatchHotkey(const QKeyEvent& key);
