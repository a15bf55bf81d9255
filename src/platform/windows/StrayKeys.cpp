#include "platform/windows/StrayKeys.h"

#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/MdiFrame.h"

namespace platform {

void StrayKeys::ignoreFor(std::chrono::milliseconds time, const QWidget& window) {
  ignoring_ = {&window, time, steadyNow() + time};
}

bool StrayKeys::hasClosedFrame() const {
  return last_.isInFrame && (!last_.frame || last_.frame->isHidden()) && steadyNow() - last_.at < kTimeToSee;
}

bool StrayKeys::isStray(const QKeyEvent& key, const QWidget& focus) {
  const bool pressesButtons = key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter || key.key() == Qt::Key_Space;
  if (!pressesButtons) {
    *this = {};
    return false;
  }
  const QWidget& window = *focus.window();
  if (hasClosedFrame()) ignoreFor(kTimeToSee, window);
  const MdiFrame* frame = MdiFrame::around(&focus);
  last_ = {frame, frame != nullptr, steadyNow()};
  if (ignoring_.window != &window || steadyNow() >= ignoring_.until) return false;
  ignoreFor(ignoring_.rest, window);
  return true;
}

}  // namespace platform
