#include "controls/text/ShapedText.h"

#include <QPainter>
#include <QTextLayout>

const ShapedText& ShapedText::of(const QString& text, const QFont& font) {
  constexpr qsizetype mostKnown = 1000;
  // Never destroyed: fonts must not be freed after the application object.
  static auto& known = *new QHash<std::pair<QString, QFont>, ShapedText>;
  const std::pair key(text, font);
  if (const auto found = known.constFind(key); found != known.cend()) return *found;

  if (known.size() >= mostKnown) known.clear();
  QTextLayout layout(text, font);
  QTextOption option;
  option.setFlags(QTextOption::IncludeTrailingSpaces);
  layout.setTextOption(option);
  layout.setCacheEnabled(true);
  layout.beginLayout();
  const QTextLine line = layout.createLine();
  layout.endLayout();
  ShapedText& shaped = known[key];
  shaped.runs_ = line.glyphRuns();
  shaped.width_ = line.naturalTextWidth();
  shaped.ascent_ = line.ascent();
  return shaped;
}

void ShapedText::draw(QPainter& painter, QPointF baseline) const {
  for (const QGlyphRun& run : runs_) painter.drawGlyphRun(baseline - QPointF(0, ascent_), run);
}
