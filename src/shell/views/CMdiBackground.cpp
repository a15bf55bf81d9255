#include "shell/views/CMdiBackground.h"

#include <QPainter>

#include "look/Look.h"
#include "resources/icons/Pictures.h"

void CMdiBackground::say(const QString& lines) {
  lines_ = lines;
  viewport()->update();
}

void CMdiBackground::paintDesktop(QPainter& painter, const QRect& desktop) {
  painter.setPen(look::kInkSoft);
  painter.drawText(desktop, Qt::AlignCenter, lines_);

  constexpr int margin = 5, belowBadges = 16;
  const Picture &mark = Picture::mark, &badges = Picture::badges;
  QRect left({}, mark.size), right({}, badges.size);
  left.moveBottomLeft(desktop.bottomLeft() + QPoint(margin, -margin));
  right.moveBottomRight(desktop.bottomRight() - QPoint(margin, belowBadges));
  if (!left.intersects(right)) badges.paint(painter, right);
  mark.paint(painter, left);
}
