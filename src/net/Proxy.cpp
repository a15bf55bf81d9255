#include "net/Proxy.h"

#include <QFutureWatcher>
#include <QHostAddress>
#include <QMutex>
#include <QPromise>
#include <QTcpSocket>
#include <QThreadPool>

namespace {

constexpr int kTrialLimit = 3000;  // milliseconds; a proxy refuses before it connects to the server

// Leaves out a password that the proxy refuses. Some proxies lock the user's account after a few wrong ones: so one
// connection tries it while all others wait, and after a refusal it is not sent again. Once the proxy has accepted it,
// none waits: a server that does not answer would hold up all others. The proxy may then still refuse it for a single
// server, to which this user may not go: it is left out for that one only.
QNetworkProxy withTriedPassword(QNetworkProxy proxy, const QUrl& server) {
  static QMutex turn;
  static QNetworkProxy accepted;
  static QList<std::pair<QNetworkProxy, QString>> refused;  // with the server's host
  if (proxy.user().isEmpty()) return proxy;
  QMutexLocker locker(&turn);
  const auto isRefused = [&](const auto& one) {
    return one.first == proxy && (one.second == server.host() || proxy != accepted);
  };
  if (std::ranges::none_of(refused, isRefused)) {
    if (proxy == accepted) locker.unlock();
    QTcpSocket trial;
    trial.setProxy(proxy);
    trial.connectToHost(server.host(), quint16(server.port(443)));  // many proxies refuse port 80 to everybody
    const bool isAccepted = trial.waitForConnected(kTrialLimit);
    if (!locker.isLocked()) locker.relock();
    if (isAccepted) accepted = proxy;
    if (trial.error() != QAbstractSocket::ProxyAuthenticationRequiredError) return proxy;
    qWarning("On the way to %s, the proxy %s refuses the password that the system has for it. It is not sent again.",
             qUtf8Printable(server.host()), qUtf8Printable(proxy.hostName()));
    refused.emplace_back(proxy, server.host());
  }
  proxy.setUser({});
  proxy.setPassword({});
  return proxy;
}

// Not by QNetworkProxyFactory::proxyForQuery(): while that waits, all other threads wait that make a socket.
QNetworkProxy askSystem(const QUrl& server) {
  if (server.host() == u"localhost" || QHostAddress(server.host()).isLoopback()) return QNetworkProxy::NoProxy;
  for (const QNetworkProxy& proxy : QNetworkProxyFactory::systemProxyForQuery(QNetworkProxyQuery(server)))
    if (proxy.capabilities().testFlag(QNetworkProxy::TunnelingCapability)) return withTriedPassword(proxy, server);
  return QNetworkProxy::NoProxy;
}

}  // namespace

void findProxy(const QUrl& server, QObject* asker, std::function<void(const QNetworkProxy&)> answer) {
  const auto found = std::make_shared<QPromise<QNetworkProxy>>();
  auto* watcher = new QFutureWatcher<QNetworkProxy>(asker);
  QObject::connect(watcher, &QFutureWatcherBase::finished, watcher, [watcher, answer = std::move(answer)] {
    watcher->deleteLater();
    answer(watcher->result());
  });
  found->start();
  watcher->setFuture(found->future());
  QThreadPool::globalInstance()->start([found, server] {
    QThreadPool::globalInstance()->releaseThread();  // lets other work begin while this thread only waits
    found->addResult(askSystem(server));
    found->finish();
    QThreadPool::globalInstance()->reserveThread();
  });
}
