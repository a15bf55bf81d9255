// A stock's figures of the day, each beside its label. A window lists the rows that it wants: see DayFigures.h.
#pragma once

#include <functional>

#include "quotes/panels/QuotePanel.h"
#include "quotes/panels/QuoteTable.h"

struct FigureRow {
  int labelId = 0;  // 0: the row is empty
  QuoteCell (*cell)(const StockQuote&) = nullptr;
  // The price that a click on the row stands for; not set where it is none.
  double (*price)(const StockQuote&) = nullptr;
  bool isBaseOfChange = false;  // an alert on it watches the change from that price
};

class SummaryTable : public QuoteTable, public QuotePanel {
 public:
  // The rows may depend on the stock's state, such as an auction. Unused rows stay empty.
  using Rows = std::function<std::vector<FigureRow>(const StockQuote&)>;
  SummaryTable(int rowCount, Rows rows);

  void display(const StockQuote& stock, bool isStale) override;
  const FigureRow& figureAt(int row) const { return shown_[size_t(row)]; }

 private:
  const Rows rowsOf_;
  std::vector<FigureRow> shown_;
};
