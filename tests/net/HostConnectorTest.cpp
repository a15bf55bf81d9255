// A server whose name has two addresses, of which the first does not answer.
#include <gtest/gtest.h>

#include "net/TestFeedServer.h"
#include "net/TestLink.h"
#include "net/TestTradingServer.h"
#include "net/feed/CDistributorThread.h"
#include "net/feed/CMDFConnector.h"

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
  QElapsedTimer time;
  time.start();
  const Link link(trading.serverPort(), {.server = {.host = kName}});
  CMDFConnector feed({.servers = {QStringLiteral("%1:%2").arg(kName).arg(quotes.serverPort())}});
  feed.StartThread();
  CDistributorThread distributor(kName, miniQuotes.serverPort());
  distributor.StartThread();
  ASSERT_TRUE(waitFor([&] { return !link.events.empty() && quotes.hasSeen("DFLOGON") && miniQuotes.connections; }));
  EXPECT_EQ(link.events[0].first, 2);
  EXPECT_LT(time.elapsed(), 7000);
}

TEST(HostConnector, EachLinkComesToTheSecondAddressWhenTheFirstRefuses) {
  TestTradingServer trading(identity());
  TestFeedServer quotes;
  QElapsedTimer time;
  time.start();
  const Link link(trading.serverPort(), {.server = {.host = kName}});
  CMDFConnector feed({.servers = {QStringLiteral("%1:%2").arg(kName).arg(quotes.serverPort())}});
  feed.StartThread();
  ASSERT_TRUE(waitFor([&] { return !link.events.empty() && quotes.hasSeen("DFLOGON"); }));
  EXPECT_EQ(link.events[0].first, 2);
  EXPECT_LT(time.elapsed(), 3000);
}
#endif
