#include "controls/text/CMultiColorStatic.h"

#include <QPainter>

bool CMultiColorStatic::SetRun(int index, const CTextRun& run) {
  if (index < 0 || index > int(runs_.size()) || run.text.isEmpty()) return false;
  if (index == int(runs_.size())) runs_.emplace_back();
  runs_[index] = run;
  changed();
  return true;
}

bool CMultiColorStatic::RemoveRun(int index) {
  if (index < 0 || index >= int(runs_.size())) return false;
  runs_.erase(runs_.begin() + index);
  changed();
  return true;
}

void CMultiColorStatic::RemoveAllRuns() {
  runs_.clear();
  changed();
}

void CMultiColorStatic::SetBackColor(const QColor& colour) {
  background_ = colour;
  update();
}

void CMultiColorStatic::changed() {
  QString line;
  for (const CTextRun& run : runs_) line += run.text;
  setAccessibleName(line);
  updateGeometry();
  update();
}

CTextRun CMultiColorStatic::GetRun(int index) const {
  return index < 0 || index >= int(runs_.size()) ? CTextRun() : runs_[index];
}

QFont CMultiColorStatic::fontOf(const CTextRun& run) const {
  QFont f = font();
  f.setBold(run.bold);
  f.setItalic(run.italic);
  f.setUnderline(run.underline);
  return f;
}

int CMultiColorStatic::runsWidth() const {
  int width = 0;
  for (const CTextRun& run : runs_) width += QFontMetrics(fontOf(run)).horizontalAdvance(run.text);
  return width;
}

void CMultiColorStatic::paintRuns(QPainter& p, int x) const {
  if (background_.isValid()) p.fillRect(rect(), background_);
  for (const CTextRun& run : runs_) {
    p.setFont(fontOf(run));
    const QRect place(x, 0, p.fontMetrics().horizontalAdvance(run.text), height());
    if (run.background.isValid()) p.fillRect(place, run.background);
    p.setPen(run.colour);
    p.drawText(place, Qt::AlignVCenter | Qt::TextSingleLine | Qt::TextDontClip, run.text);
    x += place.width();
  }
}

void CMultiColorStatic::paintEvent(QPaintEvent*) {
  QPainter p(this);
  paintRuns(p, 0);
}
