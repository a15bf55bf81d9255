// A line of text as glyphs. To find the glyphs costs more than to draw them, and a busy list paints the same few names
// over and over: so the latest texts are kept.
#pragma once

#include <QGlyphRun>

class QPainter;

class ShapedText {
 public:
  // The reference is valid until the next call.
  static const ShapedText& of(const QString& text, const QFont& font);

  qreal width() const { return width_; }
  // With the painter's pen.
  void draw(QPainter& painter, QPointF baseline) const;

 private:
  QList<QGlyphRun> runs_;
  qreal width_ = 0, ascent_ = 0;
};
