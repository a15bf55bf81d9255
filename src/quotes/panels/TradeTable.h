// The latest trades, the newest on top. A window chooses its columns from those below.
#pragma once

#include "net/records/StockRecords.h"
#include "quotes/panels/QuotePanel.h"
#include "quotes/panels/QuoteTable.h"

struct TradeColumn {
  QuoteTable::Column place;
  QuoteCell (*cell)(const QuoteRecord::Trade&);
};

namespace trades {
extern const TradeColumn kTime, kTimeAndType, kQuantity, kShortQuantity, kPrice, kSide;
}

class TradeTable : public QuoteTable, public QuotePanel {
 public:
  TradeTable(int rows, std::vector<TradeColumn> columns);
  // The grounds of the first, third … trade and of the others.
  void setBands(const QColor& even, const QColor& odd) { bands_ = {even, odd}; }
  void display(const StockQuote& stock, bool isStale) override;

 private:
  const std::vector<TradeColumn> tradeColumns_;
  std::array<QColor, 2> bands_;
};
