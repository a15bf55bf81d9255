// The columns of one side of the odd-lot book.
#pragma once

#include "controls/grid/ColumnSpec.h"
#include "quotes/oddlot/OddLotBook.h"

inline constexpr int kOddLotButtonColumn = 0;

using OddLotTest = std::function<bool(const COddLotItem&)>;
// `canTrade`: its button is alive. `isWithinLimits`: its price stands out. `isStale`: it may have gone.
std::vector<ColumnSpec<COddLotItem>> oddLotColumns(BookSide side, OddLotTest canTrade, OddLotTest isWithinLimits,
                                                   OddLotTest isStale);
