// A line of text as its glyphs. Finding them costs more than drawing them, and a busy list paints the same few names
// over and over: so the latest texts are remembered.
#pragma once

#include <QGlyphRun>

class QPainter;

class ShapedText {
 public:
  // Good until the next call.
  static const ShapedText& of(const QString& text, const QFont& font);

  qreal width() const { return width_; }
  // With the painter's pen.
  void draw(QPainter& painter, QPointF baseline) const;

 private:
  QList<QGlyphRun> runs_;
  qreal width_ = 0, ascent_ = 0;
};
