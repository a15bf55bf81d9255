#include "quotes/panels/SummaryTable.h"

#include "model/ModelHost.h"

SummaryTable::SummaryTable(int rowCount, Rows rows)
    : QuoteTable(rowCount, {{114, Qt::AlignLeft}, {92, Qt::AlignRight}}),
      rowsOf_(std::move(rows)),
      shown_(size_t(rowCount)) {
  setFocusPolicy(Qt::TabFocus);
}

void SummaryTable::display(const StockQuote& stock, bool isStale) {
  setStale(isStale);
  shown_ = rowsOf_(stock);
  shown_.resize(size_t(rowCount()));
  for (int row = 0; row < rowCount(); ++row) {
    const FigureRow& figure = figureAt(row);
    const QString label = figure.labelId ? textOf(figure.labelId) : QString();
    setCell(row, 0, {.text = label, .ink = look::kInkSoft, .ground = look::kWindow});
    setCell(row, 1, figure.cell ? figure.cell(stock) : QuoteCell());
  }
}
