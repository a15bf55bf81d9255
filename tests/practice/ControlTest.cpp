// What tests and people can do to a running market from outside.
#include <QTcpSocket>

#include "practice/QuietMarket.h"

using namespace Qt::StringLiterals;

struct PracticeControl : QuietMarket {
  QString tell(const QString& command) { return ControlServer::tell(MarketFolder(market.folder()), command); }
};

TEST_F(PracticeControl, CommandsActOrSayWhatIsWrong) {
  EXPECT_EQ(tell(u"push 880101 <ANSWER API=\"PUSH_ANY\" Text=\"a  b\" />"_s), u"ok");
  EXPECT_EQ(client.waitForPush("PUSH_ANY").attr("Text"), u"a  b");
  EXPECT_EQ(tell(u"answer HEARTBEAT instead <ERROR API=\"%1\" ErrNo=\"50101\" />"_s), u"ok");
  EXPECT_TRUE(client.ask(XmlElement("HEARTBEAT")).is("ERROR"));
  EXPECT_TRUE(client.ask(XmlElement("HEARTBEAT")).is("ANSWER"));
  EXPECT_EQ(tell(u"price HKG 00728 41.30"_s), u"ok");
  EXPECT_EQ(market.run([](PracticeMarket& m) { return m.instruments.find(u"HKG"_s, u"00728"_s)->quote.last; }),
            toPrice(41.3));
  EXPECT_EQ(tell(u"price HKG 00728 41.33"_s), u"41.33 is no price of 00728.");
  EXPECT_EQ(tell(u"price HKG"_s), u"It is: price EXCHANGE SYMBOL PRICE");
  EXPECT_EQ(tell(u"cut trading"_s), u"ok");
  EXPECT_TRUE(client.socket.waitForDisconnected());
}

TEST_F(PracticeControl, AnswersAreDroppedOrComeLate) {
  ASSERT_EQ(tell(u"answer HEARTBEAT drop"_s), u"ok");
  EXPECT_EQ(client.ask(u"<HEARTBEAT /><ZONE_LISTALL />"_s).attr("API"), u"ZONE_LISTALL");
  ASSERT_EQ(tell(u"answer HEARTBEAT delay 200"_s), u"ok");
  QElapsedTimer time;
  time.start();
  EXPECT_TRUE(client.ask(XmlElement("HEARTBEAT")).is("ANSWER"));
  EXPECT_GE(time.elapsed(), 180);
}

TEST_F(PracticeControl, EveryLinkIsCutAtTheVeryByte) {
  const auto heardUntilTheEnd = [](QAbstractSocket& socket, const char* request) {
    socket.write(
        EncodeTransportFrame("<TASK><MESSAGE Type=\"APIReq\" Reference=\"1\">"_ba + request + "</MESSAGE></TASK>"));
    EXPECT_TRUE(socket.waitForDisconnected());
    return socket.readAll().size();
  };
  ASSERT_EQ(tell(u"cut-after 17 sent"_s), u"ok");
  EXPECT_EQ(heardUntilTheEnd(client.socket, "<HEARTBEAT />"), 17);
  RawClient unheard(market);
  ASSERT_EQ(tell(u"cut-after 17 received"_s), u"ok");
  EXPECT_EQ(heardUntilTheEnd(unheard.socket, "<HEARTBEAT />"), 0);
  for (const auto& [name, port] :
       {std::pair(u"feed"_s, market.ports().feed), {u"distributor"_s, market.ports().distributor}}) {
    QTcpSocket socket;
    socket.connectToHost(QHostAddress::LocalHost, port);
    ASSERT_TRUE(socket.waitForConnected());
    ASSERT_EQ(tell(u"cut-after 13 "_s + name), u"ok");
    EXPECT_EQ(heardUntilTheEnd(socket, "<DFLOGON OMDC=\"Y\" TAVRO=\"Y\" />"), 13);
  }
}

TEST_F(PracticeControl, APushThatBreaksOneLinkStillReachesTheOthers) {
  RawClient second(market), third(market);
  second.enter(u"TWIN"_s, u"222222"_s);
  third.enter(u"CASH"_s, u"666666"_s);
  ASSERT_EQ(tell(u"cut-after 1 sent"_s), u"ok");
  ASSERT_EQ(tell(u"push all <ANSWER API=\"PUSH_ANY\" />"_s), u"ok");
  EXPECT_TRUE(second.waitForPush("PUSH_ANY"));
  EXPECT_TRUE(third.waitForPush("PUSH_ANY"));
}

