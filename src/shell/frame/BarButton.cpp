#include "shell/frame/BarButton.h"

#include <QPainter>

#include "look/Look.h"

BarButton::BarButton(QWidget* parent) : QAbstractButton(parent), ink_(look::kInk) {
  setFocusPolicy(Qt::NoFocus);
  setAttribute(Qt::WA_Hover);
}

void BarButton::setGround(const QColor& ground) {
  if (ground == ground_) return;
  ground_ = ground;
  update();
}

void BarButton::setInk(const QColor& ink) {
  ink_ = ink;
  update();
}

QSize BarButton::sizeHint() const {
  constexpr int margin = 8, high = 20, iconWidth = 24;
  return {text().isEmpty() ? iconWidth : fontMetrics().horizontalAdvance(text()) + 2 * margin, high};
}

void BarButton::paintEvent(QPaintEvent*) {
  QPainter painter(this);
  QColor ground = ground_;
  if (isEnabled() && (isDown() || underMouse())) {
    ground = ground.isValid() ? ground : look::kWindow;
    ground = isDown() ? ground.darker(114) : ground.darker(105);
  }
  if (ground.isValid()) painter.fillRect(rect(), ground);
  if (text().isEmpty()) {
    icon().paint(&painter, QRect(QPoint((width() - 16) / 2, (height() - 16) / 2), QSize(16, 16)));
  } else {
    painter.setPen(isEnabled() ? ink_ : look::kInkOff);
    painter.drawText(rect(), Qt::AlignCenter | Qt::TextSingleLine, text());
  }
}

void BarButton::mouseDoubleClickEvent(QMouseEvent* event) {
  QAbstractButton::mouseDoubleClickEvent(event);
  if (event->button() == Qt::LeftButton) emit doubleClicked();
}
