#include <gmock/gmock.h>

#include "core/AppMessages.h"
#include "net/TestFeedServer.h"
#include "net/feed/CDistributorThread.h"
#include "net/records/MarketRecords.h"
#include "net/records/OddLotRecords.h"
#include "net/records/StockRecords.h"
#include "support/LogLines.h"

using testing::ElementsAre;

namespace {

class QuoteWindow : public platform::MessageTarget {
 public:
  QStringList heard;  // "state 1", "2112 700"

 private:
  qintptr onMessage(platform::Message& message) override {
    heard << (message.id == WM_APP_DISTRIBUTOR_STATE
                  ? QStringLiteral("state %1").arg(message.wParam)
                  : QStringLiteral("%1 %2").arg(message.wParam).arg(*message.payload.get<QString>()).trimmed());
    return 0;
  }
};

class Distributor : public testing::Test {
 protected:
  Distributor() {
    link.AddListener(window.targetId());
    link.StartThread();
    EXPECT_TRUE(hears("state 1") && waitFor([&] { return server.last; }));
  }
  bool hears(const QString& what) {
    return waitFor([&] { return window.heard.contains(what); });
  }
  // Requests leave in order, so everything before this one has arrived then.
  void settle() {
    const QString code = QString::number(++marker_);
    link.PostUnregister(code, "X", "OMDC");
    ASSERT_TRUE(waitFor([&] { return server.seen("DFUNREGISTER").contains(code + " X OMDC"); }));
  }

  TestFeedServer server;
  QuoteWindow window;
  CDistributorThread link{"127.0.0.1", server.serverPort()};

 private:
  int marker_ = 900000;
};

}  // namespace

