// The button that places an order. The second click of a double click is no click: it would place the order again.
#pragma once

#include <QMouseEvent>

#include "controls/button/CColorButton.h"

class OrderButton : public CColorButton {
  Q_OBJECT
 public:
  using CColorButton::CColorButton;

 signals:
  void doubleClicked();  // after the first click's `clicked`

 protected:
  void mouseDoubleClickEvent(QMouseEvent* event) override {
    if (event->button() == Qt::LeftButton) emit doubleClicked();
  }
};
