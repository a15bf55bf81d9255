// Draws figures such as "1,234.500" and "12.3K" straight from their glyphs. Figures need no text shaping, which would
// take most of the time that a screen full of moving prices costs.
#pragma once

#include <QGlyphRun>

#include <array>

class QPainter;

class FigureGlyphs {
 public:
  FigureGlyphs() = default;
  explicit FigureGlyphs(const QFont& font);

  // False when the text has a character that no figure has: use QPainter::drawText for it.
  bool canDraw(QStringView text) const;
  qreal widthOf(QStringView figure) const;
  // With the painter's pen.
  void draw(QPainter& painter, QPointF baseline, QStringView figure) const;

 private:
  struct Glyph {
    quint32 index = 0;  // 0: none
    qreal advance = 0;
  };
  std::array<Glyph, 128> glyphs_{};
  mutable QGlyphRun run_;  // has the font
};
