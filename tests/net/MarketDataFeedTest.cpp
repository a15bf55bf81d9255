#include <gmock/gmock.h>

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
  QStringList heard;  // "1" and "3" for the state, types of records

 private:
  qintptr onMessage(platform::Message& message) override {
    EXPECT_EQ(message.id, WM_APP_FEED_DATA);
    if (message.wParam != 8) heard << QString::number(message.wParam);
    if (const auto* records = message.payload.get<FeedRecords>()) {
      for (const RecordView record : *records) heard << QString::fromLatin1(record.type());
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
  feed.connector.Unsubscribe("OMDC", "00007", 'E');
  ASSERT_TRUE(waitFor([&] { return server.hasSeen("DFUNREGISTER", 2); }));
  EXPECT_THAT(server.seen("DFREGISTER"), ElementsAre("7 E OMDC", "7 E OMDC", "7 O OMDC", "A&B E NLS"));
  EXPECT_THAT(server.seen("DFUNREGISTER"), ElementsAre("7 O OMDC", "7 E OMDC"));
}

TEST(MarketDataFeed, GivesEachWindowTheRecordsOfItsSourceOnce) {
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
  feed.connector.RemoveWindow("OMDC", 'E', gone.targetId());
  ASSERT_TRUE(feed.hears("1"));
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
  ASSERT_TRUE(waitFor([&] { return both.heard.size() >= 3; }));
  EXPECT_THAT(feed.window.heard.mid(2), ElementsAre("2112", "2114"));
  both.heard.sort();  // each source by itself is in order
  EXPECT_THAT(both.heard, ElementsAre("2112", "2114", "2204"));
  EXPECT_THAT(gone.heard, IsEmpty());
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
  server.sendRaw(QByteArray("\x10\0\0\0", 4) + "this is no cipher");  // costs nothing but itself
  ASSERT_TRUE(feed.hears("2114"));
  EXPECT_THAT(feed.window.heard.mid(2), ElementsAre("2112", "2114"));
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
  clock.advance(std::chrono::seconds(5));
  ASSERT_TRUE(feed.hears("1"));
  EXPECT_EQ(server.connections, 2);
  feed.connector.Unsubscribe("OMDC", "5", 'E');
  EXPECT_TRUE(waitFor([&] { return server.hasSeen("DFUNREGISTER"); }));

  clock.advance(std::chrono::seconds(30));
  EXPECT_TRUE(waitFor([&] { return server.hasSeen("DFHEARTBEAT"); }));
}

TEST(MarketDataFeed, GoesToTheServerThatTheUserChose) {
  TestFeedServer first, second;
  Feed feed({.servers = {first.address()}});
  ASSERT_TRUE(feed.hears("1"));
  platform::TestClock clock;
  feed.connector.ReconnectTo(second.address());
  ASSERT_TRUE(feed.hears("3"));
  clock.advance(std::chrono::seconds(1));
  ASSERT_TRUE(feed.hears("1"));
  EXPECT_EQ(feed.connector.GetCurrentServer(), second.address());

  second.last->abort();
  ASSERT_TRUE(feed.hears("3"));
  clock.advance(std::chrono::seconds(5));
  ASSERT_TRUE(feed.hears("1"));
  EXPECT_EQ(feed.connector.GetCurrentServer(), first.address());
}
