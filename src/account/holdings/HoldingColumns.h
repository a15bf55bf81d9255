// The columns of the two lists of holdings.
#pragma once

#include "account/holdings/HoldingFigures.h"
#include "controls/grid/ColumnSpec.h"

using HoldingColumns = std::vector<ColumnSpec<CInstrumentBalance>>;

// In both lists the button that sells comes first, and the column after it is the one that they are sorted by at first.
inline constexpr int kSellColumn = 0, kFirstSortColumn = 1;

// `rowOf` tells where a holding stands on screen, which decides whether its figures are delayed.
HoldingColumns hongKongHoldingColumns(std::function<int(const CInstrumentBalance&)> rowOf, ChangeLevels levels);
HoldingColumns globalHoldingColumns();
