// The second press of a double Enter or Space is for what had the first. Both press buttons: at one that has closed its
// window, or has opened another, the second would press whatever has the keyboard by then, perhaps the one that buys.
// It is for nobody. The same as StrayClicks, for keys.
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
