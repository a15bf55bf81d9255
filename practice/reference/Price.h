// A price in ten-thousandths of the currency: whole numbers, so that ticks add up exactly.
#pragma once

#include <QString>

#include <cmath>

using Price = qint64;

inline constexpr Price PriceUnit = 10000;

inline Price toPrice(double value) { return std::llround(value * PriceUnit); }
inline Price toPrice(const QString& text) { return toPrice(text.toDouble()); }
inline double toDouble(Price price) { return double(price) / PriceUnit; }
inline QString toText(Price price) { return QString::number(toDouble(price), 'f', 4); }