TEST_F(Distributor, AsksForTheFiguresOnceTheMarketsAreReady) {
  server.send(MarketStatusRecord{.market = "MAIN"});
  server.send(MarketStatusRecord{.market = "HSIF"});
  ASSERT_TRUE(waitFor([&] { return server.hasSeen("DFREGISTER", 7); }));
  EXPECT_THAT(server.seen("DFREGISTER"), ElementsAre("0000100 I OMDC", "MAIN T OMDC", "GEM T OMDC", "ETS T OMDC",
                                                     "NASD T OMDC", "HSIF1 F TAVRO", "HSIF2 F TAVRO"));
  EXPECT_TRUE(link.IsIndexRegistered());

  server.send(IndexRecord{.index = "0000100", .value = 250'001'200, .change = -15'000});
  server.send(IndexContractRecord{.contract = 1, .price = 24980, .previousPrice = 25000});
  server.send(IndexContractRecord{.contract = 2, .price = 24990});
  for (const auto& [market, turnover] : std::map<QString, qint64>{{"MAIN", 600}, {"GEM", 500}, {"ETS", 400}}) {
    server.send(TurnoverRecord{.market = market, .turnover = turnover});
  }
  ASSERT_TRUE(hears("4112 HSIF2") && waitFor([&] { return link.GetMarketTurnover() == 1.0; }));
  EXPECT_TRUE(hears("2412 0000100") && hears("2414"));
  const auto& values = link.GetIndexValues();
  EXPECT_EQ(values.index, 25000.12);
  EXPECT_EQ(values.indexChange, -1.5);
  EXPECT_EQ(values.thisMonthChange, -20);
  EXPECT_EQ(values.nextMonth, 24990);
  EXPECT_EQ(values.nextMonthChange, 0);

  server.send(ResetRecord{.what = '1'});
  EXPECT_TRUE(waitFor([&] { return link.GetMarketTurnover() == 0; }));
  EXPECT_EQ(values.index, 0);
  EXPECT_EQ(values.thisMonth, 24980);
  EXPECT_FALSE(link.IsIndexRegistered());
  EXPECT_TRUE(link.QuitIfUnused()) << "its own codes keep nobody";
}

TEST_F(Distributor, KeepsTheLatestOfEachRegisteredCode) {
  link.PostRegister("00700", "E", "OMDC");
  server.send(StockRecord{.code = "00700", .name2 = "腾讯"});
  server.send(QuoteRecord{.sequence = 8, .code = 700, .nominal = 388'200});
  server.send(QuoteRecord{.sequence = 9, .code = 700, .nominal = 388'400});
  server.sendRaw("000202112A---------x");  // without its end mark
  server.send(OddLotOrderRecord{.code = 700});
  server.send(QuoteRecord{.sequence = 1, .code = 5});
  ASSERT_TRUE(hears("2101 00700") && hears("2112 700") && hears("2112 5"));
  EXPECT_FALSE(window.heard.join(' ').contains("2114"));

  EXPECT_EQ(readRecord<StockRecord>(FeedRecord(link.GetCachedQuote("700")))->name2, "腾讯");
  const QByteArray latest = link.GetCachedDetail("700");
  EXPECT_EQ(readRecord<QuoteRecord>(FeedRecord(latest))->nominal, 388'400u);
  EXPECT_EQ(link.GetCachedDetail("700", 8), latest);
  EXPECT_TRUE(link.GetCachedDetail("700", 9).isEmpty());
  EXPECT_TRUE(link.GetCachedDetail("5").isEmpty());
}

TEST_F(Distributor, SpeaksOfACodeOnlyWhenItsUseChanges) {
  link.PostRegister("5", "E", "OMDC");
  link.PostRegister("00005", "E", "OMDC");
  link.PostUnregister("5", "E", "OMDC");
  link.PostRegisterReplace("700", "5", "E", "OMDC");  // nobody shows 5 any more
  link.PostRegister("9", "E", "OMDC");
  link.PostRegister("9", "E", "OMDC");
  link.PostRegisterReplace("11", "9", "E", "OMDC");  // 9 stays on another screen
  settle();
  EXPECT_THAT(server.seen("DFREGISTER"), ElementsAre("5 E OMDC", "5 E OMDC", "9 E OMDC", "9 E OMDC", "11 E OMDC"));
  EXPECT_THAT(server.seen("DFREGISTER_REPLACE"), ElementsAre("700 E OMDC"));
  EXPECT_EQ(server.seen("DFUNREGISTER").size(), 1);

  server.send(QuoteRecord{.sequence = 1, .code = 700});
  ASSERT_TRUE(hears("2112 700"));
  window.heard.clear();
  link.PostRegisterReplace("700", "11", "E", "OMDC");  // known already, so it is on screen at once
  EXPECT_TRUE(hears("2112 700"));
  settle();
  EXPECT_THAT(server.seen("DFUNREGISTER"), testing::Contains("11 E OMDC"));
  EXPECT_FALSE(link.QuitIfUnused());
}

TEST_F(Distributor, OddLotsAreNotCounted) {
  link.PostRegister("5", "E", "OMDC");
  link.PostRegister("005", "O", "OMDC");
  link.PostRegister("5", "O", "OMDC");
  link.PostUnregister("5", "O", "OMDC");
  link.PostRegisterReplace("9", "5", "O", "OMDC");
  link.PostUnregister("5", "E", "OMDC");
  settle();
  EXPECT_THAT(server.seen("DFUNREGISTER"), ElementsAre("5 O OMDC", "5 E OMDC", testing::_));
  EXPECT_THAT(server.seen("DFREGISTER_REPLACE"), ElementsAre("9 O OMDC"));
  EXPECT_FALSE(link.QuitIfUnused());
}

TEST_F(Distributor, GoesOnBehindRecordsThatItCannotUse) {
  const LogLines log;
  server.sendRaw("000122412A--");
  EXPECT_TRUE(log.tells("type 2412 was skipped"));
  server.sendRaw("000122412A-x");
  EXPECT_TRUE(log.tells("without its end mark"));
  server.send(KeyRecord{.key = "a key of sixteen", .iv = "an iv of sixteen"});  // only the feed has keys
  for (const char* market : {"MAIN", "ETS"}) {
    server.send(TurnoverRecord{.market = market, .turnover = std::numeric_limits<qint64>::max()});
  }
  server.send(QuoteRecord{.code = 5});
  ASSERT_TRUE(hears("2112 5"));
  EXPECT_GT(link.GetMarketTurnover(), 1e16);
  EXPECT_FALSE(window.heard.join(' ').contains("2412"));
}

TEST_F(Distributor, LetsGoOfACodeAlsoAfterTheLineWasLost) {
  const auto shown = [&] {
    window.heard.clear();
    server.send(MarketStatusRecord{.market = "MAIN"});
    ASSERT_TRUE(hears("2204 MAIN"));
    link.PostRegister("5", "E", "OMDC");  // as every window does then
  };
  shown();
  platform::TestClock clock;
  for (int i = 0; i < 3; ++i) {
    window.heard.clear();
    server.last->abort();
    ASSERT_TRUE(hears("state 3"));
    clock.advance(std::chrono::seconds(15));
    ASSERT_TRUE(hears("state 1") && waitFor([&] { return server.connections == i + 2; }));
    shown();
  }
  settle();
  clock.advance(std::chrono::seconds(35));
  EXPECT_TRUE(waitFor([&] { return server.hasSeen("DFHEARTBEAT"); }));

  EXPECT_FALSE(link.QuitIfUnused());
  link.PostUnregister("5", "E", "OMDC");
  EXPECT_TRUE(link.QuitIfUnused());
  EXPECT_TRUE(waitFor([&] { return !server.last; }));
  EXPECT_THAT(server.seen("DFUNREGISTER"), testing::Contains("5 E OMDC"));
}
