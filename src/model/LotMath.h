// Quantities in lots. An instrument without a lot size trades by the piece.
#pragma once

// Nobody trades more at once; below it every whole number is exact.
inline constexpr double kLargestQuantity = 1e12;

bool isWholeLots(double quantity, int lotSize);
double downToWholeLots(double quantity, int lotSize);
// One lot more or less; never down to nothing.
double lotUp(double quantity, int lotSize);
double lotDown(double quantity, int lotSize);
// What a key such as "000" makes of it.
double timesPowerOfTen(double quantity, int zeros);
