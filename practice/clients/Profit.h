// What an account has made with one instrument, line by line. Shares are counted at their average cost, fees left out.
#pragma once

#include <vector>

#include "practice/clients/Ledger.h"

struct ProfitLine {
  // The numbers are those that clients know the types by.
  enum Type { Start = 1, End = 2, Buy = 3, Sell = 4, Dividend = 5, Offset = 6, Reset = 8, SharesIn = 9 };

  Type type = Start;
  QDate date;
  double bought = 0, sold = 0;  // quantities
  double price = 0;             // of those; in the last line, the market's
  double compensation = 0;      // by which an offset changes the cost of the holding
  double fees = 0, dividend = 0;
  double gain = 0;  // of this line alone

  // After this line
  double quantity = 0, averageCost = 0, total = 0;
};

struct ProfitQuestion {
  QDate from, to;
  bool startsAnewWhenSoldOut = false;
};

// From what was held at the start to the value of what is left. Empty when nothing was held or traded.
std::vector<ProfitLine> profitLines(const Ledger& ledger, const Account& account, const Instrument& instrument,
                                    const ProfitQuestion& question);
