// Scrolls the part of a window that needs its room when the window is too low for it, as Tile makes them. Its rows
// would be pressed into each other.
#pragma once

#include <QEvent>
#include <QScrollArea>
#include <QScrollBar>

class RoomKeeper : public QScrollArea {
 public:
  explicit RoomKeeper(QWidget* part) {
    setWidget(part);
    setWidgetResizable(true);
    setFrameShape(NoFrame);
    setFocusPolicy(Qt::NoFocus);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    connect(verticalScrollBar(), &QScrollBar::rangeChanged, this, &RoomKeeper::updateGeometry);
  }
  QSize sizeHint() const override { return widget()->sizeHint(); }
  QSize minimumSizeHint() const override {
    const QScrollBar& bar = *verticalScrollBar();
    return widget()->minimumSizeHint() + QSize(bar.maximum() > 0 ? bar.sizeHint().width() : 0, 0);
  }

 protected:
  // The part needs other room, as in another language: the form around it must hear of that.
  bool event(QEvent* event) override {
    if (event->type() == QEvent::LayoutRequest) updateGeometry();
    return QScrollArea::event(event);
  }
};
