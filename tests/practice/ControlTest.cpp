// What tests and people can do to a running market from outside.
#include "practice/QuietMarket.h"

using namespace Qt::StringLiterals;

struct PracticeControl : QuietMarket {
  QString tell(const QString& command) { return ControlServer::tell(market.ports().control, command); }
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
  EXPECT_TRUE(client.socket.waitForDisconnected(3000));
}

TEST_F(PracticeControl, BadCertificatesAreShownToWhoeverConnectsNext) {
  for (const char* kind : {"good", "expired", "self-signed", "other-domain", "domain-in-the-middle"}) {
    ASSERT_EQ(tell(u"certificate "_s + QLatin1StringView(kind)), u"ok");
    QSslConfiguration tls = QSslConfiguration::defaultConfiguration();
    tls.setCaCertificates(QSslCertificate::fromPath(market.folder() + u"/authority.pem"_s));
    QSslSocket socket;
    socket.setSslConfiguration(tls);
    socket.connectToHostEncrypted(u"127.0.0.1"_s, market.ports().trading, u"trade1.practice.halvex.example"_s);
    EXPECT_EQ(socket.waitForEncrypted(3000), kind == "good"_L1) << kind;
  }
}

TEST_F(PracticeControl, TrafficIsPlayedAgainAsNews) {
  const QString number = place(wish("00728", "B", 500, 40.00).attr("OrderType", "LL"));
  const qint64 version = push("PUSH_ORD_QUE", number).attr("VersionNo").toLongLong();
  ASSERT_EQ(tell(u"replay 100 2"_s), u"ok");
  qint64 last = version;
  for (int round = 0; round < 2; ++round) {
    const XmlNode again = push("PUSH_ORD_QUE", number);
    EXPECT_EQ(again.attr("Price"), u"40.0000");
    EXPECT_GT(again.attr("VersionNo").toLongLong(), last);
    last = again.attr("VersionNo").toLongLong();
  }
  EXPECT_FALSE(client.waitForPush("PUSH_ORD_QUE", 100));
}
