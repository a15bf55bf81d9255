#include "quotes/feed/StockQuote.h"

#include "core/Format.h"
#include "model/InstrumentKey.h"
#include "model/storages/CMainStorage.h"

void StockQuote::take(QuoteRecord newest, std::chrono::seconds now) {
  UpdatePriceTrend(nominal, newest.nominal, now);
  UpdatePriceTrend(high, newest.high, now);
  UpdatePriceTrend(low, newest.low, now);
  UpdatePriceTrend(indicative, newest.indicativePrice, now);
  UpdatePriceTrend(bid, newest.bid, now);
  UpdatePriceTrend(ask, newest.ask, now);
  quote = std::move(newest);
}

bool StockQuote::expire(std::chrono::seconds now) {
  bool hasEnded = false;
  for (PriceTrend* trend : {&nominal, &high, &low, &indicative}) hasEnded |= expireTrend(*trend, kFigureFlash, now);
  for (PriceTrend* trend : {&bid, &ask}) hasEnded |= expireTrend(*trend, kBestPriceFlash, now);
  return hasEnded;
}

double StockQuote::priceAtLevel(BookSide side, int level) const {
  const double price = fromThousandths(best(side).last);
  if (price == 0 || level == 0) return price;
  const QString table = stock ? QString::number(int(stock->spreadTable)) : symbol ? symbol->SpreadTableCode : QString();
  const auto move = side == BookSide::Bid ? TickDownOnTable : TickUpOnTable;
  return move(table, QStringLiteral("HKG"), price, level);
}

double StockQuote::previousClose() const {
  if (stock && stock->previousClose != 0) return stock->previousClose;
  return symbol ? symbol->ClosingPrice : 0;
}

double StockQuote::lotSize() const {
  if (stock && stock->lotSize != 0) return stock->lotSize;
  return symbol ? symbol->LotSize : 0;
}

std::optional<double> StockQuote::change() const {
  if (previousClose() == 0 || nominal.last == 0) return {};
  return fromThousandths(nominal.last) - previousClose();
}

QString normalHongKongCode(const QString& typed) {
  const QString code = InstrumentKey::typed(typed, {}).code;
  return code.isEmpty() ? code : code.rightJustified(5, u'0', true);
}

const CSymbol* loadOrAskFor(const QString& code, const QString& exchange) {
  if (code.isEmpty()) return nullptr;
  CSymbolStorage& symbols = theModel().symbols;
  const CSymbol* symbol = symbols.GetSymbol(code, exchange);
  if (!symbol) symbols.RequestSymbol(code, exchange);
  return symbol;
}

QString FormatQuantityShort(qint64 quantity) {
  if (quantity < 10'000) return QString::number(quantity);
  if (quantity < 1'000'000) return fixedText(double(quantity) / 1e3, 1) + u'K';
  return fixedText(double(quantity) / 1e6, 2) + u'M';
}

QString quotedPrice(double price) { return FormatNumber(price, 3, true); }
QString quotedCount(double number) { return FormatNumber(number, 0, true); }
