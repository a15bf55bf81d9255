// The button that places an order. The second click of a double click sends `doubleClicked`: a second `clicked` would
// place the order again.
#pragma once

#include <QMouseEvent>
#include <QPointer>

#include "controls/button/CColorButton.h"

class OrderButton : public CColorButton {
  Q_OBJECT
 public:
  using CColorButton::CColorButton;

 signals:
  void doubleClicked();  // after the `clicked` of the first click; also sent by a disabled button

 protected:
  bool event(QEvent* event) override {
    if (event->type() != QEvent::MouseButtonDblClick) return CColorButton::event(event);
    if (static_cast<QMouseEvent*>(event)->button() == Qt::LeftButton) emit doubleClicked();
    return true;
  }

  // Sends `clicked` before anything is painted: a button would first paint all that is due in the window, and the order
  // would wait for that.
  void mouseReleaseEvent(QMouseEvent* event) override {
    const QPointer alive(this);
    setUpdatesEnabled(false);
    // Allows painting again just before `clicked`, which may open a dialog.
    const auto painting = connect(this, &OrderButton::released, [this] { setUpdatesEnabled(true); });
    CColorButton::mouseReleaseEvent(event);
    disconnect(painting);
    if (alive) setUpdatesEnabled(true);
  }
};
