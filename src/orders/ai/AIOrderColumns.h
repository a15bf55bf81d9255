// The columns of the AI order book.
#pragma once

#include "controls/grid/ColumnSpec.h"

class AIOrderRecord;

namespace AIOrderColumn {
enum Id {
  Copy,
  Symbol,
  SymbolName,
  PricesDown,
  Bid,
  Ask,
  PricesUp,
  ActionSymbol,
  ActionSymbolName,
  Side,
  ActionPriceDown,
  ActionPrice,
  ActionPriceUp,
  Quantity,
  OrderType,
  Cancel,
  Status,
  RefNo,
  Release
};
}  // namespace AIOrderColumn

std::vector<ColumnSpec<AIOrderRecord>> aiOrderColumns();
