// All chance of a run comes from one seed.
#pragma once

#include <QRandomGenerator>

#include <iterator>

class Dice {
 public:
  explicit Dice(quint32 seed) : random_(seed) {}

  int below(int limit) { return limit > 0 ? int(random_.bounded(limit)) : 0; }
  bool chance(int percent) { return below(100) < percent; }
  template <class List>
  auto oneOf(const List& list) {
    return *std::next(std::begin(list), below(int(std::size(list))));
  }

 private:
  QRandomGenerator random_;
};
