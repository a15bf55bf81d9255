// The trading link, broken off at any byte.
#include <gtest/gtest.h>

#include <QLoggingCategory>
#include <QRandomGenerator>
#include <QTcpServer>

#include <list>

#include "net/TestLink.h"
#include "net/TestTradingServer.h"

namespace {

// Between client and server; parts them after so many bytes, whoever sent them.
class Cutter : public QTcpServer {
 public:
  explicit Cutter(quint16 serverPort) {
    listen(QHostAddress::LocalHost);
    connect(this, &QTcpServer::newConnection, this, [this, serverPort] {
      client_ = nextPendingConnection();
      server_.connectToHost(QHostAddress::LocalHost, serverPort);
      server_.waitForConnected();
      client_->setSocketOption(QAbstractSocket::LowDelayOption, 1);
      server_.setSocketOption(QAbstractSocket::LowDelayOption, 1);
      connect(client_, &QTcpSocket::readyRead, this, [this] { pass(*client_, server_); });
      connect(&server_, &QTcpSocket::readyRead, this, [this] { pass(server_, *client_); });
    });
  }

  void cutAfter(qint64 bytes) { left_ = bytes; }

 private:
  void pass(QTcpSocket& from, QTcpSocket& to) {
    const QByteArray bytes = from.readAll().left(left_);
    left_ -= bytes.size();
    to.write(bytes);
    to.flush();
    if (left_ > 0) return;
    client_->abort();
    server_.abort();
  }

  qint64 left_ = std::numeric_limits<qint64>::max();
  QTcpSocket* client_ = nullptr;
  QTcpSocket server_;
};

class CutLink : public testing::Test {
 protected:
  CutLink() {
    // A thousand handshakes take as long as their curve does.
    QSslConfiguration quick = usual_;
    quick.setEllipticCurves({QSslEllipticCurve::fromLongName("prime256v1")});
    QSslConfiguration::setDefaultConfiguration(quick);
    QLoggingCategory::setFilterRules("default.warning=false");
  }
  ~CutLink() override {
    QLoggingCategory::setFilterRules("");
    QSslConfiguration::setDefaultConfiguration(usual_);
  }

  QRandomGenerator random{2026};

 private:
  const QSslConfiguration usual_ = QSslConfiguration::defaultConfiguration();
};

// By the seed of its chance.
class CutTraffic : public CutLink, public testing::WithParamInterface<int> {};

}  // namespace

TEST_P(CutTraffic, EachOfAHundredCutsIsReportedAndNothingArrivesTwice) {
  random.seed(quint32(GetParam()));
  QStringList taken, answered;  // the numbers of orders, at the server and back at the client
  TestTradingServer server(identity());
  server.answer = [&](const XmlNode& message) {
    taken << message.firstChild().attr("N");
    return server.message("APIReqReply", message.attr("Reference"),
                          QStringLiteral("<ANSWER API=\"ORDERS_CREATE\" N=\"%1\" />").arg(taken.last()));
  };
  const auto order = [](const QString& number) { return QStringLiteral("<ORDERS_CREATE N=\"%1\" />").arg(number); };
  int orders = 0;
  for (int round = 0; round < 10; ++round) {
    std::list<Cutter> cutters;
    std::list<Link> links;
    for (int i = 0; i < 10; ++i) links.emplace_back(cutters.emplace_back(server.serverPort()).serverPort());
    auto cutter = cutters.begin();
    for (Link& link : links) {
      ASSERT_TRUE(link.connected());
      link.next();
      cutter++->cutAfter(1 + random.bounded(4000));
      while (true) {
        for (int n = 0; n < 3; ++n) link.thread->PostApiRequest(order(QString::number(++orders)), nullptr);
        const ApiClientEvent& event = link.next();
        if (event.kind != ApiClientEvent::Reply) {
          ASSERT_EQ(event.kind, ApiClientEvent::Connection) << "a cut was not reported";
          EXPECT_EQ(std::pair(event.first, event.second), std::pair(0, 1));
          break;
        }
        answered << event.data->element.attr("N");
        EXPECT_EQ(*event.data->requestText, order(answered.last()));
      }
      EXPECT_FALSE(link.thread->PostApiRequest(order("late"), nullptr));
    }
    for (const Link& link : links) {
      const auto isDown = [](const ApiClientEvent& event) {
        return event.kind == ApiClientEvent::Connection && !event.first;
      };
      EXPECT_EQ(std::find_if(link.events.begin(), link.events.end(), isDown), link.events.end() - 1)
          << "something was told behind the cut";
    }
  }
  EXPECT_GT(answered.size(), 100);
  EXPECT_EQ(taken.removeDuplicates(), 0);
  EXPECT_EQ(answered.removeDuplicates(), 0);
}

INSTANTIATE_TEST_SUITE_P(Seeds, CutTraffic, testing::Range(0, 10));

TEST_F(CutLink, ACutHandshakeIsReportedAsALinkThatWasNeverMade) {
  TestTradingServer server(identity());
  for (int bytes = 1; bytes < 700; bytes += 1 + random.bounded(40)) {
    Cutter cutter(server.serverPort());
    cutter.cutAfter(bytes);
    Link link(cutter.serverPort());
    const ApiClientEvent& event = link.next();
    ASSERT_EQ(event.kind, ApiClientEvent::Connection) << bytes;
    EXPECT_EQ(std::pair(event.first, event.second), std::pair(0, 0)) << bytes;
    EXPECT_NE(event.failure, LinkFailure::None);
  }
  EXPECT_EQ(server.bytes, 0);
}
