#include <gmock/gmock.h>

#include <list>

#include "core/AppMessages.h"
#include "net/TestFeedServer.h"
#include "net/feed/CMDFConnector.h"
#include "net/records/MarketRecords.h"
#include "net/records/OddLotRecords.h"
#include "net/records/StockRecords.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Window : public platform::MessageTarget {
 public:
  QStringList heard;  // "1" and "3" for the line, types of records

 private:
  qintptr onMessage(platform::Message& message) override {
    EXPECT_EQ(message.id, WM_APP_FEED_DATA);
    if (message.wParam == FeedLink::Connected || message.wParam == FeedLink::Lost)
      heard << QString::number(message.wParam);
    if (const auto* records = message.payload.get<FeedRecords>()) {
      for (const FeedRecord record : *records) heard << QString::fromLatin1(record.type());
    }
    return 0;
  }
};

// An open window on the feed of its own.
struct Feed {
  explicit Feed(MarketDataSettings settings) : connector(std::move(settings)) {
    connector.RegisterWindow("OMDC", 'E', window.targetId());
    connector.StartThread();
  }
  bool hears(const QString& what) {
    return waitFor([&] { return window.heard.endsWith(what); });
  }
  Window window;
  CMDFConnector connector;
};

}  // namespace

TEST(MarketDataFeed, LogsOnForTheSourcesThatAreWanted) {
  TestFeedServer server;
  Feed feed({.servers = {server.address()}});
  ASSERT_TRUE(waitFor([&] { return !server.requests.empty(); }));
  const XmlNode logon = server.requests[0];
  EXPECT_TRUE(logon.is("DFLOGON"));
  EXPECT_EQ(logon.attr("UUID").size(), 36);
  QString sources;
  for (const char* source : {"OMDC", "OMDCC", "TAVRO", "CORVAN", "NORLA", "DRAV", "NLS"}) {
    sources += logon.attr(source).isEmpty() ? "-" : logon.attr(source);
  }
  EXPECT_EQ(sources, "YY--YYY");
  ASSERT_TRUE(feed.hears("1"));
  EXPECT_THAT(feed.window.heard, ElementsAre("3", "1"));
  EXPECT_EQ(feed.connector.GetCurrentServer(), server.address());
}

TEST(MarketDataFeed, CountsSubscriptionsByCode) {
  TestFeedServer server;
  Feed feed({.servers = {server.address()}});
  ASSERT_TRUE(feed.hears("1"));
  feed.connector.Subscribe("007", "OMDC", 'E');
  feed.connector.Subscribe("7", "OMDC", 'E');
  feed.connector.Subscribe("7", "OMDC", 'O');
  feed.connector.Unsubscribe("OMDC", "7", 'E');
  feed.connector.Unsubscribe("OMDC", "7", 'O');
  feed.connector.Subscribe("A&B", "NLS", 'E');
  feed.connector.Unsubscribe("OMDC", "00007", 'B');
  feed.connector.Stop();  // behind all that
  ASSERT_TRUE(waitFor([&] { return server.connections == 1 && !server.last; }));
  EXPECT_THAT(server.seen("DFREGISTER"), ElementsAre("7 E OMDC", "7 E OMDC", "7 O OMDC", "A&B E NLS"));
  EXPECT_THAT(server.seen("DFUNREGISTER"), ElementsAre("7 B OMDC"));
}

TEST(MarketDataFeed, AsksAQuietServerOnlyForACodeThatItKnows) {
  CMDFSourceSubscribers source('B');
  Window window;
  source.AddWindow('E', window.targetId());
  for (int code = 1; code < 20; ++code) source.AddCodeRef(QString::number(code));
  EXPECT_EQ(source.FindKnown(), std::nullopt);

  const auto tell = [&](const auto& record) {
    const auto batch = std::make_shared<FeedBatch>();
    batch->add(writeRecord(record, 'B'));
    source.Dispatch(batch);
  };
  using Known = CMDFSourceSubscribers::Known;
  tell(StockRecord{.code = "00007"});
  EXPECT_EQ(source.FindKnown(), (Known{"7", 'E'}));
  source.ReleaseCodeRef("7");
  EXPECT_EQ(source.FindKnown(), (Known{"7", 'E'})) << "what is on the screen now may have no answer";
  tell(BoardPricesRecord{.code = 8});
  EXPECT_EQ(source.FindKnown(), (Known{"8", 'B'}));
  source.ClearCodes();
  EXPECT_EQ(source.FindKnown(), std::nullopt) << "another line, maybe to another server";
}

