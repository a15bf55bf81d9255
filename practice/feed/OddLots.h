// Orders for less than a board lot, which clients see one by one. They are made up when a client first looks at the
// stock, and come and go from then on.
#pragma once

#include <QTimer>

#include <functional>
#include <map>
#include <random>
#include <vector>

#include "practice/reference/Instruments.h"

struct OddLotOrder {
  quint64 id = 0;
  bool isBuy = true;
  Price price = 0;
  int quantity = 0;
  int broker = 0;
  friend bool operator==(const OddLotOrder&, const OddLotOrder&) = default;
};

class OddLots {
 public:
  using Listener = std::function<void(const Instrument&, const OddLotOrder&)>;
  OddLots(Listener onCome, Listener onGone);

  const std::vector<OddLotOrder>& of(const Instrument& instrument);
  // Adds an order, and returns its id.
  quint64 add(const Instrument& instrument, OddLotOrder order);
  // Removes an order that is traded. False unless it still stands with exactly these terms.
  bool take(const Instrument& instrument, const OddLotOrder& wanted);
  // Adds or removes one order for each of these stocks.
  void stir();
  bool stirsByItself = true;

 private:
  OddLotOrder make(const Instrument& instrument);
  int upTo(int most) { return std::uniform_int_distribution<int>(1, most)(random_); }

  Listener onCome_;
  Listener onGone_;
  std::map<const Instrument*, std::vector<OddLotOrder>> orders_;
  std::mt19937 random_{814};
  quint64 nextId_ = 1;
  QTimer stirring_;
};
