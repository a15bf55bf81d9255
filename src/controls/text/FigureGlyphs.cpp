#include "controls/text/FigureGlyphs.h"

#include <QFontMetricsF>
#include <QPainter>
#include <QRawFont>
#include <QVarLengthArray>

FigureGlyphs::FigureGlyphs(const QFont& font) {
  const QString characters = QStringLiteral("0123456789.,+-%():/ KMs");
  const QRawFont face = QRawFont::fromFont(font);
  const QList<quint32> indexes = face.isValid() ? face.glyphIndexesForString(characters) : QList<quint32>();
  if (indexes.size() != characters.size()) return;
  const QFontMetricsF metrics(font);
  for (qsizetype i = 0; i < characters.size(); ++i)
    glyphs_[characters[i].unicode()] = {indexes[i], metrics.horizontalAdvance(characters[i])};
  run_.setRawFont(face);
}

bool FigureGlyphs::canDraw(QStringView text) const {
  for (const QChar c : text)
    if (c.unicode() >= glyphs_.size() || glyphs_[c.unicode()].index == 0) return false;
  return true;
}

qreal FigureGlyphs::widthOf(QStringView figure) const {
  qreal width = 0;
  for (const QChar c : figure) width += glyphs_[c.unicode()].advance;
  return width;
}

void FigureGlyphs::draw(QPainter& painter, QPointF baseline, QStringView figure) const {
  QVarLengthArray<quint32, 32> indexes;
  QVarLengthArray<QPointF, 32> places;
  for (const QChar c : figure) {
    indexes.append(glyphs_[c.unicode()].index);
    places.append(baseline);
    baseline.rx() += glyphs_[c.unicode()].advance;
  }
  run_.setRawData(indexes.data(), places.data(), int(indexes.size()));
  painter.drawGlyphRun({}, run_);
}
