// An order book with 10,000 orders while the server reports 500 changes a second for ten seconds, with somebody typing
// into an order pad beside it.
//
// The longest pause is counted in the processor's time between two moments at which the program had nothing to do: no
// key can have waited longer. The time until a change can be seen runs from the server's thread to the painted row; what
// the program spent in the queue for a processor on a busy machine does not count.
#include <QAbstractEventDispatcher>
#include <QFile>
#include <QPaintEvent>
#include <QTemporaryDir>

#include <atomic>
#include <ctime>
#include <mutex>
#include <thread>

#include <sys/syscall.h>
#include <unistd.h>

#include "bench/SampleOrders.h"
#include "controls/edit/CFloatEdit.h"
#include "core/AppMessages.h"
#include "look/Look.h"
#include "model/routing/ReplyDecoder.h"
#include "orders/Orders.h"
#include "orders/book/COrderBookHKG.h"
#include "platform/windows/Application.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "tests/support/FakeGate.h"
#include "tests/support/Wait.h"

using namespace std::chrono_literals;

namespace {

constexpr int kOrders = 10000, kPushesPerSecond = 500, kSeconds = 10, kKeysPerSecond = 20;
constexpr double kPauseLimit = 16, kVisibleLimit = 100;  // milliseconds

int firstNumber(int position) { return position / 3 * 4 + position % 3; }  // every fourth sample is of another zone

CApiReplyData read(const char* api, const QByteArray& text, bool isPush = false) {
  CApiReplyData data;
  data.API = QLatin1String(api);
  data.element = XmlNode::parse(text);
  data.rows = decodeReply(data.API, data.element);
  data.isPush = isPush;
  return data;
}

class Program : public CHalvexClientApp {
 public:
  Program() {
    account_.AccountID = QStringLiteral("0012345678");
    account_.AccountType = QStringLiteral("M");
    file(read("EXCHANGE_LISTALL", "<ANSWERS><ROW Exchange='HKG' Zone='ZoneA'/><ROW Exchange='SSE' Zone='ZoneA'/>"
                                  "<ROW Exchange='USEX' Zone='ZoneB'/></ANSWERS>"));
    file(read("ACCOUNTTYPE_LIST_TUPLE",
              "<ANSWERS><ROW AccountID='0012345678' AccountType='M' AccountTypeStatus='1'/></ANSWERS>"));
    QByteArray orders = "<ANSWERS>";
    for (int i = 0; i < kOrders; ++i) orders += sampleOrder(firstNumber(i));
    file(read("ORDERS_LISTBYACCOUNTID", orders + "</ANSWERS>"));
  }
  void file(const CApiReplyData& data) { data.isPush ? m_router.onPush(data) : m_router.onReply(data); }
  std::vector<const CEAccount*> GetEAccounts() const override { return {&account_}; }

  std::atomic<int> filedPushes = 0;

 protected:
  qintptr onMessage(platform::Message& message) override {
    if (message.id != WM_APP_API_PUSH) return CHalvexClientApp::onMessage(message);
    file(*message.payload.get<CApiReplyData>());
    ++filedPushes;
    return 0;
  }

