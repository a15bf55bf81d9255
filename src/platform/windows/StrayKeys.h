// Enter and Space press buttons. The second press of a double one, at a button that has closed its window, would press
// whatever has the keyboard by then, perhaps the one that buys. It is for nobody.
#pragma once

#include <QKeyEvent>
#include <QPointer>
#include <QWidget>

#include <chrono>

namespace platform {

class StrayKeys {
 public:
  // To be asked of each press once.
  bool isStray(const QKeyEvent& key, const QWidget& focus);

 private:
  int key_ = 0;
  QPointer<const QWidget> window_;  // that had it: a frame, or else a window of the desktop
  std::chrono::milliseconds at_{};
};

}  // namespace platform
