// Shows one stock's records in a window: the newest ones, once per frame. `shown()` is what is on the screen, so that a
// click takes the price that the user has seen.
#pragma once

#include "platform/Clock.h"
#include "quotes/feed/FramePacer.h"
#include "quotes/feed/LineState.h"
#include "quotes/feed/SealedQuote.h"
#include "quotes/feed/StockQuote.h"

class LiveStock {
 public:
  // `show` is called whenever `shown()` has changed.
  LiveStock(QObject& window, std::function<void()> show);

  // Changes to another stock, of which nothing is known yet.
  void reset(const QString& code, const QString& exchange);
  void setExchange(const QString& exchange) { exchange_ = exchange; }
  void take(const StockRecord& stock);
  void take(SealedQuote quote);
  void setLine(LineState state);

  const QString& code() const { return code_; }
  const QString& exchange() const { return exchange_; }
  const StockQuote& shown() const { return shown_; }
  // True from a cut of the line until the stock's next quote: after a reconnect, the prices on screen are still old.
  bool isStale() const { return isCutOff_ || isFromBeforeCut_; }
  // True when a connected server has sent nothing about the stock for 10 s.
  bool isUnknown() const { return isSilent_ && !shown_.stock && !shown_.quote; }

 private:
  void awaitStock();
  void showNewest();
  void lookAgain();
  bool findSymbol();

  std::function<void()> show_;
  QString code_, exchange_;
  StockQuote shown_;
  bool isConnected_ = false, isCutOff_ = false, isFromBeforeCut_ = false;
  bool isSilent_ = false;
  std::optional<StockRecord> newStock_;
  std::optional<SealedQuote> newQuote_;
  FramePacer pacer_;
  platform::Timer flash_, silence_;
};
