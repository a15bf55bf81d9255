// Clicks that reach something else than the user has seen. They are for nobody:
// - The second click of a double click that reaches a dialog which the first one has opened, or a window from which the
//   first has taken the user to another, as a price does that fills an order pad: it would take them back, and the keys
//   that follow with them.
// - One more click at a button that has closed its window, or made it smaller: it would hit what lay below. That holds
// as
//   long as an impatient hand goes on clicking there.
// - Any click on a frame that has just come up by itself, over what it was meant for.
#pragma once

#include <QApplication>
#include <QMouseEvent>
#include <QPointer>
#include <QWidget>

#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "platform/windows/MdiFrame.h"
#include "platform/windows/ShownSince.h"

namespace platform {

class StrayClicks {
 public:
  // Of each event at a widget, in their order.
  bool isStray(const QWidget& receiver, const QEvent& event) {
    switch (event.type()) {
      case QEvent::Hide:
      case QEvent::Move:
      case QEvent::Resize:
        if (last_.isEither(receiver)) press_.seenFrom = steadyNow();
        return false;
      case QEvent::MouseButtonPress:
      case QEvent::MouseButtonDblClick:
        return isStray_ = isStrayPress(receiver, event);
      case QEvent::MouseMove:
        return isStray_;
      case QEvent::MouseButtonRelease:
        if (unseen_) unseen_->clickedUnseen(placeOf(event));
        unseen_ = nullptr;
        return std::exchange(isStray_, false);
      default:
        return false;
    }
  }

 private:
  struct Place {
    Place() = default;
    explicit Place(const QWidget& widget)
        : window(widget.window()), frame(MdiFrame::around(&widget)), isInFrame(frame), wasSeen(widget.isVisible()) {}
    bool isAround(const QWidget& widget) const {
      return window == widget.window() && frame == MdiFrame::around(&widget) && isInFrame == bool(frame);
    }
    bool isEither(const QWidget& widget) const { return &widget == window || &widget == frame; }
    bool hasGoneFrom(const QPoint& spot) const {
      const auto isOut = [&](const QWidget* widget) {
        return !widget || widget->isHidden() || !widget->rect().contains(widget->mapFromGlobal(spot));
      };
      return wasSeen && (isOut(window) || (isInFrame && isOut(frame)));
    }

    QPointer<const QWidget> window;
    QPointer<const MdiFrame> frame;
    bool isInFrame = false, wasSeen = false;
  };

  struct Press {
    // At the same place, and before the user can have seen what is there now.
    bool isAgain(const Press& before) const {
      const int moved = (spot - before.spot).manhattanLength();
      return moved < QApplication::startDragDistance() && at - before.seenFrom < kTimeToSee;
    }

    QPoint spot;
    std::chrono::milliseconds at{}, seenFrom{};  // a window may take its time to close
  };

  bool isStrayPress(const QWidget& receiver, const QEvent& event) {
    // An open menu hears of a click beside it first. It closes, and the click goes on to what it was meant for.
    if (receiver.window()->windowType() == Qt::Popup && !receiver.window()->geometry().contains(placeOf(event)))
      return false;
    MdiFrame* frame = MdiFrame::around(&receiver);
    const auto now = steadyNow();
    const auto before = std::exchange(press_, {placeOf(event), now, now});
    unseen_ = frame && frame->takesNoClickAt(placeOf(event)) ? frame : nullptr;
    if (press_.isAgain(before) && last_.hasGoneFrom(before.spot) && hasStoodSince(before.at, receiver)) return true;
    const bool isSecond = event.type() == QEvent::MouseButtonDblClick;
    const bool isElsewhere = isSecond && (!last_.isAround(receiver) || hasBeenLeft(frame));
    last_ = Place(receiver);
    return unseen_ || isElsewhere;
  }

  static QPoint placeOf(const QEvent& event) {
    return static_cast<const QMouseEvent&>(event).globalPosition().toPoint();
  }

  // A minimised one is not entered by a click.
  static bool hasBeenLeft(const MdiFrame* frame) {
    return frame && !frame->isActive() && frame->state() != MdiFrame::State::Minimised;
  }

  Place last_;
  Press press_;
  QPointer<MdiFrame> unseen_;
  bool isStray_ = false;
};

}  // namespace platform
