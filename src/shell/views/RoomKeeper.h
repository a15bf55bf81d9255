// Lets a part of a window scroll when the window is too low for it, as after Tile. Otherwise the rows of that part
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
  // Tells the form around it when the part needs another size, as after a change of the language.
  bool event(QEvent* event) override {
    if (event->type() == QEvent::LayoutRequest) updateGeometry();
    return QScrollArea::event(event);
  }
};