TEST(MarketDataFeed, ACodeAskedForBeforeTheFeedIsThereIsNotCountedTwice) {
  TestFeedServer server;
  Feed feed({.servers = {server.address()}});
  feed.connector.Subscribe("5", "OMDC", 'E');
  ASSERT_TRUE(feed.hears("1"));
  feed.connector.Subscribe("5", "OMDC", 'E');  // as every window does then
  feed.connector.Unsubscribe("OMDC", "5", 'E');
  EXPECT_TRUE(waitFor([&] { return server.hasSeen("DFUNREGISTER"); }));
}

TEST(MarketDataFeed, GivesEachRegistrationTheRecordsOfItsSource) {
  TestFeedServer server;
  Feed feed({.servers = {server.address()}});
  Window both, gone;
  {
    Window closing;
    feed.connector.RegisterWindow("OMDC", 'E', closing.targetId());
  }
  feed.connector.RegisterWindow("OMDC", 'O', both.targetId());
  feed.connector.RegisterWindow("OMDC", 'B', both.targetId());
  feed.connector.RegisterWindow("NLS", 'E', both.targetId());
  feed.connector.RegisterWindow("OMDC", 'E', gone.targetId());
  feed.connector.FindSource('A')->RemoveWindow('E', gone.targetId());
  ASSERT_TRUE(feed.hears("1"));
  ASSERT_TRUE(waitFor([&] { return server.last && both.heard.count("1") == 3; }));
  both.heard.clear();
  gone.heard.clear();

  server.send(QuoteRecord{});
  server.sendRaw(
      "00012"
      "2116"
      "A"
      "--"
      "00012"
      "2401"
      "A"
      "--");
  server.send(MarketStatusRecord{.market = "US"}, 'N');
  server.send(OddLotOrderRecord{});
  ASSERT_TRUE(feed.hears("2114"));
  ASSERT_TRUE(waitFor([&] { return both.heard.size() >= 5; }));
  EXPECT_THAT(feed.window.heard.mid(2), ElementsAre("2112", "2114"));
  both.heard.sort();  // each source by itself is in order
  EXPECT_THAT(both.heard, ElementsAre("2112", "2112", "2114", "2114", "2204"));
  EXPECT_THAT(gone.heard, IsEmpty());
}

TEST(MarketDataFeed, DrawsItsKeyInTheServersOrder) {
  TestFeedServer server;
  FeedKeyOrder straight;
  std::iota(straight.begin(), straight.end(), 0);
  Feed feed({.servers = {server.address()}, .publicLogon = true, .keyOrder = straight});
  ASSERT_TRUE(waitFor([&] { return !server.requests.empty(); }));
  const QByteArray digits = server.requests[0].attr("UUID").remove(u'-').toUpper().toLatin1();
  server.cipher = FeedCipher(digits.first(16), digits.last(16));
  server.send(QuoteRecord{});
  EXPECT_TRUE(feed.hears("2112"));
}

TEST(MarketDataFeed, ReadsEncryptedRecordsUnderEveryKey) {
  TestFeedServer server;
  Feed feed({.servers = {server.address()}, .publicLogon = true});
  ASSERT_TRUE(waitFor([&] { return !server.requests.empty(); }));
  EXPECT_TRUE(server.requests[0].is("DFPUBLICLOGON"));
  server.cipher = FeedCipher::fromUuid(server.requests[0].attr("UUID"));

  server.send(QuoteRecord{});
  const KeyRecord both{.what = 'B', .key = "a key of sixteen", .iv = "an iv of sixteen"};
  server.send(both);
  server.cipher = FeedCipher(both.key, both.iv);
  server.send(OddLotOrderRecord{});
  server.sendRaw(QByteArray("\x10\0\0\0", 4) + "not a ciphertext");  // costs nothing but itself
  server.sendRaw(server.cipher.encrypt("000120500A--"));             // nor does a key that is cut short

  server.send(KeyRecord{.what = 'V', .iv = "only another iv."});
  server.cipher.setIv("only another iv.");
  server.send(OddLotGoneRecord{});
  server.send(KeyRecord{.what = 'K', .key = "only another key"});
  server.cipher.setKey("only another key");
  server.send(BoardPricesRecord{});
  server.send(KeyRecord{.what = 'K', .key = QByteArray(16, '\0')});
  server.cipher = {};
  server.send(StockRecord{});
  ASSERT_TRUE(feed.hears("2101"));
  EXPECT_THAT(feed.window.heard.mid(2), ElementsAre("2112", "2114", "2115", "2118", "2101"));
}