TEST_F(PracticeControl, ClosedExchangesTakeNoOrders) {
  for (const auto& [session, refusal] :
       {std::pair(u"pre-closed"_s, u"50320"_s), {u"closed"_s, u"50324"_s}, {u"open"_s, {}}}) {
    ASSERT_EQ(tell(u"session "_s + session), u"ok");
    EXPECT_EQ(client.ask(wish("00728", "B", 500, 40).attr("OrderType", "LL")).firstChild().attr("ErrNo"), refusal);
  }
  EXPECT_EQ(client.waitForPush("PUSH_EXG_STATUS").attr("Exchange"), u"HKG");
}

TEST_F(PracticeControl, BadCertificatesAreShownToWhoeverConnectsNext) {
  for (const char* kind : {"good", "expired", "self-signed", "other-domain", "domain-in-the-middle"}) {
    ASSERT_EQ(tell(u"certificate "_s + QLatin1StringView(kind)), u"ok");
    QSslConfiguration tls = QSslConfiguration::defaultConfiguration();
    tls.setCaCertificates(QSslCertificate::fromPath(market.folder() + u"/authority.pem"_s));
    QSslSocket socket;
    socket.setSslConfiguration(tls);
    socket.connectToHostEncrypted(u"127.0.0.1"_s, market.ports().trading, u"trade1.practice.halvex.example"_s);
    EXPECT_EQ(socket.waitForEncrypted(), kind == "good"_L1) << kind;
  }
}

TEST_F(PracticeControl, TrafficIsPlayedAgainAsNews) {
  const QString number = place(wish("00728", "B", 500, 40.00).attr("OrderType", "LL"));
  const qint64 version = push("PUSH_ORD_QUE", number).attr("VersionNo").toLongLong();
  move("00728", 40.00);
  ASSERT_TRUE(push("PUSH_ORD_FIL_DET", number));
  ASSERT_EQ(tell(u"replay 100 2"_s), u"ok");
  qint64 last = version;
  for (int round = 0; round < 2; ++round) {
    const XmlNode again = push("PUSH_ORD_QUE", number);
    EXPECT_EQ(again.attr("Price"), u"40.0000");
    EXPECT_GT(again.attr("VersionNo").toLongLong(), last);
    EXPECT_TRUE(push("PUSH_ORD_FIL_DET", number));
    last = again.attr("VersionNo").toLongLong();
  }
  EXPECT_FALSE(client.waitForPush("PUSH_ORD_QUE", 100));
}

TEST_F(PracticeControl, TwoMarketsOnOneComputerKeepApart) {
  // The second was told the same ports, as every market is that people make.
  const QTemporaryDir place;
  const MarketFolder folder(place.path());
  ASSERT_TRUE(MarketFolder::prepare(place.path(), market.ports()));
  EXPECT_EQ(ControlServer::tell(folder, u"session closed"_s), u"The market of this folder does not run.");

  std::unique_ptr<PracticeMarket> second;
  ASSERT_TRUE(market.run([&](PracticeMarket&) {
    second = std::make_unique<PracticeMarket>(place.path());
    return second->start();
  }));
  EXPECT_NE(second->ports().trading, market.ports().trading);
  EXPECT_EQ(Deployment::load(folder.deploymentFile()).tradingServers[0].port, second->ports().trading);
  EXPECT_EQ(ControlServer::tell(folder, u"session closed"_s), u"ok");
  market.run([&](PracticeMarket& first) {
    EXPECT_EQ(second->session(), PracticeMarket::Session::Closed);
    EXPECT_EQ(first.session(), PracticeMarket::Session::Open);
    second.reset();
  });
}

TEST_F(PracticeControl, AFolderHasOneMarketAtATime) {
  EXPECT_FALSE(PracticeMarket(market.folder()).start());
  EXPECT_FALSE(MarketFolder::prepare(market.folder()));
  EXPECT_EQ(tell(u"status"_s).section(u'\n', 0, 0), u"ok");
}
