// One stock as a window shows it: what its records say, and which of its prices have just moved.
#pragma once

#include <optional>

#include "net/records/StockRecords.h"
#include "quotes/feed/PriceTrend.h"

class CSymbol;

enum class BookSide { Bid, Ask };

// Records have their prices in thousandths.
inline double fromThousandths(quint32 price) { return price / 1000.0; }

struct StockQuote {
  std::optional<StockRecord> stock;
  std::optional<QuoteRecord> quote;
  const CSymbol* symbol = nullptr;  // while the trading server's record of it is loaded
  PriceTrend nominal, high, low, indicative, bid, ask;

  void take(QuoteRecord newest, std::chrono::seconds now);
  // Ends highlights that are over. True when there was one.
  bool expire(std::chrono::seconds now);

  const PriceTrend& best(BookSide side) const { return side == BookSide::Bid ? bid : ask; }
  // Level 0 is the best price, each further one a tick away. 0 while that side is empty.
  double priceAtLevel(BookSide side, int level) const;
  // The price that changes are measured from; 0 when unknown.
  double previousClose() const;
  double lotSize() const;  // 0: not known
  // None without a previous close or a nominal price.
  std::optional<double> change() const;
  bool isSuspended() const { return stock && stock->isSuspended; }
};

// Five characters: "5" is "00005", and "123456" is "12345". Empty stays empty.
QString normalHongKongCode(const QString& typed);

// Null until the trading server has answered; the request is sent once.
const CSymbol* loadOrAskFor(const QString& code, const QString& exchange);

// 9999, 12.3K, 1.23M
QString FormatQuantityShort(qint64 quantity);
QString quotedPrice(double price);   // 1,234.500
QString quotedCount(double number);  // 12,000
