#include "quotes/us/UsFigures.h"

QuoteFigures figuresOf(const UsQuoteRecord& quote) {
  constexpr double unit = 10'000;
  const bool isBefore = quote.phase == 1;
  const UsQuoteRecord::Phase& prices = isBefore ? quote.before : quote.phase == 2 ? quote.regular : quote.after;
  // After the day's end, the last prices are shown with the change of the regular session.
  const UsQuoteRecord::Phase& moved = isBefore || quote.phase == 3 ? prices : quote.regular;
  const auto ofSession = [&](quint32 price) { return isBefore ? 0 : price / unit; };
  return {.nominal = prices.nominal / unit,
          .bid = prices.bid / unit,
          .ask = prices.ask / unit,
          .bidQueue = prices.bidQueue,
          .askQueue = prices.askQueue,
          .previousClose = quote.previousClose / unit,
          .change = moved.change / unit,
          .changePercent = moved.changePercent / unit,
          .open = ofSession(quote.open),
          .closingPrice = ofSession(quote.close),
          .high = ofSession(quote.high),
          .low = ofSession(quote.low),
          .volume = quote.volume,
          .turnover = double(prices.averagePrice) / 1e8 * double(quote.volume)};
}
