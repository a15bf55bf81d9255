// Tells a key that is held from one that is pressed again. X11 reports each repeat as a release and a press of the same
// moment; Qt looks for that press too early, and marks only some of them with isAutoRepeat().
#pragma once

#include <QKeyEvent>

namespace platform {

class HeldKeys {
 public:
  // Of every press and release at a native window, in their order. Made-up events have no scan code, and never repeat.
  bool isRepeat(const QKeyEvent& key) {
    if (key.type() == QEvent::KeyPress) return code_ && key.nativeScanCode() == code_ && key.timestamp() == released_;
    code_ = key.nativeScanCode();
    released_ = key.timestamp();
    return false;
  }

 private:
  quint32 code_ = 0;
  quint64 released_ = 0;
};

}  // namespace platform
