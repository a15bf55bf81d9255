#include "platform/windows/StrayKeys.h"

#include <QPointer>

#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/MdiFrame.h"

namespace platform {
namespace {

struct {
  const QWidget* window = nullptr;  // only compared: it may have gone
  std::chrono::milliseconds rest{}, until{};

  bool isOn(const QWidget& other) const { return window == &other && steadyNow() < until; }
} ignoring;

// Where the last of these keys went, unless another key has come since.
struct {
  QPointer<const MdiFrame> frame;
  bool isInFrame = false;
  std::chrono::milliseconds at{};

  bool hasClosedFrame() const { return isInFrame && (!frame || frame->isHidden()) && steadyNow() - at < kTimeToSee; }
} last;

}  // namespace

void ignoreButtonKeysFor(std::chrono::milliseconds time, const QWidget& window) {
  ignoring = {&window, time, steadyNow() + time};
}

bool isStrayKey(const QKeyEvent& key, const QWidget& focus) {
  const bool pressesButtons = key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter || key.key() == Qt::Key_Space;
  if (!pressesButtons) {
    ignoring = {};
    last = {};
    return false;
  }
  const QWidget& window = *focus.window();
  if (last.hasClosedFrame()) ignoreButtonKeysFor(kTimeToSee, window);
  const MdiFrame* frame = MdiFrame::around(&focus);
  last = {frame, frame != nullptr, steadyNow()};
  if (!ignoring.isOn(window)) return false;
  ignoreButtonKeysFor(ignoring.rest, window);
  return true;
}

}  // namespace platform