 private:
  CEAccount account_;
};

// Milliseconds that this thread was ready to run, but had no processor.
double queued(int thread) {
  QFile statistics(QStringLiteral("/proc/self/task/%1/schedstat").arg(thread));
  if (!statistics.open(QIODevice::ReadOnly)) return 0;
  return statistics.readAll().split(' ').value(1).toDouble() / 1e6;
}

double processorTime() {
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

// The server's side: new orders, fills and cancels, most of them among the latest orders, as on a real day.
class Server {
 public:
  struct Push {
    QString orderNo;
    double sentAt, queuedBefore;
  };

  explicit Server(platform::TargetId program) : program_(program), guiThread_(int(syscall(SYS_gettid))) {}

  QByteArray next(const char*& name) {
    const int turn = count_++;
    const auto version = QByteArray::number(count_ + 1);
    if (turn % 10 == 0) {  // a new order
      name = "PUSH_ORD_NEW";
      latest_ = firstNumber(kOrders + turn / 10);
      last_ = sampleOrderNo(latest_);
      return sampleOrder(latest_).replace("<ROW", "<ANSWER");
    }
    const int back = turn % 3 ? turn * 7 % 25 : turn * 7919 % kOrders;  // on screen, or anywhere
    last_ = sampleOrderNo(firstNumber(kOrders + turn / 10 - back));
    const bool isFill = turn % 2;
    name = isFill ? "PUSH_ORD_FIL" : "PUSH_ORD_STATUS_UPD";
    return "<ANSWER OrderNo='" + QByteArray::number(last_) + "' VersionNo='" + version +
           "' Price='12.35' OrderQty='5000' CumQty='" + version + "' LeaveQty='4000' Status='" +
           (isFill ? "601" : "402") + "' ExecutedPrice='12.34' NetAmt='-12368.54' LastFillDT='20261228101112'/>";
  }

  void send() {
    const char* name = nullptr;
    const QByteArray text = next(name);
    auto push = std::make_unique<CApiReplyData>(read(name, text, true));
    const std::lock_guard guard(lock_);
    waiting_.push_back({QString::number(last_), watch_.milliseconds(), queued(guiThread_)});
    platform::post(program_, {WM_APP_API_PUSH, 0, 0, std::move(push)});
  }

  // Forgets what need not be waited for any more, and keeps the longest time that a change on screen has taken.
  enum Sight { NotYet, Painted, ScrolledAway };
  void see(const std::function<Sight(const QString& orderNo)>& sightOf) {
    const std::lock_guard guard(lock_);
    const double now = watch_.milliseconds(), queuedNow = queued(guiThread_);
    std::erase_if(waiting_, [&](const Push& push) {
      const Sight sight = sightOf(push.orderNo);
      if (sight == Painted) slowest = std::max(slowest, now - push.sentAt - (queuedNow - push.queuedBefore));
      return sight != NotYet;
    });
  }
  size_t unseen() const { return waiting_.size(); }

  double slowest = 0;

 private:
  const platform::TargetId program_;
  const int guiThread_;
  const Stopwatch watch_;
  int count_ = 0;
  int latest_ = 0;
  qint64 last_ = 0;
  std::mutex lock_;
  std::vector<Push> waiting_;
};

// Looks at what the list paints.
class Eye : public QObject {
 public:
  Eye(CGridOrderBook& grid, Server& server) : grid_(grid), server_(server) { grid.viewport()->installEventFilter(this); }

  void look(const QRegion& painted) {
    server_.see([&](const QString& orderNo) {
      const COrders* order = theApp().m_mainStorage.orders.GetOrder(orderNo);
      const int row = order ? grid_.rowOf(*order) : -1;
      if (row < 0) return Server::NotYet;
      const QRect place = grid_.visualRect(grid_.model()->index(row, 1));
      if (!place.intersects(grid_.viewport()->rect())) return Server::ScrolledAway;
      return painted.intersects(place) ? Server::Painted : Server::NotYet;
    });
  }

 protected:
  bool eventFilter(QObject*, QEvent* event) override {
    if (event->type() == QEvent::Paint) look(static_cast<QPaintEvent*>(event)->region());
    return false;
  }

 private:
  CGridOrderBook& grid_;
  Server& server_;
};

void type(QWidget& window, bool digit) {
  for (const auto type : {QEvent::KeyPress, QEvent::KeyRelease}) {
    QKeyEvent key(type, digit ? Qt::Key_5 : Qt::Key_Backspace, Qt::NoModifier, digit ? QStringLiteral("5") : QString());
    QCoreApplication::sendEvent(window.windowHandle(), &key);
  }
}

bool report(const char* name, double ours, double limit) {
  std::printf("%s %.2f %.2f %.2f%s\n", name, ours, limit, ours / limit, ours <= limit ? "" : "  over the limit");
  return ours <= limit;
}

}  // namespace

int main(int argc, char** argv) {
  QTemporaryDir folder;
  qputenv("HALVEX_SETTINGS", folder.filePath(QStringLiteral("settings.json")).toUtf8());
  platform::Application application(argc, argv);
  application.setStyle(new look::Style);
  application.setPalette(application.style()->standardPalette());
  application.setFont(look::font(look::kSizes[0].text));

  Program app;
  FakeGate gate;
  app.m_nUserLevel = 2;  // sees the day's fills summed up as well
  registerOrders(app);
  app.mainFrame().resize(1440, 900);
  app.mainFrame().show();
  CChildFrame* pad = app.m_windows.open(WindowKind::OrderInputQuickHKG);
  CChildFrame* book = app.m_windows.open(WindowKind::OrderBookHKG);
  book->setPlace({0, 300, 1430, 520});
  pad->activate();
  auto* quantity = pad->findChildren<CFloatEdit*>().last();
  quantity->setFocus();
  auto* grid = book->findChild<CGridOrderBook*>();
  app.mainFrame().activateWindow();
  waitFor([&] { return quantity->hasFocus(); });
  if (grid->model()->rowCount() != kOrders) {
    std::printf("The book has %d orders\n", grid->model()->rowCount());
    return 1;
  }

  Server server(app.targetId());
  Eye eye(*grid, server);
  double pause = 0, idleAt = processorTime();
  QObject::connect(QAbstractEventDispatcher::instance(), &QAbstractEventDispatcher::aboutToBlock, &application, [&] {
    const double now = processorTime();
    pause = std::max(pause, now - std::exchange(idleAt, now));
  });
  int typed = 0;
  QObject::connect(quantity, &CFloatEdit::valueChanged, &application, [&] { ++typed; });

  std::thread traffic([&] {
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < kPushesPerSecond * kSeconds; ++i) {
      std::this_thread::sleep_until(start + i * 1000ms / kPushesPerSecond);
      server.send();
      if (i % (kPushesPerSecond / kKeysPerSecond)) continue;
      const bool digit = i / (kPushesPerSecond / kKeysPerSecond) % 2 == 0;
      QMetaObject::invokeMethod(&application, [&, digit] { type(app.mainFrame(), digit); });
    }
    std::this_thread::sleep_for(500ms);
    QMetaObject::invokeMethod(&application, [] { QCoreApplication::exit(); });
  });
  const double before = processorTime();
  application.exec();
  const double load = (processorTime() - before) / 1000 / (kSeconds + .5) * 100;
  traffic.join();

  const int pushes = kPushesPerSecond * kSeconds;
  eye.look({});
  if (app.filedPushes != pushes || server.unseen() || typed != kKeysPerSecond * kSeconds) {
    std::printf("Of %d changes %d came, and %zu were never seen; %d keys were typed\n", pushes, app.filedPushes.load(),
                server.unseen(), typed);
    return 1;
  }
  std::fprintf(stderr, "The program's own thread was busy for %.0f %% of the time\n", load);
  const bool fast = report("order-book-longest-pause", pause, kPauseLimit);
  return report("order-book-change-visible", server.slowest, kVisibleLimit) && fast ? 0 : 1;
}
