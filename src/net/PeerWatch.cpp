#include "net/PeerWatch.h"

#include <algorithm>

#ifdef Q_OS_LINUX
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

void watchPeer(const QAbstractSocket& socket, std::chrono::milliseconds silence) {
  const int fd = int(socket.socketDescriptor());
  tcp_info info{};
  socklen_t size = sizeof(info);
  const bool measured = getsockopt(fd, IPPROTO_TCP, TCP_INFO, &info, &size) == 0;
  const auto roundTrip = std::chrono::milliseconds(measured ? info.tcpi_rtt / 1000 : 0);
  const auto set = [fd](int level, int option, int value) { setsockopt(fd, level, option, &value, sizeof(value)); };
  // Sent data must be acknowledged in this time; an idle line is asked every second.
  set(IPPROTO_TCP, TCP_USER_TIMEOUT, int(std::max(silence, 10 * roundTrip).count()));
  set(IPPROTO_TCP, TCP_KEEPIDLE, 1);
  set(IPPROTO_TCP, TCP_KEEPINTVL, 1);
  set(SOL_SOCKET, SO_KEEPALIVE, 1);
}
#else
void watchPeer(const QAbstractSocket& socket, std::chrono::milliseconds) {
  const_cast<QAbstractSocket&>(socket).setSocketOption(QAbstractSocket::KeepAliveOption, 1);
}
#endif
