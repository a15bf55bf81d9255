// The ways to a server by its name: two addresses, of which the first does not answer, and a proxy.
#include <gtest/gtest.h>

#include "net/Proxy.h"
#include "net/TestFeedServer.h"
#include "net/TestLink.h"
#include "net/TestTradingServer.h"
#include "net/feed/CDistributorThread.h"
#include "net/feed/CMDFConnector.h"
#include "support/LogLines.h"

#ifdef Q_OS_LINUX
#include <dlfcn.h>
#include <netdb.h>

namespace {

constexpr const char* kName = "two.broker.test";
constexpr const char* kFirst = "127.0.0.2";

// Drops whatever would connect to it: its queue is full.
class SilentServer : public QTcpServer {
 public:
  explicit SilentServer(quint16 port) {
    setListenBacklogSize(0);
    EXPECT_TRUE(listen(QHostAddress(kFirst), port));
    pauseAccepting();
    inQueue_.connectToHost(serverAddress(), port);
    EXPECT_TRUE(inQueue_.waitForConnected());
  }

 private:
  QTcpSocket inQueue_;
};

// The only computer of an office that can look up the servers' names. All of them lie on this computer.
class OfficeProxy : public QTcpServer {
 public:
  explicit OfficeProxy(const QByteArray& exceptions = {}, const QByteArray& user = {}) {
    listen(QHostAddress::LocalHost);
    connect(this, &QTcpServer::newConnection, this, [this] {
      QTcpSocket* client = nextPendingConnection();
      connect(
          client, &QTcpSocket::readyRead, client, [=, this] { connectServer(*client); }, Qt::SingleShotConnection);
    });
    qputenv("https_proxy", "http://" + user + "127.0.0.1:" + QByteArray::number(serverPort()));
    qputenv("no_proxy", exceptions);
  }
  ~OfficeProxy() override {
    qunsetenv("https_proxy");
    qunsetenv("no_proxy");
  }

  QByteArray answer = "HTTP/1.1 200 OK\r\n\r\n";
  QStringList hosts;  // that clients have asked for
  int passwords = 0;

 private:
  void connectServer(QTcpSocket& client) {
    const QByteArray request = client.readAll();
    passwords += request.contains("Proxy-Authorization");
    const QString address = QString::fromLatin1(request).section(u' ', 1, 1);
    hosts << address.section(u':', 0, 0);
    auto* server = new QTcpSocket(&client);
    server->connectToHost(QHostAddress::LocalHost, address.section(u':', 1, 1).toUShort());
    connect(&client, &QTcpSocket::readyRead, server, [=, &client] { server->write(client.readAll()); });
    connect(server, &QTcpSocket::readyRead, &client, [=, &client] { client.write(server->readAll()); });
    connect(&client, &QTcpSocket::disconnected, server, &QTcpSocket::disconnectFromHost);
    client.write(answer);
  }
};

// Each link to a server of this name.
struct AllLinks {
  explicit AllLinks(const QString& host) : name(host) {
    feed.StartThread();
    distributor.StartThread();
  }
  bool areConnected() {
    return waitFor([&] { return !link.events.empty() && quotes.hasSeen("DFLOGON") && miniQuotes.connections; }) &&
           link.events[0].first == 2;
  }

  const QString name;
  TestTradingServer trading{identity()};
  TestFeedServer quotes, miniQuotes;
  Link link{trading.serverPort(), {.server = {.host = name}}};
  CMDFConnector feed{{.servers = {QStringLiteral("%1:%2").arg(name).arg(quotes.serverPort())}}};
  CDistributorThread distributor{name, miniQuotes.serverPort()};
};

}  // namespace

// In place of the system's own, which knows no such name.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found) {
  static const auto lookUp = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
  if (qstrcmp(name, kName) != 0) return lookUp(name, service, hints, found);
  if (const int error = lookUp(kFirst, service, hints, found)) return error;
  addrinfo* last = *found;
  while (last->ai_next) last = last->ai_next;
  return lookUp("127.0.0.1", service, hints, &last->ai_next);
}

TEST(HostConnector, EachLinkComesToTheSecondAddressWhenTheFirstIsSilent) {
  TestTradingServer trading(identity());
  TestFeedServer quotes, miniQuotes;
  const SilentServer silent[] = {SilentServer(trading.serverPort()), SilentServer(quotes.serverPort()),
                                 SilentServer(miniQuotes.serverPort())};
  const Link link(trading.serverPort(), {.server = {.host = kName}});
  CMDFConnector feed({.servers = {QStringLiteral("%1:%2").arg(kName).arg(quotes.serverPort())}});
  feed.StartThread();
  CDistributorThread distributor(kName, miniQuotes.serverPort());
  distributor.StartThread();
  constexpr int limit = 25'000;  // a socket alone waits for 30 seconds
  ASSERT_TRUE(
      waitFor([&] { return !link.events.empty() && quotes.hasSeen("DFLOGON") && miniQuotes.connections; }, limit));
  EXPECT_EQ(link.events[0].first, 2);
}

