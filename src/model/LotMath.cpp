#include "model/LotMath.h"

#include <algorithm>
#include <cmath>

namespace {

double lot(int lotSize) { return std::max(lotSize, 1); }
double whole(double quantity) { return std::trunc(std::clamp(quantity, 0.0, kLargestQuantity)); }

}  // namespace

bool isWholeLots(double quantity, int lotSize) { return std::fmod(whole(quantity), lot(lotSize)) == 0; }

double downToWholeLots(double quantity, int lotSize) {
  return std::floor(whole(quantity) / lot(lotSize)) * lot(lotSize);
}

double lotUp(double quantity, int lotSize) { return std::min(whole(quantity) + lot(lotSize), kLargestQuantity); }

double lotDown(double quantity, int lotSize) {
  const double less = whole(quantity) - lot(lotSize);
  return less > 0 ? less : quantity;
}

double timesPowerOfTen(double quantity, int zeros) {
  return std::min(quantity * std::pow(10, zeros), kLargestQuantity);
}
