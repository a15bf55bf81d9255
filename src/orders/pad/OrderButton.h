// The button that places an order. The second click of a double click is no click: it would place the order again.
#pragma once

#include <QMouseEvent>
#include <QPointer>

#include "controls/button/CColorButton.h"

class OrderButton : public CColorButton {
  Q_OBJECT
 public:
  using CColorButton::CColorButton;

 signals:
  void doubleClicked();  // after the first click's `clicked`; also while the button waits for that order's answer

 protected:
  bool event(QEvent* event) override {
    if (event->type() != QEvent::MouseButtonDblClick) return CColorButton::event(event);
    if (static_cast<QMouseEvent*>(event)->button() == Qt::LeftButton) emit doubleClicked();
    return true;
  }

  // Before it tells of a click, a button has everything painted that is due in the whole window. The order goes first.
  void mouseReleaseEvent(QMouseEvent* event) override {
    const QPointer alive(this);
    setUpdatesEnabled(false);
    // At once, since the click may lead to a dialog.
    const auto painting = connect(this, &OrderButton::released, [this] { setUpdatesEnabled(true); });
    CColorButton::mouseReleaseEvent(event);
    disconnect(painting);
    if (alive) setUpdatesEnabled(true);
  }
};
