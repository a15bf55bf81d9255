// What the style reads off a widget, for painting and for measuring alike. The widget may be null.
#pragma once

#include <QVariant>
#include <QWidget>

#include "look/Look.h"

namespace look {

inline constexpr char kInvalid[] = "invalid";
inline bool isInvalid(const QWidget* w) { return w && w->property(kInvalid).toBool(); }

// Marks grow with the text beside them.
inline int textSize(const QWidget* w) {
  const int pixels = w ? w->font().pixelSize() : 0;
  return pixels > 0 ? std::min(pixels, 24) : kSizes[0].text;
}

}  // namespace look
