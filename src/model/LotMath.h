// Quantities in lots. An instrument without a lot size trades by the piece.
#pragma once

// The upper limit of quantities. A double holds every whole number below it exactly.
inline constexpr double kLargestQuantity = 1e12;

bool isWholeLots(double quantity, int lotSize);
double downToWholeLots(double quantity, int lotSize);
// One lot more or less. `lotDown` never goes down to 0.
double lotUp(double quantity, int lotSize);
double lotDown(double quantity, int lotSize);
// Appends zeros to the quantity, as keys such as "000" do.
double timesPowerOfTen(double quantity, int zeros);
