// What is known of the user's keys and clicks, and what runs because of them. It belongs to the application object: a
// new one begins with nothing known, and so does each test.
#pragma once

#include <QPointer>
#include <QWidget>

#include <chrono>

#include "platform/windows/KeyboardPlace.h"
#include "platform/windows/MdiFrame.h"
#include "platform/windows/StrayClicks.h"
#include "platform/windows/StrayKeys.h"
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
  // What has had the user's last key or click: a frame, or else the menu, or a dialog that no frame has opened.
  struct {
    QPointer<MdiFrame> frame;
    bool isFrame = false;

    void set(MdiFrame* used) {
      frame = used;
      isFrame = used;
    }
    // A frame that has closed is not taken for the menu.
    bool is(const MdiFrame* other) const { return frame == other && isFrame == bool(other); }
  } lastUsed;

  // Where exactly, and when. A key or click that a widget leaves to its parents was still for that widget.
  struct {
    QPointer<const QWidget> widget;
    std::chrono::milliseconds at{};
  } last;

  int presses = 0;
  bool wasClick = false;
  bool hasPressedKey = false;  // since the last click

  StrayClicks strayClicks;
  StrayKeys strayKeys;
  TypedAhead typedAhead;
  KeyboardPlace keyboardPlace;

  std::vector<OpenedDialog> openedDialogs;

  // What runs now, innermost first.
  FrameUse* frameUse = nullptr;
  InputUse* inputUse = nullptr;
  KeyboardStays* keyboardStays = nullptr;
};

}  // namespace platform
