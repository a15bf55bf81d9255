// Adds up what was bought and sold, in one currency.
//
// Each currency is converted once, and rounded to cents: so all windows come to the same sum, in whatever order they
// add.
#pragma once

#include <array>
#include <map>

#include "core/Format.h"

class TurnoverSum {
 public:
  void add(double exchangeRate, bool isBuy, double amount) { sums_[exchangeRate][isBuy] += amount; }

  double bought() const { return total(true); }
  double sold() const { return total(false); }

 private:
  double total(bool isBuy) const {
    double sum = 0;
    for (const auto& [rate, amounts] : sums_) sum += RoundToDecimals(rate * RoundToDecimals(amounts[isBuy], 2), 2);
    return sum;
  }

  std::map<double, std::array<double, 2>> sums_;
};
