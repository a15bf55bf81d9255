#include "controls/grid/GridTraits.h"

#include "core/Numbers.h"

double shownNumber(QString text) { return leadingDouble(QStringView(text.remove(u','))); }

void NumberTrait::quietZero(CellLook& cell) {
  const bool zero = std::none_of(cell.text.begin(), cell.text.end(), [](QChar c) { return c >= u'1' && c <= u'9'; });
  if (zero) cell.ink = look::kInkSoft;
}

void CGridColumnTraitNum::paint(CellLook& cell) const {
  const double value = shownNumber(cell.text);
  if (value == 0) return NumberTrait::quietZero(cell);
  const QColor& ink = value < 0 ? negative : positive;
  const QColor& ground = value < 0 ? negativeGround : positiveGround;
  if (ink.isValid()) {
    cell.ink = ink;
    cell.weight = QFont::Bold;
    if (ground.isValid()) cell.ground = ground;
  }
}

void SignedTrait::paint(CellLook& cell) {
  const double value = shownNumber(cell.text);
  cell.ground = look::kPaper;
  if (value == 0) return NumberTrait::quietZero(cell);
  cell.weight = QFont::Bold;
  cell.ink = value < 0 ? look::kDown : look::kUp;
  if (value > 0 && !cell.text.startsWith(u'+')) cell.text.prepend(u'+');  // the vendor may have written it
}
