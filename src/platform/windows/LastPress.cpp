#include "platform/windows/LastPress.h"

#include <QApplication>
#include <QPushButton>

#include <algorithm>

#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/FrameUse.h"
#include "platform/windows/KeyboardPlace.h"
#include "platform/windows/TypingKey.h"

namespace platform {
namespace {

// A remote desktop (xrdp) releases a held key just before each repeat, which so looks like a new press: one that
// follows its release more quickly than a hand can, after the key has been down for longer than for a tap.
constexpr std::chrono::milliseconds kQuickestHand{15}, kLongestTap{130};

bool isInMenu(const QWidget& control) { return control.window()->windowType() == Qt::Popup; }

// An open menu gets a click beside it first, and closes. Except under X11 and Wayland, the click then comes again to
// the control that lies there.
bool isBesideMenu(const QWidget& control, const QInputEvent& click) {
  const QPoint at = static_cast<const QMouseEvent&>(click).globalPosition().toPoint();
  return isInMenu(control) && !control.window()->geometry().contains(at);
}

// True when the first click has taken the user to another frame, as a price does that fills an order pad.
bool hasBeenLeft(const QWidget& control) {
  const MdiFrame* frame = MdiFrame::around(&control);
  return frame && !frame->isActive() && frame->state() != MdiFrame::State::Minimised;
}

constexpr char kTakesDoubleClick[] = "takesDoubleClick";

bool takesOneClick(const QWidget& control) {
  const auto* button = qobject_cast<const QPushButton*>(&control);
  return button && !button->autoRepeat() && !control.property(kTakesDoubleClick).toBool();
}

}  // namespace

void takeDoubleClick(QWidget& button) { button.setProperty(kTakesDoubleClick, true); }

void LastPress::note(const QWidget& control, const QInputEvent& press) {
  const auto* key = press.type() == QEvent::KeyPress ? static_cast<const QKeyEvent*>(&press) : nullptr;
  isStray_ = false;
  if (key ? isModifier(*key) : isBesideMenu(control, press)) return;

  isHeld_ = key && isRepeatedBy(*key);
  const std::chrono::milliseconds pause = pressedAt() - std::exchange(pressedAt_, pressedAt());
  if (key) {
    const bool isAgain = key->key() == key_ && (isEnter(*key) || key->key() == Qt::Key_Space);
    const bool isSecond = pause.count() < QApplication::doubleClickInterval() && (!window_ || window_->isHidden());
    const bool isHeld = isHeld_ && (frontDialog() || qobject_cast<const QAbstractButton*>(&control));
    isStray_ = isAgain && (isSecond || isHeld);
  } else {
    const bool isSecond = press.type() == QEvent::MouseButtonDblClick;
    isStray_ = isSecond && (places_[0].control != &control || hasBeenLeft(control) || takesOneClick(control));
  }
  if (isStray_) return;

  ++number_;
  key_ = key ? std::optional(key->key()) : std::nullopt;
  std::shift_right(places_.begin(), places_.end(), 1);
  places_[0] = {key ? nullptr : &control, steadyNow()};
  if (!isInMenu(control)) window_ = windowAround(control);
  frame_.reset();
  if (const MdiFrame* frame = FrameUse::frameOf(&control)) frame_ = frame;
}

// A line or a desktop that has stood still brings whole presses in one moment instead: each of them counts.
bool LastPress::isRepeatedBy(const QKeyEvent& press) const {
  const bool isAtOnce = press.key() == key_ && pressedAt() - releasedAt_ < kQuickestHand;
  return isAtOnce && (isHeld_ || releasedAt_ - pressedAt_ > kLongestTap);
}

void LastPress::noteRelease() { releasedAt_ = pressedAt(); }

// A key that the control leaves to its parents was still for that control.
void LastPress::reach(const QWidget* control) {
  if (!places_[0].control) places_[0].control = control;
}

std::optional<std::chrono::milliseconds> LastPress::timeIn(const QWidget& whole) const {
  return places_[0].isIn(whole) ? std::optional(places_[0].handledAt) : std::nullopt;
}

bool LastPress::Place::isIn(const QWidget& whole) const {
  return control && (control == &whole || whole.isAncestorOf(control));
}

}  // namespace platform
