// Which hotkey pages each zone has.
#pragma once

#include "prefs/hotkeys/HotkeySheet.h"

// Lets two actions hold one key for a while, so that keys can be swapped.
class CKeystrokePSheet : public HotkeySheet {
 public:
  CKeystrokePSheet();
};

class CKeystrokeGlobalPSheet : public HotkeySheet {
 public:
  CKeystrokeGlobalPSheet();
};
