// Finds the second press of a double Enter or Space, at a button that has closed its window with the first. It would
// press the button that has the keyboard by then, perhaps the one that buys: it is for nobody.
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