TEST(MarketDataFeed, ComesBackByItselfAndForgetsWhatWasSubscribed) {
  TestFeedServer server;
  Feed feed({.servers = {server.address()}});
  ASSERT_TRUE(feed.hears("1"));
  feed.connector.Subscribe("5", "OMDC", 'E');
  feed.connector.Subscribe("5", "OMDC", 'E');
  ASSERT_TRUE(waitFor([&] { return server.hasSeen("DFREGISTER", 2); }));

  platform::TestClock clock;
  server.sendRaw("0000x2112");  // can't be followed any further
  ASSERT_TRUE(feed.hears("3"));
  clock.advance(std::chrono::seconds(15));
  ASSERT_TRUE(feed.hears("1"));
  EXPECT_EQ(server.connections, 2);
  feed.connector.Unsubscribe("OMDC", "5", 'E');
  EXPECT_TRUE(waitFor([&] { return server.hasSeen("DFUNREGISTER"); }));

  clock.advance(std::chrono::seconds(30));
  EXPECT_TRUE(waitFor([&] { return server.hasSeen("DFHEARTBEAT"); }));
}

TEST(MarketDataFeed, TheClientsOfAServerThatRestartsDoNotComeBackAllAtOnce) {
  using std::chrono::seconds;
  constexpr int kClients = 30;
  TestFeedServer server;
  std::list<Feed> feeds;
  for (int i = 0; i < kClients; ++i) feeds.emplace_back(MarketDataSettings{.servers = {server.address()}});
  const auto all = [&](const QString& state) {
    return std::ranges::all_of(feeds, [&](Feed& feed) { return feed.hears(state); });
  };
  ASSERT_TRUE(all("1"));

  platform::TestClock clock;
  for (QTcpSocket* client : server.findChildren<QTcpSocket*>()) client->abort();
  ASSERT_TRUE(all("3"));
  clock.advance(seconds(10));
  letTimePass(100);
  EXPECT_LT(server.connections, 2 * kClients);
  clock.advance(seconds(5));
  EXPECT_TRUE(all("1"));
}

TEST(MarketDataFeed, TakesItsServersInTurn) {
  for (const bool hang : {false, true}) {
    platform::TestClock clock;
    TestFeedServer servers[3];
    const auto connections = [&] { return servers[0].connections + servers[1].connections + servers[2].connections; };
    const auto asked = [&] {
      return servers[0].seen("DFREGISTER").size() + servers[1].seen("DFREGISTER").size() +
             servers[2].seen("DFREGISTER").size();
    };
    Feed feed({.servers = {servers[0].address(), servers[1].address(), servers[2].address()}});
    for (int attempt = 1; attempt <= 3; ++attempt) {
      ASSERT_TRUE(waitFor([&] { return feed.window.heard.count("1") == attempt && connections() == attempt; })) << hang;
      for (const TestFeedServer& server : servers)
        if (server.last && !hang) server.last->abort();
      if (hang) {  // which shows only when something is asked for
        clock.advance(std::chrono::seconds(60));
        feed.connector.Subscribe("5", "OMDC", 'E');
        ASSERT_TRUE(waitFor([&] { return asked() == attempt; }));
      }
      ASSERT_TRUE(hang || feed.hears("3"));
      clock.advance(std::chrono::seconds(hang ? 10 : 15));
    }
    for (const TestFeedServer& server : servers) EXPECT_GE(server.connections, 1) << hang;
  }
}

TEST(MarketDataFeed, GoesToTheServerThatTheUserChoseAndOnFromThere) {
  TestFeedServer first, second, third;
  Feed feed({.servers = {first.address(), second.address(), third.address()}});
  ASSERT_TRUE(feed.hears("1"));
  platform::TestClock clock;
  feed.connector.ReconnectTo(second.address());
  ASSERT_TRUE(feed.hears("3"));
  EXPECT_EQ(feed.connector.GetCurrentServer(), second.address()) << "what the windows show";
  clock.advance(std::chrono::seconds(1));
  ASSERT_TRUE(feed.hears("1"));

  ASSERT_TRUE(waitFor([&] { return second.last; }));
  second.last->abort();
  ASSERT_TRUE(feed.hears("3"));
  clock.advance(std::chrono::seconds(15));
  ASSERT_TRUE(feed.hears("1"));
  EXPECT_EQ(feed.connector.GetCurrentServer(), third.address());
}
