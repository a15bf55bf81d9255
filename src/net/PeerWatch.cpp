#include "net/PeerWatch.h"

#ifdef Q_OS_LINUX
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

void watchPeer(const QAbstractSocket& socket) {
  const int fd = int(socket.socketDescriptor());
  const auto set = [fd](int level, int option, int value) { setsockopt(fd, level, option, &value, sizeof(value)); };
  // The limit counts from the last packet that came. An idle peer is asked every 3 seconds, and one that has not
  // answered every second, so that the limit is kept to the second.
  set(IPPROTO_TCP, TCP_USER_TIMEOUT, int(kSilenceLimit.count()));
  set(IPPROTO_TCP, TCP_KEEPIDLE, 3);
  set(IPPROTO_TCP, TCP_KEEPINTVL, 1);
  set(SOL_SOCKET, SO_KEEPALIVE, 1);
}
#else
void watchPeer(const QAbstractSocket& socket) {
  const_cast<QAbstractSocket&>(socket).setSocketOption(QAbstractSocket::KeepAliveOption, 1);
}
#endif
