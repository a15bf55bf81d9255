// Tells when money has moved on an account. What its holdings are worth changes with every price, and doesn't count.
#pragma once

#include <array>

class CAccountType;
struct ModelChanges;

class MoneyMoves {
 public:
  // Since the last change that it was told of.
  bool hasMoved(const ModelChanges& changes, const CAccountType* account);

 private:
  std::array<double, 3> last_{};
};
