// The steps in which the prices of an instrument move: bands of `data/spreads.tsv`, each with its own step.
#pragma once

#include <QString>

#include <vector>

#include "practice/reference/Price.h"

class TickTable {
 public:
  static const TickTable& get(const QString& exchange, const QString& code);

  bool isValid(Price price) const;
  // The next valid price above and below; the table's ends stay where they are.
  Price up(Price price, int steps = 1) const;
  Price down(Price price, int steps = 1) const;
  // How many steps lie between two prices, at most `limit`.
  int stepsBetween(Price a, Price b, int limit) const;

 private:
  struct Band {
    Price from, to, step;
  };
  Price oneUp(Price price) const;
  Price oneDown(Price price) const;

  std::vector<Band> bands_;
};
