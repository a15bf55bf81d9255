// Draws figures such as "1,234.500" and "12.3K" straight from their glyphs. They need none of the shaping that words
// do, and that is most of what a screen full of moving prices would cost.
#pragma once

#include <QGlyphRun>

#include <array>

class QPainter;

class FigureGlyphs {
 public:
  FigureGlyphs() = default;
  explicit FigureGlyphs(const QFont& font);

  // False for a text with any other character in it: that one is for QPainter::drawText.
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
