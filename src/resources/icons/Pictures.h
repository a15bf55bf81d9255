// Pictures that are more than an icon: the program's mark and what is made with it. They are painted, and so sharp at
// every size.
//
//   label.setPixmap(Picture::mark.pixmap(label.devicePixelRatio()));
#pragma once

#include <QIcon>
#include <QPainter>
#include <QSize>

struct Picture {
  QSize size;  // at 100 %
  void (*paint)(QPainter&, const QRectF&);

  QIcon icon() const;
  QPixmap pixmap(double devicePixelRatio, double scale = 1) const;

  static const Picture program, banner, mark, badges;
  static const Picture megaHub, infocast;  // providers of quotes
};
