// Quantities, which for some shares of the United States are fractions with five decimals.
#pragma once

#include <cmath>

#include "core/Format.h"

inline constexpr int kShareDecimals = 5;

// Rounds a sum or difference to the decimals of quantities, so that a client who sells all shares has exactly 0 left,
// and a filled order exactly its quantity.
inline double exactShares(double quantity) {
  const double parts = std::pow(10.0, kShareDecimals);
  return std::round(quantity * parts) / parts;
}

inline QString sharesText(double quantity) {
  const double exact = exactShares(quantity);
  return fixedText(exact, exact == std::floor(exact) ? 0 : kShareDecimals);
}
