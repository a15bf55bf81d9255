// What the market shows of one instrument at a moment.
#pragma once

#include <array>
#include <deque>
#include <vector>

#include "practice/reference/Price.h"

struct Quote {
  static constexpr size_t Depth = 10;
  // All orders at one price. The first level is the best; each further one is a step away.
  struct Level {
    qint64 quantity = 0;
    int orders = 0;
    std::vector<int> brokers;  // whose orders they are, the first in the queue first
  };
  struct Trade {
    int minute = 0;  // of the day
    qint64 quantity = 0;
    Price price = 0;
    char side = 'B';  // 'B': a buyer took the ask; 'A': a seller took the bid
  };

  Price last = 0;
  Price bid = 0;
  Price ask = 0;
  Price open = 0;
  Price high = 0;
  Price low = 0;
  std::array<Level, Depth> bids;
  std::array<Level, Depth> asks;
  qint64 volume = 0;
  double turnover = 0;
  std::deque<Trade> trades;  // the newest comes last
};
