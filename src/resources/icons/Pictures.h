// Pictures that are more than an icon: the program's mark and what is made with it.
#pragma once

#include <QIcon>
#include <QPainter>
#include <QSize>

struct Picture {
  int id;
  QSize size;
  void (*paint)(QPainter&, const QRectF&);
};

// Null when there is none.
const Picture* findPicture(int id);

QIcon pictureIcon(const Picture& picture);
