#include "net/Proxy.h"

#include <QFutureWatcher>
#include <QHostAddress>
#include <QPromise>
#include <QThreadPool>

namespace {

// Not by QNetworkProxyFactory::proxyForQuery(): while that waits, all other threads wait that make a socket.
QNetworkProxy askSystem(const QUrl& server) {
  if (server.host() == u"localhost" || QHostAddress(server.host()).isLoopback()) return QNetworkProxy::NoProxy;
  for (const QNetworkProxy& proxy : QNetworkProxyFactory::systemProxyForQuery(QNetworkProxyQuery(server)))
    if (proxy.capabilities().testFlag(QNetworkProxy::TunnelingCapability)) return proxy;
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
