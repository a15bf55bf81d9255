#include "shell/views/CMdiBackground.h"

#include <QPainter>

#include "resources/icons/Pictures.h"

void CMdiBackground::paintDesktop(QPainter& painter, const QRect& desktop) {
  painter.fillRect(desktop, look::kPaper);
  constexpr int mark = 475, margin = 5;
  if (const Picture* picture = findPicture(mark)) {
    const QPointF corner(desktop.left() + margin, desktop.bottom() + 1 - margin - picture->size.height());
    picture->paint(painter, QRectF(corner, picture->size));
  }
}
