// Enter and Space press buttons. Whoever presses one of them once more at a button that has closed its window would
// press whatever has the keyboard then, perhaps the one that buys. Such a key is for nobody.
#pragma once

#include <QKeyEvent>
#include <QPointer>
#include <QWidget>

#include <chrono>

namespace platform {

class MdiFrame;

class StrayKeys {
 public:
  // To be asked of each press once. Knows by itself of frames that have closed; a dialog says so.
  bool isStray(const QKeyEvent& key, const QWidget& focus);
  // At this window, until another key comes or the hand has rested for that time.
  void ignoreFor(std::chrono::milliseconds time, const QWidget& window);

 private:
  bool hasClosedFrame() const;

  struct {
    const QWidget* window = nullptr;  // only compared: it may have gone
    std::chrono::milliseconds rest{}, until{};
  } ignoring_;
  // Where the last of these keys went, unless another key has come since.
  struct {
    QPointer<const MdiFrame> frame;
    bool isInFrame = false;
    std::chrono::milliseconds at{};
  } last_;
};

}  // namespace platform
