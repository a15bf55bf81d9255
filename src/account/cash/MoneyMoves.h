// Tells when the cash or the buying power of an account has changed. Its market value, which changes with every price,
// doesn't count.
#pragma once

#include <array>
#include <optional>

class CAccountType;
struct ModelChanges;

class MoneyMoves {
 public:
  // True when the cash or the buying power differs from that at the last call. Also true for the first figures.
  bool hasMoved(const ModelChanges& changes, const CAccountType* account);

 private:
  std::optional<std::array<double, 3>> last_;
};
