#include "orders/entry/PadParts.h"

#include "controls/button/CButtonToolTip.h"
#include "controls/edit/CFloatEdit.h"
#include "look/Look.h"

namespace pad {
namespace {
constexpr int kLargeHeight = 40;
constexpr int kLargeWord = 15;
}  // namespace

void styleNumber(CFloatEdit& edit, int decimals, int width) {
  edit.setDecimals(decimals);
  edit.setFont(look::font(look::kSizes[0].figure, QFont::Bold));
  edit.setFixedWidth(width);
}

void makeSquare(QWidget& button) { button.setFixedSize(look::kSizes[0].field, look::kSizes[0].field); }

void makeLarge(CButtonToolTip& button, bool decides) {
  button.setFixedHeight(kLargeHeight);
  button.setFont(decides ? look::font(kLargeWord, QFont::Bold) : look::font(look::kSizes[0].text));
}

void styleValue(QLabel& value, QFont::Weight weight, Qt::Alignment alignment) {
  value.setTextFormat(Qt::PlainText);
  value.setFont(look::font(look::kSizes[0].text, weight));
  value.setAlignment(alignment | Qt::AlignVCenter);
}

}  // namespace pad
