#include "net/PeerWatch.h"

#ifdef Q_OS_LINUX
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

void watchPeer(const QAbstractSocket& socket) {
  const int fd = int(socket.socketDescriptor());
  const auto set = [fd](int level, int option, int value) { setsockopt(fd, level, option, &value, sizeof(value)); };
  // Sent data must be acknowledged in this time; an idle line is asked every second.
  set(IPPROTO_TCP, TCP_USER_TIMEOUT, int(kSilenceLimit.count()));
  set(IPPROTO_TCP, TCP_KEEPIDLE, 1);
  set(IPPROTO_TCP, TCP_KEEPINTVL, 1);
  set(SOL_SOCKET, SO_KEEPALIVE, 1);
}
#else
void watchPeer(const QAbstractSocket& socket) {
  const_cast<QAbstractSocket&>(socket).setSocketOption(QAbstractSocket::KeepAliveOption, 1);
}
#endif
