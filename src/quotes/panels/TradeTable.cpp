#include "quotes/panels/TradeTable.h"

#include "quotes/feed/StockQuote.h"

namespace {

using Trade = QuoteRecord::Trade;

QString minuteOf(const Trade& trade) { return QString::asprintf("%02d:%02d", trade.minute / 60, trade.minute % 60); }
QString letter(char code) { return code > ' ' ? QString(QLatin1Char(code)) : QString(); }

QuoteCell sideOf(const Trade& trade) {
  const QColor ink = trade.side == 'A' ? look::kSellText : trade.side == 'B' ? look::kBuyText : look::kInk;
  return {.text = letter(trade.side), .ink = ink, .isBold = true};
}

std::vector<QuoteTable::Column> placesOf(const std::vector<TradeColumn>& columns) {
  std::vector<QuoteTable::Column> places;
  for (const TradeColumn& column : columns) places.push_back(column.place);
  return places;
}

}  // namespace

namespace trades {

const TradeColumn kTime{{46, Qt::AlignLeft}, [](const Trade& t) { return QuoteCell{minuteOf(t)}; }};
const TradeColumn kTimeAndType{{56, Qt::AlignLeft},
                               [](const Trade& t) { return QuoteCell{minuteOf(t) + u' ' + letter(t.type)}; }};
const TradeColumn kQuantity{{76, Qt::AlignRight}, [](const Trade& t) { return QuoteCell{quotedCount(t.quantity)}; }};
const TradeColumn kShortQuantity{{60, Qt::AlignRight},
                                 [](const Trade& t) { return QuoteCell{FormatQuantityShort(t.quantity)}; }};
const TradeColumn kPrice{{72, Qt::AlignRight},
                         [](const Trade& t) { return QuoteCell{quotedPrice(fromThousandths(t.price))}; }};
const TradeColumn kSide{{22, Qt::AlignHCenter}, sideOf};

}  // namespace trades

TradeTable::TradeTable(int rows, std::vector<TradeColumn> columns)
    : QuoteTable(rows, placesOf(columns)), tradeColumns_(std::move(columns)) {}

void TradeTable::display(const StockQuote& stock, bool isStale) {
  setStale(isStale);
  const int count = stock.quote ? int(stock.quote->trades.size()) : 0;
  for (int row = 0; row < rowCount(); ++row)
    for (int column = 0; column < columnCount(); ++column) {
      QuoteCell shown;
      if (row < count) {
        shown = tradeColumns_[size_t(column)].cell(stock.quote->trades[size_t(count - 1 - row)]);
        shown.ground = bands_[size_t(row % 2)];
      }
      setCell(row, column, std::move(shown));
    }
}
