#include "quotes/feed/LiveStock.h"

LiveStock::LiveStock(QObject& window, std::function<void()> show)
    : show_(std::move(show)), pacer_(window, [this] { showNewest(); }) {
  flash_.start(std::chrono::milliseconds(500), [this] { lookAgain(); });
}

void LiveStock::reset(const QString& code, const QString& exchange) {
  code_ = code;
  exchange_ = exchange;
  shown_ = {};
  isFromBeforeCut_ = false;
  newStock_.reset();
  newQuote_.reset();
  awaitStock();
  showNewest();
}

void LiveStock::awaitStock() {
  isSilent_ = false;
  silence_.stop();
  if (code_.isEmpty() || !isConnected_) return;
  silence_.startOnce(std::chrono::seconds(10), [this] {
    isSilent_ = true;
    show_();
  });
}

void LiveStock::take(const StockRecord& stock) {
  newStock_ = stock;
  pacer_.request();
}

void LiveStock::take(SealedQuote quote) {
  newQuote_ = std::move(quote);
  pacer_.request();
}

void LiveStock::setLine(LineState state) {
  showNewest();  // records that came before this change, in the old state of the line
  isCutOff_ = state == LineState::CutOff;
  isFromBeforeCut_ |= isCutOff_ && shown_.quote;
  const bool isConnected = state == LineState::Connected;
  if (std::exchange(isConnected_, isConnected) != isConnected) awaitStock();
  show_();
}

void LiveStock::showNewest() {
  if (newStock_) shown_.stock = std::exchange(newStock_, {});
  if (auto quote = newQuote_ ? std::exchange(newQuote_, {})->open() : std::nullopt) {
    shown_.take(std::move(*quote), trendNow());
    isFromBeforeCut_ = false;
  }
  findSymbol();
  show_();
}

void LiveStock::lookAgain() {
  const bool hasFaded = shown_.expire(trendNow());
  if (findSymbol() || hasFaded) pacer_.request();
}

// Looks the instrument up again, since a new logon forgets all of them. True when it has changed.
bool LiveStock::findSymbol() {
  const CSymbol* symbol = loadOrAskFor(code_, exchange_);
  return std::exchange(shown_.symbol, symbol) != symbol;
}
