#include "resources/icons/Pictures.h"

#include <algorithm>

#include "look/Look.h"

namespace {

// The letter that stands for the program: two uprights and a bar, all equally thick.
void paintLetter(QPainter& p, const QRectF& r, double thick, const QColor& colour) {
  p.fillRect(QRectF(r.left(), r.top(), thick, r.height()), colour);
  p.fillRect(QRectF(r.right() - thick, r.top(), thick, r.height()), colour);
  p.fillRect(QRectF(r.left(), r.center().y() - thick / 2, r.width(), thick), colour);
}

// The letter with the name beside it, 150 wide and 36 high.
void paintMark(QPainter& p, const QPointF& at) {
  paintLetter(p, {at, QSizeF(26, 36)}, 4, look::kZoneA.caption);
  p.setPen(look::kInk);
  p.setFont(look::font(30, QFont::Light));
  p.drawText(at + QPointF(42, 30), QStringLiteral("Halvex"));
}

void paintPlate(QPainter& p, const QRectF& r, const QString& name) {
  p.fillRect(r, look::kPaper);
  p.setPen(look::kInk);
  p.setFont(look::font(18, QFont::Bold));
  p.drawText(r, Qt::AlignCenter, name);
}

// Four pale medals on their ribbons.
void paintBadges(QPainter& p, const QRectF& r) {
  p.save();
  p.setRenderHint(QPainter::Antialiasing);
  p.translate(r.right() - 3.5 * 40 - 8, r.bottom() - 28);
  for (int medal = 0; medal < 4; ++medal, p.translate(40, 0)) {
    p.setPen(Qt::NoPen);
    p.setBrush(look::kHeader);
    p.drawPolygon(QPolygonF({{-8, 0}, {8, 0}, {8, 24}, {0, 18}, {-8, 24}}));
    p.setPen(QPen(look::kPaper, 1.5));
    p.drawEllipse(QPointF(), 14, 14);
    look::drawIcon(p, QRectF(-8, -8.5, 16, 16), look::Icon::Star, look::kPaper);
  }
  p.restore();
}

}  // namespace

const Picture Picture::program{{32, 32}, [](QPainter& p, const QRectF& r) {
                                 p.fillRect(r, look::kZoneA.caption);
                                 paintLetter(p, r.adjusted(8, 6, -8, -6), 4, look::kPaper);
                               }};
const Picture Picture::banner{{400, 160}, [](QPainter& p, const QRectF& r) {
                                p.fillRect(r, look::kBanner);
                                paintMark(p, r.topLeft() + QPointF(16, 18));
                              }};
const Picture Picture::mark{{202, 66},
                            [](QPainter& p, const QRectF& r) { paintMark(p, r.topLeft() + QPointF(16, 15)); }};
const Picture Picture::badges{{241, 74}, paintBadges};
// The providers' names, not their logos.
const Picture Picture::megaHub{{120, 32}, [](QPainter& p, const QRectF& r) { paintPlate(p, r, "MegaHub"); }};
const Picture Picture::infocast{{120, 32}, [](QPainter& p, const QRectF& r) { paintPlate(p, r, "Infocast"); }};

// Scales the picture to fit. Its background fills the whole icon.
QIcon Picture::icon() const {
  return look::paintedIcon([this](QPainter& p, const QRect& r, QIcon::Mode) {
    const double scale = std::min(double(r.width()) / size.width(), double(r.height()) / size.height());
    p.save();
    p.setRenderHint(QPainter::Antialiasing);
    p.translate(r.topLeft());
    p.scale(scale, scale);
    paint(p, QRectF({}, QSizeF(r.size()) / scale));
    p.restore();
  });
}

QPixmap Picture::pixmap(double devicePixelRatio, double scale) const {
  return icon().pixmap(size * scale, devicePixelRatio);
}
