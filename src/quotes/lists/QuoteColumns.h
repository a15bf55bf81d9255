// The columns of the lists of quotes.
#pragma once

#include "controls/grid/ColumnSpec.h"
#include "model/Zone.h"
#include "quotes/lists/CMultiQuoteItem.h"

namespace quoteColumn {

enum Id {
  Action,
  Symbol,
  Name,
  Nominal,
  Bid,
  Ask,
  BidQueue,
  AskQueue,
  PreviousClose,
  Change,
  ChangePercent,
  Open,
  ClosingPrice,
  High,
  Low,
  Volume,
  Turnover
};

std::vector<ColumnSpec<CMultiQuoteItem>> all(Zone zone);
std::vector<ColumnSpec<CMultiQuoteItem>> ofMainland();

}  // namespace quoteColumn
