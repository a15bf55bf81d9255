// The program's own links to the feed and the distributor, at the practice market's other end.
#include <gtest/gtest.h>

#include "core/AppMessages.h"
#include "net/feed/CDistributorThread.h"
#include "net/feed/CMDFConnector.h"
#include "net/feed/FeedRecords.h"
#include "net/records/OddLotRecords.h"
#include "net/records/StockRecords.h"
#include "net/records/UsQuoteRecords.h"
#include "practice/MarketThread.h"
#include "support/Wait.h"

using namespace Qt::StringLiterals;

namespace {

struct Window : platform::MessageTarget {
  qintptr onMessage(platform::Message& message) override {
    if (message.id == WM_APP_DISTRIBUTOR_DATA) news.emplace_back(int(message.wParam), *message.payload.get<QString>());
    if (message.id != WM_APP_FEED_DATA) return 0;
    state = int(message.wParam);
    const auto* records = message.payload.get<FeedRecords>();
    if (!records) return 0;
    for (const FeedRecord record : *records) {
      types.append(record.type()).append(' ');
      if (const auto one = readRecord<StockRecord>(record)) stock = *one;
      if (const auto one = readRecord<QuoteRecord>(record)) quote = *one;
      if (const auto one = readRecord<UsQuoteRecord>(record); one && !one->isDelayed()) usQuote = *one;
    }
    return 0;
  }
  bool hasNews(int type, const QString& text) const {
    return std::find(news.begin(), news.end(), std::pair(type, text)) != news.end();
  }

  int state = 0;
  QByteArray types;
  StockRecord stock;
  QuoteRecord quote;
  UsQuoteRecord usQuote;
  std::vector<std::pair<int, QString>> news;
};

struct PracticeFeed : testing::Test {
  void move(const char* exchange, const char* symbol, double price) {
    market.run([&](PracticeMarket& m) {
      m.prices.move(*m.instruments.find(QLatin1StringView(exchange), QLatin1StringView(symbol)), toPrice(price));
    });
  }

  MarketThread market;
  Window window;
};

}  // namespace

TEST_F(PracticeFeed, SubscribedQuotesFollowThePricesAlsoEncryptedAndWithNewKeys) {
  for (const bool isEncrypted : {false, true}) {
    CMDFConnector feed({.servers = {u"127.0.0.1:%1"_s.arg(market.ports().feed)}, .publicLogon = isEncrypted});
    Window window;
    feed.RegisterWindow(u"OMDC"_s, 'E', window.targetId());
    feed.RegisterWindow(u"NLS"_s, 'E', window.targetId());
    ASSERT_TRUE(feed.StartThread());
    ASSERT_TRUE(waitFor([&] { return window.types.contains("2204"); }));
    feed.Subscribe(u"00728"_s, u"OMDC"_s, 'E');
    feed.Subscribe(u"BLDR.B"_s, u"NLS"_s, 'E');
    ASSERT_TRUE(waitFor([&] { return window.quote.code == 728 && !window.usQuote.symbol.isEmpty(); }));
    EXPECT_EQ(window.stock.name1, u"珠江電力");
    EXPECT_EQ(window.stock.previousClose, 41.25);
    EXPECT_EQ(window.quote.bidQueue.size(), 40u);
    if (isEncrypted) market.run([](PracticeMarket& m) { m.feed.changeKeys(); });
    const double price = isEncrypted ? 41.55 : 41.35;
    move("HKG", "00728", price);
    EXPECT_TRUE(waitFor([&] { return window.quote.nominal == quint32(price * 1000 + 0.5); }));
    move("USEX", "BLDR.B", 450 + price);
    EXPECT_TRUE(waitFor([&] { return window.usQuote.regular.nominal == quint32((450 + price) * 10000 + 0.5); }));
  }
}

TEST_F(PracticeFeed, OddLotsComeAndGo) {
  CMDFConnector feed({.servers = {u"127.0.0.1:%1"_s.arg(market.ports().feed)}});
  feed.RegisterWindow(u"OMDC"_s, 'O', window.targetId());
  ASSERT_TRUE(feed.StartThread());
  ASSERT_TRUE(waitFor([&] { return window.types.contains("2204"); }));
  feed.Subscribe(u"5"_s, u"OMDC"_s, 'O');
  feed.Subscribe(u"5"_s, u"OMDC"_s, 'B');
  EXPECT_TRUE(waitFor([&] { return window.types.contains("2114") && window.types.contains("2118"); }));
  EXPECT_TRUE(waitFor([&] { return window.types.contains("2115"); }));
}

TEST_F(PracticeFeed, TheDistributorKeepsMiniQuotesAndFiguresUpToDate) {
  CDistributorThread distributor(u"127.0.0.1"_s, market.ports().distributor);
  distributor.AddListener(window.targetId());
  ASSERT_TRUE(distributor.StartThread());
  ASSERT_TRUE(waitFor([&] { return window.hasNews(CDistributorThread::SessionNews, u"MAIN"_s); }));
  distributor.PostRegister(u"00700"_s, u"E"_s, u"OMDC"_s);
  ASSERT_TRUE(waitFor([&] { return window.hasNews(CDistributorThread::QuoteNews, u"700"_s); }));
  move("HKG", "00700", 420);
  EXPECT_TRUE(waitFor([&] {
    const QByteArray detail = distributor.GetCachedDetail(u"700"_s);
    return readRecord<QuoteRecord>(FeedRecord(detail))->nominal == 420'000;
  }));
  EXPECT_TRUE(waitFor([&] {
    const auto& values = distributor.GetIndexValues();
    return values.indexChange > 0 && values.nextMonth > 0 && distributor.GetMarketTurnover() == 42'000;
  }));
}
