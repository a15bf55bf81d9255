// From the call that posts an order to its last byte on the wire, in milliseconds, a tenth of the orders being faster.
//
// Measured at the other end, where the order has come through the network of this computer and out of TLS again: the
// sending alone takes less.
#include <QCoreApplication>
#include <QThread>

#include <atomic>

#include "bench/Report.h"
#include "model/requests/OrderCreation.h"
#include "net/CQuorvinAPIThread.h"
#include "tests/net/TestTradingServer.h"

namespace {

constexpr int kOrders = 1000;

const CertificateAuthority authority = CertificateAuthority::create();

class Server : public QThread {
 public:
  Server() {
    start();
    while (port == 0) msleep(1);
  }
  ~Server() override {
    quit();
    wait();
  }
  std::atomic<quint16> port = 0;
  std::atomic<int> orders = 0;
  std::atomic<double> lastArrival = 0;

 private:
  void run() override {
    TestTradingServer server(authority.issue({.hostName = "trade.broker.test"}));
    server.answer = [this](const XmlNode& message) {
      if (message.firstChild().is("ORDERS_CREATE")) {
        lastArrival = watch.milliseconds();
        ++orders;
      }
      return QString();
    };
    port = server.serverPort();
    exec();
  }

 public:
  const Stopwatch watch;
};

}  // namespace

int main(int argc, char** argv) {
  QCoreApplication application(argc, argv);
  Server server;
  ApiClientSettings settings;
  settings.server = {.host = "127.0.0.1",
                     .port = server.port,
                     .domain = "broker.test",
                     .authorities = QList{QSslCertificate(authority.own().certificate)}};
  CQuorvinAPIThread link(settings);
  link.start();
  for (int i = 0; i < 5000 && !link.isConnected(); ++i) QThread::msleep(1);
  if (!link.isConnected()) return 1;

  OrderRequestRecord order{.AccountID = "0012345678", .AccountType = "M", .Exchange = "HKG", .Symbol = "00700"};
  std::vector<double> times;
  for (int i = 0; i < kOrders; ++i) {
    order.quantity = 100 * (i + 1);
    const double begin = server.watch.milliseconds();
    if (!link.PostApiRequest(BuildOrdersCreateRequest(order), nullptr)) return 1;
    while (server.orders <= i) QThread::yieldCurrentThread();
    times.push_back(server.lastArrival - begin);
  }
  return reportTime("order-wire-ms", fastTenth(times), 1) ? 0 : 1;
}
