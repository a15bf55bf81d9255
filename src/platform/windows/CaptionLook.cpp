#include "platform/windows/CaptionLook.h"

namespace platform {

CaptionLook::CaptionLook(const look::ZoneColours& colours, bool isActive)
    : ground(isActive ? colours.caption : colours.captionAtRest),
      text(isActive ? look::kPaper : look::kInkSoft),
      chosen(isActive ? look::kPaper : look::kInk) {
  chosen.setAlpha(isActive ? 60 : 30);
}

QFont CaptionLook::font(const QWidget& caption) {
  QFont font = caption.font();
  font.setPixelSize(look::kSizes[0].text);
  font.setWeight(QFont::Medium);
  return font;
}

void CaptionLook::drawTitle(QPainter& painter, const QWidget& caption, const QRect& place, const QString& title) const {
  painter.setFont(font(caption));
  painter.setPen(text);
  painter.drawText(place, Qt::AlignVCenter | Qt::AlignLeft | Qt::TextSingleLine,
                   painter.fontMetrics().elidedText(title, Qt::ElideRight, place.width()));
}

void CaptionLook::drawChosen(QPainter& painter, const QRect& button) const {
  painter.save();
  painter.setRenderHint(QPainter::Antialiasing);
  painter.setPen(Qt::NoPen);
  painter.setBrush(chosen);
  painter.drawRoundedRect(QRectF(button).adjusted(1, 2, -1, -3), 2, 2);
  painter.restore();
}

void CaptionLook::drawCross(QPainter& painter, const QRect& button, const QColor& colour) {
  const QPoint middle = button.center();
  look::drawIcon(painter, QRectF(middle.x() - 6, middle.y() - 6, 13, 13), look::Icon::Cancel, colour);
}

}  // namespace platform
