// A market that sends 20,000 quote records a second.
//
// Each price spells the millisecond of its sending, so what is painted tells how old it is.
#pragma once

#include "bench/Report.h"
#include "model/GreyMarket.h"
#include "net/records/OddLotRecords.h"
#include "net/records/StockRecords.h"
#include "net/records/UsQuoteRecords.h"
#include "practice/MarketThread.h"
#include "quotes/panels/CodeEdit.h"
#include "tests/support/MarketOrders.h"

inline const Stopwatch sinceStart;
constexpr quint32 kFirstPrice = 100'000;  // thousandths
constexpr int kUsRows = 500, kConnectRows = 10;

// The twenty records of each millisecond: one for each code, and so many for the mart and the two lists.
struct QuoteMix {
  std::vector<int> miniCodes, oddLotCodes;
  int mart = 0, connect = 0, us = 0;
};

inline QString usSymbol(int row) { return QStringLiteral("S%1").arg(row); }

// Before the logon: puts them into the user's two lists.
inline void listFloodedStocks(PracticeMarket& market) {
  QStringList usSymbols;
  for (int row = 0; row < kUsRows; ++row) usSymbols << usSymbol(row);
  auto& settings = market.settings.of(kDemoAccount);
  settings["HV_MULTIQUOTE_1"] = "1,2,3,4,5,6,7,8,9,10";
  settings["HV_USQUOTE_1"] = usSymbols.join(u',');
}

// When the lists are open.
inline void announceFloodedStocks(PracticeMarket& market) {
  for (int code = 1; code <= kConnectRows; ++code)
    market.feed.sendToAll(writeRecord(StockRecord{.code = QString::number(code), .previousClose = 100}, 'B'));
  for (int row = 0; row < kUsRows; ++row) market.feed.sendToAll(writeRecord(UsSymbolRecord{usSymbol(row)}, 'N'));
}

inline void enterCode(QWidget& quoteWindow, int code) {
  auto* edit = quoteWindow.findChild<CodeEdit*>();
  edit->setText(QString::number(code));
  emit edit->entered();
}

// Every figure differs from those of the frame before.
inline QuoteRecord busyQuote(int code, quint32 price, quint64 sequence) {
  QuoteRecord quote{.sequence = sequence, .code = code, .nominal = price, .bid = price, .ask = price + 10};
  quote.volume = quote.turnover = price * 1000LL;
  for (quint32 i = 0; i < 10; ++i) quote.bids[i] = quote.asks[i] = {qint32((price + i) % 97), (price + i) % 977 * 100};
  for (quint32 i = 0; i < 15; ++i)
    quote.trades.push_back({quint16(600 + i), (price + i) % 89 * 100, price - i, ' ', 'B'});
  for (quint32 i = 0; i < 40; ++i)
    quote.bidQueue.push_back({quint16(1000 + (price + 7 * i) % 8000), i % 9 ? 'B' : 'S'});
  quote.askQueue = quote.bidQueue;
  return quote;
}

// Sends for as long as it lives.
class QuoteFlood {
 public:
  QuoteFlood(MarketThread& thread, QuoteMix mix) : thread_(thread), mix_(std::move(mix)) {
    thread_.run([this](PracticeMarket& market) {
      timer_.emplace().setTimerType(Qt::PreciseTimer);
      timer_->callOnTimeout([this, &market] {
        for (const int due = int(watch_.milliseconds()); sent_ < due; ++sent_) sendMillisecond(market);
      });
      timer_->start(1);
    });
  }
  ~QuoteFlood() {
    thread_.run([this](PracticeMarket&) { timer_.reset(); });
  }

 private:
  void sendMillisecond(PracticeMarket& market) {
    const quint32 price = kFirstPrice + quint32(sinceStart.milliseconds());
    QByteArray feed;
    for (const int code : mix_.miniCodes)
      market.distributor.sendToAll(writeRecord(busyQuote(code, price, ++sequence_), 'A'));
    for (const int code : mix_.oddLotCodes) feed += oddLotRecord(code, price);
    for (int i = 0; i < mix_.mart; ++i) feed += writeRecord(busyQuote(greyCode_, price, ++sequence_), 'F');
    for (int i = 0; i < mix_.connect; ++i)
      feed += writeRecord(busyQuote(1 + (sent_ * mix_.connect + i) % kConnectRows, price, ++sequence_), 'B');
    for (int i = 0; i < mix_.us; ++i)
      feed += writeRecord(UsQuoteRecord{.phase = 2,
                                        .symbol = usSymbol((sent_ * mix_.us + i) % kUsRows),
                                        .regular = {price * 10, price, price * 10 + 100, price, price * 10},
                                        .volume = price},
                          'N');
    market.feed.sendToAll(feed);
  }

  // In turn: an order comes, the one of twenty turns ago goes, the whole lots move.
  QByteArray oddLotRecord(int code, quint32 price) const {
    const int turn = sent_ / 3;
    const auto idOf = [](int of) { return quint64(1000 + of % 100); };
    const quint16 side = turn % 2;
    if (sent_ % 3 == 0) return writeRecord(OddLotOrderRecord{code, idOf(turn), price, price % 99 + 1, 1120, side}, 'A');
    if (sent_ % 3 == 1) return writeRecord(OddLotGoneRecord{code, idOf(turn + 80), side}, 'A');
    return writeRecord(BoardPricesRecord{code, price, price, price + 10}, 'A');
  }

  MarketThread& thread_;
  const QuoteMix mix_;
  const int greyCode_ = greyStocksOfToday().value(0).toInt();
  const Stopwatch watch_;
  int sent_ = 0;
  quint64 sequence_ = quint64(QDateTime::currentMSecsSinceEpoch()) * 2;  // later than the market's own
  std::optional<QTimer> timer_;                                          // of the market's thread
};
