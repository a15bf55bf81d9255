// One stock in a list of quotes.
#pragma once

#include <QString>

#include "quotes/feed/PriceTrend.h"

struct QuoteFigures {
  double nominal = 0, bid = 0, ask = 0;
  qint64 bidQueue = 0, askQueue = 0;
  double previousClose = 0, change = 0, changePercent = 0;
  double open = 0, closingPrice = 0, high = 0, low = 0;
  qint64 volume = 0;
  double turnover = 0;
  bool isStale = false;  // they no longer follow the market
};

struct CMultiQuoteItem {
  QString code;              // as the feed writes it
  QString symbol, exchange;  // as the trading server does
  QString englishName, traditionalName, simplifiedName;
  bool isSuspended = false;

  QuoteFigures newest;  // as they have arrived
  QuoteFigures shown;   // as the user sees them
  PriceTrend nominalTrend, bidTrend, askTrend;

  void showNewest(std::chrono::seconds now);
  // Ends highlights that are over. True when there was one.
  bool expire(std::chrono::seconds now);
  void forgetDay();
  // In another language when the name is missing in this one.
  const QString& name(int language) const;
};
