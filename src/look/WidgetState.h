// Properties of a widget that the style needs for painting and for measuring. The widget may be null.
#pragma once

#include <QVariant>
#include <QWidget>

#include "look/Look.h"

namespace look {

inline constexpr char kInvalid[] = "invalid";
inline bool isInvalid(const QWidget* w) { return w && w->property(kInvalid).toBool(); }

// The size of the text beside a check mark or an arrow, which is as large as the text.
inline int textSize(const QWidget* w) {
  const int pixels = w ? w->font().pixelSize() : 0;
  return pixels > 0 ? std::min(pixels, 24) : kSizes[0].text;
}

}  // namespace look
