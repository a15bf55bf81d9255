// Clicks that reach something else than the user has seen. They are for nobody:
// - One more click at the same place, where another control has come to lie: the first one has opened or closed a
//   window, made it larger or brought it to the top. That holds as long as an impatient hand goes on clicking there;
//   and where what it has clicked has moved away, until the hand has moved, too.
// - The second click of a double click that reaches a menu or list which the first one has opened, or a window from
//   which the first has taken the user to another, as a price does that fills an order pad: it would take them back,
//   and the keys that follow with them.
// - Any click on a frame that has just come up by itself, over what it was meant for.
#pragma once

#include <QApplication>
#include <QMouseEvent>
#include <QPointer>
#include <QWidget>

#include <optional>

#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/MdiFrame.h"

namespace platform {

class StrayClicks {
 public:
  // Of each event at a native window. A hand that goes elsewhere and comes back has seen what it comes back to.
  void follow(const QEvent& event) {
    if (event.type() != QEvent::MouseMove || !press_) return;
    const int way = press_->wayTo(placeOf(event));
    if (way >= QApplication::startDragDistance()) press_->hasMoved = false;
    if (way >= kReach) press_.reset();
  }

  // Of each event at a widget, in their order.
  bool isStray(const QWidget& receiver, const QEvent& event) {
    switch (event.type()) {
      case QEvent::Show:
      case QEvent::Hide:
      case QEvent::Move:
      case QEvent::Resize:
        if (press_) noteChange(receiver, event);
        return false;
      case QEvent::MouseButtonPress:
      case QEvent::MouseButtonDblClick:
        return isStray_ = isStrayPress(receiver, event);
      case QEvent::MouseMove:
        return isStray_;
      case QEvent::MouseButtonRelease:
        if (unseen_) unseen_->clickedUnseen(placeOf(event), why_);
        unseen_ = nullptr;
        return std::exchange(isStray_, false);
      default:
        return false;
    }
  }

  // The last press was one, and no mere second click at the same place.
  bool hasMissed() const { return unseen_ || isAimed_; }
  // It was for something beside the first, which has brought up what lies there now.
  bool isAimed() const { return isAimed_; }

 private:
  static constexpr int kReach = 40;  // so far apart lie two taps at the same place, on a touchpad

  struct Place {
    Place() = default;
    explicit Place(const QWidget& receiver)
        : widget(&receiver), window(receiver.window()), frame(MdiFrame::around(&receiver)), isInFrame(frame) {}
    bool isIn(const QWidget& other) const { return &other == window || &other == frame; }
    bool isAround(const QWidget& other) const {
      return window == other.window() && frame == MdiFrame::around(&other) && isInFrame == bool(frame);
    }

    QPointer<const QWidget> widget, window;
    QPointer<const MdiFrame> frame;
    bool isInFrame = false;
  };

  struct Press {
    // At the same place, and before the user can have seen what is there now.
    bool isAgain(const Press& before) const {
      return before.hasMoved || (wayTo(before.spot) < kReach && at - before.seenFrom < kTimeToSee);
    }
    int wayTo(const QPoint& other) const { return (spot - other).manhattanLength(); }

    QPoint spot;
    std::chrono::milliseconds at{}, seenFrom{};  // a window may take its time to close
    bool hasMoved = false;                       // what was pressed: a hand that rests means that, however long
  };

  void noteChange(const QWidget& widget, const QEvent& event) {
    const QEvent::Type type = event.type();
    const bool isOpening =
        type == QEvent::Show && !isMenu(widget) && (widget.isWindow() || MdiFrame::cast(&widget) != nullptr);
    if (!isOpening && !last_.isIn(widget)) return;
    press_->seenFrom = steadyNow();
    const MdiFrame* frame = MdiFrame::cast(&widget);
    const bool isPutAway = frame && frame->state() != MdiFrame::State::Normal;  // by its own button
    press_->hasMoved |= isMove(event) && !isPutAway && !QApplication::mouseButtons();
  }

  bool isStrayPress(const QWidget& receiver, const QEvent& event) {
    // An open menu hears of a click beside it first. It closes, and the click goes on to what it was meant for.
    if (isMenu(receiver) && !receiver.window()->geometry().contains(placeOf(event))) return false;
    MdiFrame* frame = MdiFrame::around(&receiver);
    const auto now = steadyNow();
    const auto before = std::exchange(press_, Press{placeOf(event), now, now});
    unseen_ = frame && frame->takesNoClickAt(placeOf(event)) ? frame : nullptr;
    why_ = MdiFrame::Unseen::CameUp;
    const bool isOther = before && last_.widget != &receiver && isAt(before->spot, receiver) && !isMenu(receiver);
    isAimed_ = false;
    if (isOther && press_->isAgain(*before)) {
      isAimed_ = press_->wayTo(before->spot) >= QApplication::startDragDistance();
      if (!before->hasMoved) return true;
      press_->hasMoved = true;
      unseen_ = frame;
      why_ = MdiFrame::Unseen::LiesWhereOtherLay;
      return true;
    }
    const bool isSecond = event.type() == QEvent::MouseButtonDblClick;
    const bool isElsewhere = isSecond && (!last_.isAround(receiver) || hasBeenLeft(frame));
    last_ = Place(receiver);
    return unseen_ || isElsewhere;
  }

  static QPoint placeOf(const QEvent& event) {
    return static_cast<const QMouseEvent&>(event).globalPosition().toPoint();
  }

  // Also the first size that a widget is given comes as one.
  static bool isMove(const QEvent& event) {
    if (event.type() != QEvent::Move) return false;
    const auto& move = static_cast<const QMoveEvent&>(event);
    return move.pos() != move.oldPos();
  }

  // Also the list of a box.
  static bool isMenu(const QWidget& widget) { return widget.window()->windowType() == Qt::Popup; }

  // And not one of its children, as a button is one of its form.
  static bool isAt(const QPoint& spot, const QWidget& widget) {
    const QPoint at = widget.mapFromGlobal(spot);
    return widget.rect().contains(at) && !widget.childAt(at);
  }

  // A minimised one is not entered by a click.
  static bool hasBeenLeft(const MdiFrame* frame) {
    return frame && !frame->isActive() && frame->state() != MdiFrame::State::Minimised;
  }

  Place last_;
  std::optional<Press> press_;  // until the hand goes elsewhere
  QPointer<MdiFrame> unseen_;
  MdiFrame::Unseen why_{};
  bool isStray_ = false, isAimed_ = false;
};

}  // namespace platform
