#include "orders/ticket/PriceWord.h"

#include <QRegularExpression>

#include "model/records/CSymbol.h"

std::optional<MarketPriceRequestContext> parsePriceWord(const QString& word) {
  static const QRegularExpression grammar(
      QStringLiteral("^(?:(B|S|SH)(BEST|2ND|3RD|4TH|5TH)(BID|ASK)|(B|S)BEST(BIDP|ASKM)([12]))(SEND)?$"));
  const QRegularExpressionMatch match = grammar.match(word);
  if (!match.hasMatch()) return {};
  static const QStringList levels{QStringLiteral("BEST"), QStringLiteral("2ND"), QStringLiteral("3RD"),
                                  QStringLiteral("4TH"), QStringLiteral("5TH")};
  const bool beyondBest = !match.capturedView(4).isEmpty();
  const QString trader = match.captured(beyondBest ? 4 : 1);
  MarketPriceRequestContext key;
  key.Side = trader.left(1);
  key.IsSellHold = trader == u"SH";
  key.IsBid = match.capturedView(beyondBest ? 5 : 3).startsWith(u"BID");
  key.NoOfSpread = beyondBest ? -match.capturedView(6).toInt() : int(levels.indexOf(match.captured(2)));
  key.IsSend = !match.capturedView(7).isEmpty();
  return key;
}

double priceOf(const MarketPriceRequestContext& key, const CSymbol& symbol, double bid, double ask) {
  if ((key.IsBid ? bid : ask) <= 0) return 0;
  const int ticks = key.NoOfSpread;
  // Away from the other side of the book: bids go down, asks up.
  if (key.IsBid) return ticks >= 0 ? symbol.TickDown(bid, ticks) : symbol.TickUp(bid, -ticks);
  return ticks >= 0 ? symbol.TickUp(ask, ticks) : symbol.TickDown(ask, -ticks);
}
