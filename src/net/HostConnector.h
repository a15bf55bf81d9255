// Connects a socket to a server by its name, which may have several addresses: tries them in turn until one takes the
// connection.
//
// A Qt socket does that by itself, but waits 30 seconds for an address that does not answer. Our links give up earlier,
// and would never come to the next one.
#pragma once

#include <QAbstractSocket>
#include <QHostAddress>

#include <functional>

#include "platform/Clock.h"

class HostConnector {
 public:
  struct Owner {
    // Begins to connect the socket to this address.
    std::function<void(const QHostAddress&)> connect;
    // Gets all errors of the socket, also once it is connected. An address that fails is an error only when it is the
    // last one.
    std::function<void(QAbstractSocket::SocketError, const QString& text)> onError;
  };

  // Works on the socket's thread. The socket must outlive this object.
  HostConnector(QAbstractSocket& socket, Owner owner);

  // `limit` is how long the owner waits for the server altogether: the addresses share it.
  void start(const QString& host, std::chrono::milliseconds limit);
  // Tries no further address. Leaves the socket as it is.
  void stop();

 private:
  void tryNext();
  void onError(QAbstractSocket::SocketError error, const QString& text);

  QAbstractSocket& socket_;
  const Owner owner_;
  int lookup_ = 0;                     // the id of the running look-up of the name; 0: none
  QList<QHostAddress> left_;           // still to be tried
  std::chrono::milliseconds share_{};  // the time for each address but the last
  platform::Timer next_;
};
