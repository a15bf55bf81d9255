#include "platform/windows/Hand.h"

#include <QApplication>
#include <QMouseEvent>

#include <algorithm>

#include "platform/HandTimes.h"
#include "platform/windows/KeyboardPlace.h"

namespace platform {
namespace {

// True in a dialog, menu or tip: these belong to the work that has led to them.
bool isInterlude(const QWidget& part) {
  const QWidget& window = *dialogAround(part);
  return window.isModal() || window.windowType() == Qt::Popup || window.windowType() == Qt::ToolTip;
}

bool isTouch(const QEvent& event) {
  constexpr QEvent::Type touches[] = {QEvent::KeyPress, QEvent::MouseMove, QEvent::MouseButtonPress,
                                      QEvent::MouseButtonDblClick, QEvent::Wheel};
  return std::ranges::find(touches, event.type()) != std::end(touches);
}

const QWidget* reachedBy(const QObject& receiver, const QEvent& event) {
  if (event.type() == QEvent::KeyPress) return QApplication::focusWidget();
  if (receiver.isWidgetType()) return static_cast<const QWidget*>(&receiver);
  return QApplication::widgetAt(static_cast<const QSinglePointEvent&>(event).globalPosition().toPoint());
}

}  // namespace

bool Hand::wasLastAt(const QWidget& part) const { return window_ && windowAround(part) == window_; }

bool Hand::isResting() const { return !touchedAt_ || steadyNow() - *touchedAt_ >= kTimeToRest; }

bool Hand::isAt(const QWidget& part) const { return wasLastAt(part) && (!isResting() || platform::frontDialog()); }

void Hand::follow(const QObject& receiver, const QEvent& event) {
  if (!isTouch(event)) return;
  touchedAt_ = steadyNow();
  if (!rest_.isActive()) awaitRest();
  const QWidget* there = reachedBy(receiver, event);
  const QWidget* window = there && !isInterlude(*there) ? windowAround(*there) : window_.data();
  if (std::exchange(window_, window) != window) emit left();
}

void Hand::forget() {
  window_.clear();
  touchedAt_.reset();
  rest_.stop();
  emit left();
}

void Hand::awaitRest() {
  rest_.startOnce(*touchedAt_ + kTimeToRest - steadyNow(),
                  [this] { steadyNow() - *touchedAt_ < kTimeToRest ? awaitRest() : emit left(); });
}

}  // namespace platform
