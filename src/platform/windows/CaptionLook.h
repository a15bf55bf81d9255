// How the captions of frames and dialogs are drawn.
#pragma once

#include <QPainter>
#include <QWidget>

#include "look/Look.h"

namespace platform {

constexpr int kCaptionButton = 21;

struct CaptionLook {
  CaptionLook(const look::ZoneColours& colours, bool isActive);

  static QFont font(const QWidget& caption);
  void drawTitle(QPainter& painter, const QWidget& caption, const QRect& place, const QString& title) const;
  void drawChosen(QPainter& painter, const QRect& button) const;  // behind a button that is pressed or pointed at
  static void drawCross(QPainter& painter, const QRect& button, const QColor& colour);

  QColor ground, text, chosen;
};

}  // namespace platform
