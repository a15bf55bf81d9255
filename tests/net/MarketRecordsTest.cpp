#include <gmock/gmock.h>

#include "net/records/StockRecords.h"
#include "net/records/UsQuoteRecords.h"

namespace {

QuoteRecord fullQuote() {
  QuoteRecord quote{.sequence = 7, .code = 700, .nominal = 388'200, .bid = 388'000, .ask = 388'400};
  quote.bids[0] = {3, 12'345};
  quote.asks[9] = {1, 500};
  quote.trades = {{.minute = 570, .quantity = 100, .price = 388'000, .type = 'Y', .side = 'A'},
                  {.minute = 571, .quantity = 200, .price = 388'200, .side = 'B'}};
  quote.bidQueue = {{.number = 4567}, {.number = 1, .kind = 'S'}};
  quote.askQueue = {{.number = 8738}};
  quote.auction = {.kind = 'V', .upperLimit = 400'000, .coolingOffStart = 34'200};
  return quote;
}

}  // namespace

TEST(MarketRecords, QuoteLiesWhereTheMarketPutsIt) {
  const QByteArray bytes = writeRecord(fullQuote(), 'A');
  const FeedRecord view(bytes);
  EXPECT_EQ(bytes.left(10), "006232112A");
  EXPECT_EQ(view.number<quint32>(70), 388'200u);
  EXPECT_EQ(view.number<qint64>(95), 12'345);
  EXPECT_EQ(view.number<qint64>(327), 500);
  EXPECT_EQ(view.number<quint32>(484 + 13 + 6), 388'200u);  // the second trade's price
  EXPECT_EQ(view.character(484 + 26 + 5), 'S');
  EXPECT_EQ(view.number<quint16>(484 + 26 + 6), 8738);
  EXPECT_EQ(view.number<qint32>(58), 427 + 26 + 6 + 3 + 103);
  EXPECT_EQ(view.number<quint32>(484 + 35 + 9), 400'000u);
}

TEST(MarketRecords, QuoteIsReadBackOrNotAtAll) {
  const QByteArray bytes = writeRecord(fullQuote(), 'A');
  const auto quote = readRecord<QuoteRecord>(FeedRecord(bytes));
  ASSERT_TRUE(quote);
  EXPECT_EQ(quote->bids[0].orders, 3);
  EXPECT_EQ(quote->trades[0].side, 'A');
  EXPECT_TRUE(quote->bidQueue[1].isSpread());
  EXPECT_EQ(quote->auction.coolingOffStart, 34'200u);

  // Cut short within its lists it tells nothing; without the auction it is still a quote.
  EXPECT_FALSE(readRecord<QuoteRecord>(FeedRecord(bytes.first(484 + 34))));
  const auto cut = readRecord<QuoteRecord>(FeedRecord(bytes.first(484 + 35 + 50)));
  ASSERT_TRUE(cut);
  EXPECT_FALSE(cut->auction.isOn());
  EXPECT_TRUE(readRecord<QuoteRecord>(FeedRecord(writeRecord(QuoteRecord{}, 'A').first(379))));
  EXPECT_FALSE(readRecord<QuoteRecord>(FeedRecord(writeRecord(QuoteRecord{}, 'A').first(378))));
  EXPECT_FALSE(readRecord<StockRecord>(FeedRecord(bytes)));
}

TEST(MarketRecords, StockNamesAreBase64OfUtf16) {
  const QByteArray bytes = "000002101A:2035B:700\r:99904:MJoKig==\r:99213:388.2\r:99560:Y\r-";
  const auto stock = readRecord<StockRecord>(FeedRecord(bytes));
  ASSERT_TRUE(stock);
  EXPECT_EQ(stock->name1, "騰訊");
  EXPECT_EQ(stock->name2, "");
  EXPECT_EQ(stock->previousClose, 388.2);
  EXPECT_TRUE(stock->isSuspended);
  const auto again = readRecord<StockRecord>(FeedRecord(writeRecord(*stock, 'A')));
  EXPECT_EQ(again->name1, stock->name1);
  EXPECT_EQ(again->previousClose, 388.2);
}

TEST(MarketRecords, UsQuoteHasPricesForEachPhase) {
  const UsQuoteRecord quote{
      .phase = 3, .timeliness = 'D', .symbol = "BRK.B", .after = {.bid = 4'125'000, .change = -100}};
  const QByteArray bytes = writeRecord(quote, 'N');
  const FeedRecord view(bytes);
  EXPECT_EQ(view.character(44), 'D');
  EXPECT_EQ(view.part(52, 8), "BRK.B   ");
  EXPECT_EQ(view.number<quint32>(236), 4'125'000u);
  EXPECT_EQ(view.number<qint32>(304), -100);
  EXPECT_EQ(readRecord<UsQuoteRecord>(view)->symbol, "BRK.B");
}
