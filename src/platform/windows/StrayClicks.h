// The second click of a double click that has reached something else than the first: a dialog that the first one has
// opened, or what lay below a window that it has closed. Nobody has seen that yet, so the click is for nobody. So is
// one in a window from which the first has taken the user to another, as a price does that fills an order pad: it would
// take them back, and the keys that follow with them.
#pragma once

#include <QEvent>
#include <QPointer>
#include <QWidget>

#include "platform/windows/MdiFrame.h"

namespace platform {

class StrayClicks {
 public:
  // Of each mouse event at a widget, in their order.
  bool isStray(const QWidget& receiver, QEvent::Type type) {
    switch (type) {
      case QEvent::MouseButtonPress:
        isStray_ = false;
        last_ = Place(receiver);
        return false;
      case QEvent::MouseButtonDblClick:
        isStray_ = !last_.isAround(receiver) || hasBeenLeft(MdiFrame::around(&receiver));
        last_ = Place(receiver);
        return isStray_;
      case QEvent::MouseMove:
        return isStray_;
      case QEvent::MouseButtonRelease:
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

  // A minimised one is not entered by a click.
  static bool hasBeenLeft(const MdiFrame* frame) {
    return frame && !frame->isActive() && frame->state() != MdiFrame::State::Minimised;
  }

  Place last_;
  bool isStray_ = false;
};

}  // namespace platform
