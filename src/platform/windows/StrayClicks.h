// Finds clicks that nobody means. The second click of a double click is for the control that had the first, and for no
// other that lies there by then. Nor does it lead the user back to a window from which the first click has taken them,
// as a price does that fills an order pad. Any other click counts.
#pragma once

#include <QMouseEvent>
#include <QPointer>
#include <QWidget>

#include "platform/windows/MdiFrame.h"

namespace platform {

class StrayClicks {
 public:
  // Of each event at a widget, in their order.
  bool isStray(const QWidget& receiver, const QEvent& event) {
    switch (event.type()) {
      case QEvent::MouseButtonPress:
      case QEvent::MouseButtonDblClick:
        return isStray_ = isStrayPress(receiver, static_cast<const QMouseEvent&>(event));
      case QEvent::MouseMove:
        return isStray_;
      case QEvent::MouseButtonRelease:
        return std::exchange(isStray_, false);
      default:
        return false;
    }
  }

 private:
  bool isStrayPress(const QWidget& receiver, const QMouseEvent& press) {
    // An open menu hears of a click beside it first. It closes, and the click goes on to what it was meant for.
    const QWidget& window = *receiver.window();
    const bool isMenu = window.windowType() == Qt::Popup;
    if (isMenu && !window.geometry().contains(press.globalPosition().toPoint())) return false;
    const bool isOther = std::exchange(pressed_, &receiver) != &receiver;
    if (press.type() != QEvent::MouseButtonDblClick) return false;
    const MdiFrame* frame = MdiFrame::around(&receiver);
    const bool hasBeenLeft = frame && !frame->isActive() && frame->state() != MdiFrame::State::Minimised;
    return isOther || hasBeenLeft;
  }

  QPointer<const QWidget> pressed_;
  bool isStray_ = false;
};

}  // namespace platform
