// Tells when money has moved on an account. What its holdings are worth changes with every price, and doesn't count.
#pragma once

#include <array>
#include <optional>

class CAccountType;
struct ModelChanges;

class MoneyMoves {
 public:
  // Since the last change that it was told of; also at the first one, as nobody knows what was before.
  bool hasMoved(const ModelChanges& changes, const CAccountType* account);

 private:
  std::optional<std::array<double, 3>> last_;
};
