// Moves the prices: step by step, a few instruments at a time, around the closing prices of the day before.
//
// The same seed gives the same market. While frozen, prices change only by `trade` and `move`.
#pragma once

#include <QTimer>

#include <functional>
#include <random>
#include <vector>

#include "practice/reference/Calendar.h"
#include "practice/reference/Instruments.h"

// An index, which order conditions and mini quotes follow.
struct MarketIndex {
  QString name;
  double close = 0;
  double value = 0;
};

class PriceMaker {
 public:
  PriceMaker(Instruments& instruments, const Calendar& calendar);

  void start() { ticking_.start(); }
  void freeze(bool isFrozen) { isFrozen_ = isFrozen; }
  bool isFrozen() const { return isFrozen_; }
  void seed(quint32 seed) { random_.seed(seed); }
  // How many times faster than a real market. Also used while a day is replayed.
  void setPace(double pace);

  // Makes a trade at this price, which bid and ask follow.
  void trade(Instrument& instrument, Price price, qint64 quantity, char side);
  void move(Instrument& instrument, Price price) { trade(instrument, price, qint64(instrument.lotSize), 'B'); }
  // Moves every instrument that is due by one step.
  void tick();
  // Makes up the trades of some hours before the start, without reporting them.
  void playMorning();
  // Makes today's last prices the closing prices, and clears the figures of the day.
  void endDay(bool isAmerican);

  // The other side of a trade.
  QString anyBroker() { return QString::number(brokers_[size_t(chance(int(brokers_.size())) - 1)]); }

  const std::vector<MarketIndex>& indices() const { return indices_; }
  // Null when there is no such index.
  const MarketIndex* index(const QString& name) const;

  // Called after each change of an instrument's quote, in the order in which they were added.
  void onChange(std::function<void(Instrument&)> listener) { listeners_.push_back(std::move(listener)); }

 private:
  void openDay(Instrument& instrument);
  void fillDepth(Instrument& instrument);
  void stir(Instrument& instrument);
  void updateIndices();
  int chance(int oneIn) { return std::uniform_int_distribution<int>(1, oneIn)(random_); }
  qint64 someLots(const Instrument& instrument);
  void changed(Instrument& instrument);

  Instruments& instruments_;
  const Calendar& calendar_;
  std::mt19937 random_{20261228};
  std::vector<int> brokers_;
  std::vector<MarketIndex> indices_;
  std::vector<std::function<void(Instrument&)>> listeners_;
  QTimer ticking_;
  bool isFrozen_ = false;
  int minutesAgo_ = 0;  // how long ago a trade of `playMorning` is
};
