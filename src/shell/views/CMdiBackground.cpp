#include "shell/views/CMdiBackground.h"

#include <QPainter>

#include "resources/icons/Pictures.h"

void CMdiBackground::paintDesktop(QPainter& painter, const QRect& desktop) {
  constexpr int margin = 5, belowBadges = 16;
  const Picture &mark = Picture::mark, &badges = Picture::badges;
  QRect left({}, mark.size), right({}, badges.size);
  left.moveBottomLeft(desktop.bottomLeft() + QPoint(margin, -margin));
  right.moveBottomRight(desktop.bottomRight() - QPoint(margin, belowBadges));
  if (!left.intersects(right)) badges.paint(painter, right);
  mark.paint(painter, left);
}
