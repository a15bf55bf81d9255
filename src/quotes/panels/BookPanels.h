// One side of the market: its best price, how much is wanted at each tick, and who waits there.
#pragma once

#include "quotes/feed/StockQuote.h"
#include "quotes/panels/QuotePanel.h"
#include "quotes/panels/QuoteTable.h"

class FormTexts;
class QBoxLayout;

QColor inkOf(BookSide side);
// Panels one below the other, under a heading. The last one takes what room there is to spare.
QBoxLayout* bookColumn(FormTexts& texts, int headingId, std::initializer_list<QWidget*> panels);

// The best price in large figures. Its colours are inverted for a moment after a change.
class BestPrice : public QuoteTable, public QuotePanel {
  Q_OBJECT
 public:
  explicit BestPrice(BookSide side);
  void display(const StockQuote& stock, bool isStale) override;
  const QString& text() const { return cell(0, 0).text; }

 private:
  const BookSide side_;
};

// Shares and orders at each level. See StockQuote::priceAtLevel for its price.
class DepthTable : public QuoteTable, public QuotePanel {
 public:
  DepthTable(BookSide side, int levels);
  void display(const StockQuote& stock, bool isStale) override;

 private:
  const BookSide side_;
};

struct QueueCell {
  int broker = 0;
  QString text;
  bool isSpread = false;  // no broker, but how many ticks away the next ones are
  bool isOwn = false;     // one of the brokerage's own numbers
};
void FormatBrokerCell(QueueCell& cell);

// The first forty in the queue, column after column.
class QueueTable : public QuoteTable, public QuotePanel {
 public:
  // `ownNameId`: the text that stands for the brokerage's own numbers; 0 leaves them as they are.
  QueueTable(BookSide side, int rows, int columns, int ownNameId = 0);
  void display(const StockQuote& stock, bool isStale) override;

 private:
  QuoteCell cellOf(const QuoteRecord::Queued& entry) const;

  const BookSide side_;
  const int ownNameId_;
};
