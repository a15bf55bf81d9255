#include "net/HostConnector.h"

#include <QHostInfo>

#include "net/Proxy.h"

using namespace std::chrono_literals;

namespace {

constexpr auto kLongestShare = 5s;

}  // namespace

HostConnector::HostConnector(QAbstractSocket& socket, Owner owner) : socket_(socket), owner_(std::move(owner)) {
  QObject::connect(&socket, &QAbstractSocket::errorOccurred, &socket,
                   [this](QAbstractSocket::SocketError error) { onError(error); });
}

void HostConnector::start(const QString& host, quint16 port, std::chrono::milliseconds limit) {
  stop();
  // Systems name a proxy for each scheme. That of https passes on whatever is sent.
  QUrl server;
  server.setScheme(QStringLiteral("https"));
  server.setHost(host);
  server.setPort(port);
  findProxy(server, &socket_, [=, this, turn = turn_](const QNetworkProxy& proxy) {
    if (turn != turn_) return;
    socket_.setProxy(proxy);
    // The proxy gets the name: in many offices no other computer can look it up. An address is not looked up, since
    // that would ask for its name.
    if (proxy.type() != QNetworkProxy::NoProxy || !QHostAddress(host).isNull()) return owner_.connect(host);
    lookUp(host, limit);
  });
}

void HostConnector::lookUp(const QString& host, std::chrono::milliseconds limit) {
  QHostInfo::lookupHost(host, &socket_, [this, limit, turn = turn_](const QHostInfo& found) {
    if (turn != turn_) return;
    for (const QHostAddress& address : found.addresses()) left_ << address.toString();
    if (left_.isEmpty()) return owner_.onError(QAbstractSocket::HostNotFoundError);
    share_ = std::min<std::chrono::milliseconds>(kLongestShare, limit / left_.size());
    tryNext();
  });
}

void HostConnector::stop() {
  ++turn_;
  left_.clear();
  next_.stop();
}

void HostConnector::tryNext() {
  socket_.abort();
  const QString address = left_.takeFirst();
  if (!left_.isEmpty()) {
    next_.startOnce(share_, [this, address] {
      qWarning("%s does not answer: the server's next address is tried", qUtf8Printable(address));
      tryNext();
    });
  }
  owner_.connect(address);
}

void HostConnector::onError(QAbstractSocket::SocketError error) {
  if (left_.isEmpty()) return owner_.onError(error);
  // By the timer, since this runs within a signal of the socket.
  next_.startOnce(0ms, [this] { tryNext(); });
}
