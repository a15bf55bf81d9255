#include "platform/windows/StrayKeys.h"

#include <QApplication>

#include "platform/UsersTurn.h"
#include "platform/windows/KeyboardPlace.h"
#include "platform/windows/MdiFrame.h"

namespace platform {

bool StrayKeys::isStray(const QKeyEvent& key, const QWidget& focus) {
  const MdiFrame* frame = MdiFrame::around(&focus);
  const QWidget* window = frame ? frame : dialogAround(focus);
  const bool pressesButtons = key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter || key.key() == Qt::Key_Space;
  const std::chrono::milliseconds pause = pressedAt() - std::exchange(at_, pressedAt());
  const bool isSecond =
      std::exchange(key_, key.key()) == key.key() && pause.count() < QApplication::doubleClickInterval();
  const bool hasClosed = !window_ || window_->isHidden();
  if (pressesButtons && isSecond && hasClosed) return true;
  window_ = window;
  return false;
}

}  // namespace platform
