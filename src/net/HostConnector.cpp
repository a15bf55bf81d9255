#include "net/HostConnector.h"

#include <QHostInfo>

using namespace std::chrono_literals;

namespace {

constexpr auto kLongestShare = 5s;

}  // namespace

HostConnector::HostConnector(QAbstractSocket& socket, Owner owner) : socket_(socket), owner_(std::move(owner)) {
  QObject::connect(&socket, &QAbstractSocket::connected, &socket, [this] { stop(); });
  QObject::connect(&socket, &QAbstractSocket::errorOccurred, &socket,
                   [this](QAbstractSocket::SocketError error) { onError(error, socket_.errorString()); });
}

void HostConnector::start(const QString& host, std::chrono::milliseconds limit) {
  stop();
  // Looking up an address would ask for its name.
  if (const QHostAddress address(host); !address.isNull()) return owner_.connect(address);
  lookup_ = QHostInfo::lookupHost(host, &socket_, [this, limit](const QHostInfo& found) {
    if (found.lookupId() != lookup_) return;
    lookup_ = 0;
    left_ = found.addresses();
    if (left_.isEmpty()) return owner_.onError(QAbstractSocket::HostNotFoundError, found.errorString());
    share_ = std::min<std::chrono::milliseconds>(kLongestShare, limit / left_.size());
    tryNext();
  });
}

void HostConnector::stop() {
  lookup_ = 0;
  left_.clear();
  next_.stop();
}

void HostConnector::tryNext() {
  socket_.abort();
  const QHostAddress address = left_.takeFirst();
  if (!left_.isEmpty()) {
    next_.startOnce(share_, [this, address] {
      qWarning("%s does not answer: the server's next address is tried", qUtf8Printable(address.toString()));
      tryNext();
    });
  }
  owner_.connect(address);
}

void HostConnector::onError(QAbstractSocket::SocketError error, const QString& text) {
  if (left_.isEmpty()) return owner_.onError(error, text);
  // By the timer, since this runs within a signal of the socket.
  next_.startOnce(0ms, [this] { tryNext(); });
}
