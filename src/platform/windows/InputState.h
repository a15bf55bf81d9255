// What the application object knows of the user's keys and clicks, and of the handlers that run because of them. A new
// application object begins with nothing known, and so does each test.
#pragma once

#include <QPointer>
#include <QWidget>

#include <vector>

#include "platform/windows/KeyboardPlace.h"
#include "platform/windows/LastPress.h"
#include "platform/windows/TypedAhead.h"

namespace platform {

class FrameUse;
class InputUse;
class KeyboardStays;

// A modal dialog, and the frame whose handler has opened it.
struct OpenedDialog {
  QPointer<QWidget> dialog;
  MdiFrame* opener;
};

struct InputState {
  LastPress lastPress;
  TypedAhead typedAhead;
  KeyboardPlace keyboardPlace;
  bool isCtrlOfSpace = false;  // Ctrl+Space was pressed, and Ctrl has not been released since
  bool isHotkeyHeld = false;   // the key that was pressed last has run a hotkey, and is not to run it again

  std::vector<OpenedDialog> openedDialogs;

  // The innermost object of each kind that the running handlers have on the stack.
  FrameUse* frameUse = nullptr;
  InputUse* inputUse = nullptr;
  KeyboardStays* keyboardStays = nullptr;
};

}  // namespace platform