TEST(HostConnector, EachLinkComesToTheSecondAddressWhenTheFirstRefuses) {
  TestTradingServer trading(identity());
  TestFeedServer quotes;
  const LogLines log;
  const Link link(trading.serverPort(), {.server = {.host = kName}});
  CMDFConnector feed({.servers = {QStringLiteral("%1:%2").arg(kName).arg(quotes.serverPort())}});
  feed.StartThread();
  ASSERT_TRUE(waitFor([&] { return !link.events.empty() && quotes.hasSeen("DFLOGON"); }));
  EXPECT_EQ(link.events[0].first, 2);
  EXPECT_FALSE(log.has("does not answer")) << "nobody waits for an address that refuses";
}

// As a load balancer does whose server is down.
TEST(HostConnector, TheTradingLinkPassesOverAnAddressThatTakesTheConnectionAndDoesNotAnswer) {
  for (const bool closes : {true, false}) {
    std::optional<platform::TestClock> clock;
    if (!closes) clock.emplace();
    const TestTradingServer trading(identity());
    TestFeedServer balancer(trading.serverPort(), QHostAddress(kFirst));
    Link link(trading.serverPort(), {.server = {.host = kName}});
    ASSERT_TRUE(waitFor([&] { return balancer.last; }));
    closes ? balancer.last->close() : clock->advance(std::chrono::seconds(5));
    EXPECT_TRUE(link.connected()) << (closes ? "closed" : "silent");
  }
}

TEST(HostConnector, AProxyIsAskedForEachServerByItsName) {
  const OfficeProxy proxy;
  EXPECT_TRUE(AllLinks("known-to-the-proxy.test").areConnected());
  EXPECT_EQ(proxy.hosts, QStringList(3, "known-to-the-proxy.test"));
}

TEST(HostConnector, ExceptionsOfTheProxyAreReachedDirectly) {
  for (const char* exceptions : {"two.broker.test", "elsewhere.test,.broker.test"}) {
    const OfficeProxy proxy(exceptions);
    EXPECT_TRUE(AllLinks(kName).areConnected()) << exceptions;
    EXPECT_EQ(proxy.hosts, QStringList()) << exceptions;
  }
}

TEST(HostConnector, AProxyThatAsksForAPasswordIsNamedAsTheCause) {
  OfficeProxy proxy;
  proxy.answer = "HTTP/1.1 407 No\r\nProxy-Authenticate: Basic realm=\"office\"\r\nContent-Length: 0\r\n\r\n";
  const TestTradingServer trading(identity());
  Link link(trading.serverPort(), {.server = {.host = "known-to-the-proxy.test"}});
  EXPECT_EQ(link.next().failure, LinkFailure::ProxyNeedsPassword);
}

// Some proxies lock the user's account after a few.
TEST(HostConnector, APasswordThatTheProxyRefusesIsSentOnceByAllLinksTogether) {
  OfficeProxy proxy({}, "ann:old@");
  proxy.answer = "HTTP/1.1 407 No\r\nProxy-Authenticate: Basic realm=\"office\"\r\nConnection: close\r\n\r\n";
  AllLinks links("known-to-the-proxy.test");
  EXPECT_EQ(links.link.next().failure, LinkFailure::ProxyNeedsPassword);
  const int withTheFirstTrial = 2 + 3;
  EXPECT_TRUE(waitFor([&] { return proxy.hosts.size() == withTheFirstTrial; }));
  EXPECT_EQ(proxy.passwords, 1);
}

TEST(HostConnector, AServerThatTheProxyCannotReachHoldsUpNoLinkToAnother) {
  OfficeProxy proxy({}, "ann:right@");
  QObject asker;
  int found = 0;
  const auto findFor = [&](const char* server) {
    findProxy(QUrl(server), &asker, [&](const QNetworkProxy&) { ++found; });
  };
  findFor("https://first.test");
  ASSERT_TRUE(waitFor([&] { return found == 1; }));
  const QByteArray reached = std::exchange(proxy.answer, {});
  for (const char* dead : {"https://dead-one.test", "https://dead-two.test"}) findFor(dead);
  ASSERT_TRUE(waitFor([&] { return proxy.hosts.size() == 3; }));
  proxy.answer = reached;
  findFor("https://second.test");
  EXPECT_TRUE(waitFor([&] { return found == 2; }, 2500)) << "the others wait for 3 seconds";
  qDeleteAll(proxy.findChildren<QTcpSocket*>(QString(), Qt::FindDirectChildrenOnly));
  EXPECT_TRUE(waitFor([&] { return found == 4; })) << "no thread may outlive the test";
}
#endif
