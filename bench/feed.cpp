// 200,000 encrypted quotes a second for 2,000 codes, read by 50 windows with 40 codes each. How long the windows'
// thread works at most before a click would get its turn, in milliseconds of the processor: a busy machine does not
// count against it.
#include <QCoreApplication>
#include <QTcpServer>
#include <QTcpSocket>
#include <QThread>
#include <QTimer>

#include <unordered_map>

#include "bench/Report.h"
#include "core/AppMessages.h"
#include "core/XmlNode.h"
#include "net/feed/CMDFConnector.h"
#include "net/frames/TransportFrame.h"
#include "net/records/StockRecords.h"

namespace {

constexpr int kCodes = 2000, kWindows = 50, kCodesEach = kCodes / kWindows;
constexpr int kPerSecond = 200'000, kSeconds = 5, kQuotes = kPerSecond * kSeconds;

double workOfThread() { return processorTimeOf(CLOCK_THREAD_CPUTIME_ID); }

QuoteRecord quoteOf(int code) {
  QuoteRecord quote{.sequence = 1, .code = code, .nominal = quint32(1000 + code), .bid = 990, .ask = 1010};
  quote.trades.resize(5);
  quote.bidQueue.resize(20);
  quote.askQueue.resize(20);
  return quote;
}

// Sends each code's quote in turn, as many as are due.
class Market : public QThread {
 public:
  Market() {
    start();
    while (port == 0) msleep(1);
  }
  ~Market() override {
    quit();
    wait();
  }
  std::atomic<quint16> port = 0;

 private:
  void run() override {
    QTcpServer server;
    server.listen(QHostAddress::LocalHost);
    QTimer sending;
    QObject::connect(&server, &QTcpServer::newConnection, &server, [&] {
      QTcpSocket* client = server.nextPendingConnection();
      QObject::connect(client, &QTcpSocket::readyRead, client, [=, &sending] {
        const XmlNode logon = XmlNode::parse(TransportFramePayload(client->readAll())).firstChild().firstChild();
        if (logon.is("DFPUBLICLOGON")) send(client, FeedCipher::fromUuid(logon.attr("UUID")), sending);
      });
    });
    port = server.serverPort();
    exec();
  }

  static void send(QTcpSocket* client, const FeedCipher& cipher, QTimer& sending) {
    auto packed = std::make_shared<std::vector<QByteArray>>();
    for (int code = 1; code <= kCodes; ++code) packed->push_back(cipher.encrypt(writeRecord(quoteOf(code), 'A')));
    QObject::connect(&sending, &QTimer::timeout, client, [=, &sending, watch = Stopwatch(), sent = 0]() mutable {
      const int due = std::min(kQuotes, int(watch.milliseconds() * kPerSecond / 1000));
      for (; sent < due; ++sent) client->write((*packed)[size_t(sent % kCodes)]);
      if (sent == kQuotes) sending.stop();
    });
    sending.start(1);
  }
};

class Window : public platform::MessageTarget {
 public:
  Window(int firstCode, int& seen) : seen_(seen) {
    for (int i = 0; i < kCodesEach; ++i) prices_[firstCode + i] = 0;
  }

 private:
  qintptr onMessage(platform::Message& message) override {
    const auto* records = message.payload.get<FeedRecords>();
    if (!records) return 0;
    for (const FeedRecord record : *records) {
      const auto key = readRecord<QuoteKey>(record);
      const auto price = key ? prices_.find(key->code) : prices_.end();
      if (price == prices_.end()) continue;
      price->second = readRecord<QuoteRecord>(record)->nominal;
      ++seen_;
    }
    return 0;
  }
  std::unordered_map<int, quint32> prices_;
  int& seen_;
};

}  // namespace

int main(int argc, char** argv) {
  QCoreApplication application(argc, argv);
  Market market;
  CMDFConnector feed({.servers = {QStringLiteral("127.0.0.1:%1").arg(market.port)}, .publicLogon = true});
  int seen = 0;
  std::vector<std::unique_ptr<Window>> windows;
  for (int i = 0; i < kWindows; ++i) {
    windows.push_back(std::make_unique<Window>(1 + i * kCodesEach, seen));
    feed.RegisterWindow("OMDC", 'E', windows.back()->targetId());
  }
  feed.StartThread();

  double pause = 0, last = workOfThread();
  QTimer click;
  QObject::connect(&click, &QTimer::timeout, [&] {
    const double now = workOfThread();
    pause = std::max(pause, now - std::exchange(last, now));
    if (seen == kQuotes) QCoreApplication::quit();
  });
  click.start(1);
  QTimer::singleShot(kSeconds * 4000, [] { QCoreApplication::exit(1); });

  const double before = workOfThread();
  const Stopwatch watch;
  if (QCoreApplication::exec() != 0) {
    std::printf("Only %d of %d quotes arrived.\n", seen, kQuotes);
    return 1;
  }
  report("feed-thread-load-percent", (workOfThread() - before) / watch.milliseconds() * 100, 100, 1);
  return reportPause("feed-longest-pause-ms", pause) ? 0 : 1;
}
