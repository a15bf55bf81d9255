// What the Hong Kong and the connect markets say of one stock. Prices are in thousandths.
#pragma once

#include <array>

#include "net/records/RecordFields.h"

// What stays the same for a day.
struct StockRecord {
  static constexpr char Type[] = "2101";

  QString code;    // digits; see NormalizeFeedCode
  QString market;  // "ASHR" Shanghai, "ASZR" Shenzhen
  QString shortName;
  QString englishName;
  QString name1;  // Traditional
  QString name2;  // and Simplified Chinese
  QString currency;
  double lotSize = 0;
  double spreadTable = 0;
  double previousClose = 0;  // a price in full
  bool isSuspended = false;
  bool hasVolatilityControl = false;
  bool hasClosingAuction = false;

  static void fields(auto& at, auto& r) {
    at(":2035B:", r.code);
    at(":99132:", r.market);
    at(":99243:", r.shortName);
    at(":99438:", r.englishName);
    at.name(":99904:", r.name1);
    at.name(":99905:", r.name2);
    at(":99051:", r.currency);
    at(":99129:", r.lotSize);
    at(":99252:", r.spreadTable);
    at(":99213:", r.previousClose);
    at(":99560:", r.isSuspended);
    at(":99901:", r.hasVolatilityControl);
    at(":99902:", r.hasClosingAuction);
  }
};

// What changes with every order. `QuoteKey` reads only the code and the sequence, which is quicker.
struct QuoteRecord {
  static constexpr char Type[] = "2112";

  struct Level {
    qint32 orders = 0;
    qint64 quantity = 0;
  };

  struct Trade {
    static constexpr qsizetype Size = 13;
    quint16 minute = 0;  // of the day
    quint32 quantity = 0;
    quint32 price = 0;
    char type = ' ';
    char side = ' ';

    static void fields(auto& at, auto& t) {
      at(0, t.minute);
      at(2, t.quantity);
      at(6, t.price);
      at(10, t.type);
      at(11, t.side);
      char unused = ' ';
      at(12, unused);
    }
  };

  // One entry of the queue at the best prices: a broker's number, or how many spreads away the next brokers are.
  struct Queued {
    static constexpr qsizetype Size = 3;
    quint16 number = 0;
    char kind = ' ';  // 'S': spreads
    bool isSpread() const { return kind == 'S'; }

    static void fields(auto& at, auto& q) {
      at(0, q.number);
      at(2, q.kind);
    }
  };

  struct Auction {
    static constexpr qsizetype Size = 103;
    char kind = '\0';  // 'V' volatility control, 'C' closing auction; no auction otherwise
    quint32 referencePrice = 0;
    quint32 lowerLimit = 0;
    quint32 upperLimit = 0;
    char imbalanceSide = ' ';  // 'B' or 'S'
    qint64 imbalance = 0;
    quint32 coolingOffStart = 0;  // seconds of the day
    quint32 coolingOffEnd = 0;
    bool isOn() const { return kind == 'V' || kind == 'C'; }

    static void fields(auto& at, auto& a) {
      at(0, a.kind);
      at(1, a.referencePrice);
      at(5, a.lowerLimit);
      at(9, a.upperLimit);
      at(13, a.imbalanceSide);
      at(14, a.imbalance);
      at(22, a.coolingOffStart);
      at(26, a.coolingOffEnd);
      char unused = '\0';
      at(Size - 1, unused);
    }
  };

  quint64 sequence = 0;
  qint32 code = 0;
  quint32 nominal = 0;
  quint32 indicativePrice = 0;
  qint64 indicativeVolume = 0;
  quint32 bid = 0;
  quint32 ask = 0;
  std::array<Level, 10> bids;
  std::array<Level, 10> asks;
  qint64 volume = 0;
  qint64 turnover = 0;
  quint32 high = 0;
  quint32 low = 0;
  quint32 open = 0;
  std::vector<Trade> trades;  // the newest comes last
  std::vector<Queued> bidQueue;
  std::vector<Queued> askQueue;
  Auction auction;

  static void fields(auto& at, auto& r) {
    at(12, r.sequence);
    at(66, r.code);
    at(70, r.nominal);
    at(75, r.indicativePrice);
    at(79, r.indicativeVolume);
    at(87, r.bid);
    at(211, r.ask);
    for (qsizetype i = 0; i < qsizetype(r.bids.size()); ++i) {
      at(91 + 12 * i, r.bids[size_t(i)].orders);
      at(95 + 12 * i, r.bids[size_t(i)].quantity);
      at(215 + 12 * i, r.asks[size_t(i)].orders);
      at(219 + 12 * i, r.asks[size_t(i)].quantity);
    }
    at(335, r.volume);
    at(343, r.turnover);
    at(351, r.high);
    at(355, r.low);
    at(375, r.open);
    qsizetype next = 484;
    next = at.list(359, next, r.trades);
    next = at.list(362, next, r.bidQueue);
    next = at.list(365, next, r.askQueue);
    // The record's own figure of its length tells whether an auction follows.
    constexpr qsizetype Uncounted = 57;
    qint32 counted = qint32(next - Uncounted + (r.auction.isOn() ? Auction::Size : 0));
    at(58, counted);
    if (counted > next - Uncounted && at.reaches(next + Auction::Size)) at.part(next, r.auction);
  }
};

// The beginning of a quote: its stock, and the number by which the later of two quotes is known.
struct QuoteKey {
  static constexpr const auto& Type = QuoteRecord::Type;
  quint64 sequence = 0;
  qint32 code = 0;

  static void fields(auto& at, auto& r) {
    at(12, r.sequence);
    at(66, r.code);
  }
};
