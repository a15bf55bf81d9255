// A line that drops every packet, made by a filter on the far end's socket.
#include "net/PeerWatch.h"

#include <gtest/gtest.h>

#include <QTcpServer>
#include <QTcpSocket>
#include <QThread>

#include <cerrno>

#ifdef Q_OS_LINUX
#include <linux/filter.h>
#include <sys/socket.h>

namespace {

struct WatchedLine : testing::Test {
  void SetUp() override {
    ASSERT_TRUE(server.listen(QHostAddress::LocalHost));
    near.connectToHost(QHostAddress::LocalHost, server.serverPort());
    ASSERT_TRUE(near.waitForConnected() && server.waitForNewConnection(5000));
    far = server.nextPendingConnection();
    watchPeer(near);
    sock_filter dropAll = BPF_STMT(BPF_RET | BPF_K, 0);
    const sock_fprog filter{1, &dropAll};
    const int result = setsockopt(int(far->socketDescriptor()), SOL_SOCKET, SO_ATTACH_FILTER, &filter, sizeof(filter));
    if (result != 0 && errno == EPERM) GTEST_SKIP() << "Here only the system's administrator may filter packets.";
    ASSERT_EQ(result, 0);
  }
  bool isGivenUpWithin(int ms) {
    near.waitForDisconnected(ms);
    return near.state() == QAbstractSocket::UnconnectedState;
  }

  QTcpServer server;
  QTcpSocket near;
  QTcpSocket* far = nullptr;
};

}  // namespace

TEST_F(WatchedLine, OutlastsAnOutageOfFourSeconds) {
  near.write("order");
  near.flush();
  QThread::sleep(4);
  const int none = 0;
  setsockopt(int(far->socketDescriptor()), SOL_SOCKET, SO_DETACH_FILTER, &none, sizeof(none));
  ASSERT_TRUE(far->waitForReadyRead());
  EXPECT_EQ(far->readAll(), "order");
  EXPECT_FALSE(isGivenUpWithin(10));
}

TEST_F(WatchedLine, IsGivenUpWhenItStaysSilent) {
  EXPECT_FALSE(isGivenUpWithin(9000));
  EXPECT_TRUE(isGivenUpWithin(3000));
}
#endif
