// Connects a socket to a server by its name: through the proxy that the system names for it, if there is one. Otherwise
// it tries the addresses of that name in turn, until the owner calls `stop`.
//
// A Qt socket does that by itself, but waits 30 seconds for an address that does not answer. Our links give up earlier,
// and would never come to the next one.
#pragma once

#include <QAbstractSocket>

#include <functional>

#include "platform/Clock.h"

class HostConnector {
 public:
  struct Owner {
    // Begins to connect the socket to this address, or to this name if a proxy looks it up.
    std::function<void(const QString& host)> connect;
    // Gets all errors of the socket, also once it is connected. An address that fails before `stop` is an error only
    // when it is the last one.
    std::function<void(QAbstractSocket::SocketError)> onError;
  };

  // Works on the socket's thread. The socket must outlive this object.
  HostConnector(QAbstractSocket& socket, Owner owner);

  // `limit` is how long the owner waits for the server altogether: the addresses share it.
  void start(const QString& host, quint16 port, std::chrono::milliseconds limit);
  // Tries no further address: the server has answered, or the owner gives up. Leaves the socket as it is.
  void stop();

 private:
  void lookUp(const QString& host, std::chrono::milliseconds limit);
  void tryNext();
  void onError(QAbstractSocket::SocketError error);

  QAbstractSocket& socket_;
  const Owner owner_;
  int turn_ = 0;                       // counts the calls of `stop`: answers to an earlier turn are dropped
  QStringList left_;                   // the addresses still to be tried
  std::chrono::milliseconds share_{};  // the time for each address but the last
  platform::Timer next_;
};
