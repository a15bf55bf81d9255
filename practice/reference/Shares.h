// Quantities, which for some shares of the United States are fractions with five decimals.
#pragma once

#include <cmath>

#include "core/Format.h"

inline constexpr int kShareDecimals = 5;

// After a sum or a difference, so that whoever sells all they hold is left with nothing, and an order that has got all
// its shares is filled: it is the very number that its decimals read as.
inline double exactShares(double quantity) {
  const double parts = std::pow(10.0, kShareDecimals);
  return std::round(quantity * parts) / parts;
}

inline QString sharesText(double quantity) {
  const double exact = exactShares(quantity);
  return fixedText(exact, exact == std::floor(exact) ? 0 : kShareDecimals);
}
