// The smaller parts of order pads, in their sizes at zoom level S.
#pragma once

#include <QLabel>

class CButtonToolTip;
class CFloatEdit;

namespace pad {

inline constexpr int kCodeWidth = 62;
inline constexpr int kNumberWidth = 104;

void styleNumber(CFloatEdit& edit, int decimals, int width = kNumberWidth);
// A lock, a step and the like.
void makeSquare(QWidget& button);
// At the foot of a pad. `decides`: it places the order, and says so in large type.
void makeLarge(CButtonToolTip& button, bool decides);
// A figure or a name to read.
void styleValue(QLabel& value, QFont::Weight weight = QFont::Medium, Qt::Alignment alignment = Qt::AlignRight);

}  // namespace pad
