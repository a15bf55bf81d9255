// The second click of a double click that has reached something else than the first: a dialog that the first one has
// opened, or what lay below a window that it has closed. Nobody has seen that yet, so the click is for nobody. So is
// one in a window from which the first has taken the user to another, as a price does that fills an order pad: it would
// take them back, and the keys that follow with them.
//
// And any click on a frame that has just come up by itself, over what it was meant for.
#pragma once

#include <QMouseEvent>
#include <QPointer>
#include <QWidget>

#include "platform/windows/MdiFrame.h"

namespace platform {

class StrayClicks {
 public:
  // Of each mouse event at a widget, in their order.
  bool isStray(const QWidget& receiver, const QEvent& event) {
    switch (event.type()) {
      case QEvent::MouseButtonPress:
      case QEvent::MouseButtonDblClick: {
        MdiFrame* frame = MdiFrame::around(&receiver);
        const bool isSecond = event.type() == QEvent::MouseButtonDblClick;
        unseen_ = frame && frame->takesNoClickAt(placeOf(event)) ? frame : nullptr;
        isStray_ = unseen_ || (isSecond && (!last_.isAround(receiver) || hasBeenLeft(frame)));
        last_ = Place(receiver);
        return isStray_;
      }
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
        : window(widget.window()), frame(MdiFrame::around(&widget)), isInFrame(frame) {}
    bool isAround(const QWidget& widget) const {
      return window == widget.window() && frame == MdiFrame::around(&widget) && isInFrame == bool(frame);
    }

    QPointer<const QWidget> window;
    QPointer<const MdiFrame> frame;
    bool isInFrame = false;
  };

  static QPoint placeOf(const QEvent& event) {
    return static_cast<const QMouseEvent&>(event).globalPosition().toPoint();
  }

  // A minimised one is not entered by a click.
  static bool hasBeenLeft(const MdiFrame* frame) {
    return frame && !frame->isActive() && frame->state() != MdiFrame::State::Minimised;
  }

  Place last_;
  QPointer<MdiFrame> unseen_;
  bool isStray_ = false;
};

}  // namespace platform
