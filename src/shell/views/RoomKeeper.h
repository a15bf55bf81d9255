// Around the part of a window that needs its room. In a window that is too low for it, as Tile makes them, it scrolls;
// its rows would be pressed into each other.
#pragma once

#include <QScrollArea>

class RoomKeeper : public QScrollArea {
 public:
  explicit RoomKeeper(QWidget* part) {
    setWidget(part);
    setWidgetResizable(true);
    setFrameShape(NoFrame);
    setFocusPolicy(Qt::NoFocus);
    setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
  }
  QSize sizeHint() const override { return widget()->sizeHint(); }
  QSize minimumSizeHint() const override { return widget()->minimumSizeHint(); }
};
