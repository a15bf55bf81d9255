// The whole program at a practice market on this machine: an order book with 10,000 orders, while the server reports
// 500 changes a second for ten seconds, and somebody types into an order pad beside it.
//
// The time until a change can be seen runs from the server's thread, over the link, to the end of the painting of its
// row; for a row out of sight, until scrolling there would show it. Waiting for a processor does not count.
//
// Then the same day runs again with a quote page open, to compare the processor time that both need; and last,
// with the argument "global", in the other zone.
#include <QPaintEvent>
#include <QProcess>
#include <QScrollBar>

#include <mutex>
#include <thread>

#include "bench/LongestPause.h"
#include "bench/ProcessorTime.h"
#include "bench/SampleOrders.h"
#include "controls/edit/CFloatEdit.h"
#include "orders/book/OrderBookCore.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "tests/support/MarketOrders.h"
#include "tests/support/Wait.h"
#include "web/WebPage.h"

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

namespace {

constexpr int kOrders = 10000, kPushesPerSecond = 500, kSeconds = 10, kKeysPerSecond = 20;
constexpr double kPauseLimit = 16, kVisibleLimit = 100;  // milliseconds
constexpr double kPageLimit = 1.3;                       // times the processor time without one
constexpr auto kWithPage = "with-page"_L1;

bool isWithPage() { return QCoreApplication::arguments().contains(kWithPage); }

Zone zone = Zone::HongKong;
const char* bookName() { return zone.pick("order-book", "global-book"); }

// Orders are counted from 0; every fourth sample is global.
int sampleOf(int order) { return zone.pick(order / 3 * 4 + order % 3, order * 4 + 3); }
QString numberOf(int order) { return QString::number(sampleOrderNo(sampleOf(order))); }
QString rowOf(int order) {
  QString row = QString::fromUtf8(sampleOrder(sampleOf(order))).replace(u"0012345678"_s, kDemoAccount);
  return zone.isGlobal() ? row.replace(u"\"M\""_s, u"\"MG\""_s).replace(u"AAPL"_s, u"ACRN"_s) : row;
}
QString fillOf(int order, int number) {
  return u"OrderNo='%1' SeqNo='%2' FillQty='100' Price='12.34' Status='1' CounterPartyID='1234'"_s.arg(numberOf(order))
      .arg(number);
}

// The day so far: a third of the orders have been filled.
void prepare(PracticeMarket& market) {
  QString orders, fills;
  for (int order = 0; order < kOrders; ++order) {
    orders += rowOf(order);
    if (order % 3 == 0) fills += u"<ROW %1/>"_s.arg(fillOf(order, 1));
  }
  const auto list = [](const QString& rows) { return u"<ANSWERS API=\"%1\">"_s + rows + u"</ANSWERS>"_s; };
  market.faults.answers = {{.request = u"ORDERS_LISTBYACCOUNTID"_s, .instead = list(orders)},
                           {.request = u"ORDERS_FILL_LISTBYACCOUNTID"_s, .instead = list(fills)}};
  market.tellsOfHolidays = false;
  auto& settings = market.settings.of(kDemoAccount);
  settings[u"HV_OPT_ORD_BOOK_NEW_ORDER_HIGHLIGHT"_s] = u"Y"_s;  // so that the latest orders stay in sight
  settings[u"HV_W_Wnd"_s] = u"HV_W_OrdInputHK,HV_W_OrdBkHK;Y"_s;
  settings[u"HV_POS_OrdBkHK_0"_s] = settings[u"HV_POS_OrdBkGlobal_0"_s] = u"320,0,840,1430;0;S"_s;
  if (zone.isGlobal()) settings[u"HV_W_Wnd"_s] = u"HV_W_OrdBkGlobal;Y"_s;
  if (!isWithPage()) return;
  settings[u"HV_W_Wnd"_s] = u"HV_W_OrdInputHK,HV_W_OrdBkHK,HV_W_RTQVw;Y"_s;
  settings[u"HV_POS_RTQVw"_s] = u"0,780,318,1430;0"_s;
}

// What has been reported, until the user can see it.
class Changes : public QObject {
 public:
  explicit Changes(CGridOrderBook& grid) : grid_(grid) { grid.viewport()->installEventFilter(this); }

  // On the market's thread: new orders, fills and cancels, most of them among the latest orders, as on a real day.
  void reportNext(TradingServer& server) {
    const int turn = count_++, latest = kOrders + turn / 10;
    const bool isNew = turn % 10 == 0, isFill = turn % 2;
    const int order = latest - (isNew ? 0 : turn % 3 ? turn * 7 % 20 : turn * 7919 % kOrders);
    const int version = isNew ? 1 : turn + 2;
    {
      const std::lock_guard guard(lock_);
      unseen_.push_back({numberOf(order), version, ownTime()});
    }
    if (isNew)
      return server.pushToAccount(kDemoAccount, rowOf(order).replace(u"<ROW"_s, u"<ANSWER API='PUSH_ORD_NEW'"_s));
    if (isFill)
      server.pushToAccount(kDemoAccount, u"<ANSWER API='PUSH_ORD_FIL_DET' %1/>"_s.arg(fillOf(order, version)));
    server.pushToAccount(
        kDemoAccount,
        u"<ANSWER API='%1' OrderNo='%2' VersionNo='%3' Price='12.35' OrderQty='9000' CumQty='%3' LeaveQty='1000' "
        "Status='%4' ExecutedPrice='12.34' NetAmt='-12368.54' LastFillDT='20261228101112'/>"_s
            .arg(isFill ? u"PUSH_ORD_FIL"_s : u"PUSH_ORD_STATUS_UPD"_s, numberOf(order))
            .arg(version)
            .arg(isFill ? 601 : 402));
  }

  void look(double time) {
    const std::lock_guard guard(lock_);
    std::erase_if(unseen_, [&](const Change& change) {
      const auto place = placeOf(change);
      if (!change.isPainted && (!place || place->intersects(grid_.viewport()->rect()))) return false;
      slowest = std::max(slowest, time - change.reportedAt);
      ++(change.isPainted ? painted : outOfSight);
      return true;
    });
  }

  double slowest = 0;
  int painted = 0, outOfSight = 0;

 private:
  struct Change {
    QString orderNo;
    int version;
    double reportedAt;
    bool isPainted = false;
  };

  // None while the list does not have the change.
  std::optional<QRect> placeOf(const Change& change) const {
    const COrders* order = theApp().m_mainStorage.orders.GetOrder(change.orderNo);
    const int row = order && order->VersionNo >= change.version ? grid_.rowOf(*order) : -1;
    return row < 0 ? std::nullopt : std::optional(grid_.visualRect(grid_.model()->index(row, 1)));
  }

  bool eventFilter(QObject*, QEvent* event) override {
    if (event->type() != QEvent::Paint) return false;
    const std::lock_guard guard(lock_);
    for (Change& change : unseen_)
      if (const auto place = placeOf(change))
        change.isPainted |= static_cast<QPaintEvent*>(event)->region().intersects(*place);
    return false;
  }

  CGridOrderBook& grid_;
  int count_ = 0;
  std::mutex lock_;
  std::vector<Change> unseen_;
};

// The quantity field of the pad, with a share and its price beside it, and the focus in it. Null when there is none.
CFloatEdit* fillPad(CHalvexClientApp& app) {
  constexpr double quantity = 1500;
  if (zone.isGlobal())
    app.OpenOrderFromRecord(u"USEX"_s, u"ACRN"_s, BuySide, u"PL"_s, false, zone, quantity, 41, 0, false);
  else
    app.OpenOrderFromQuote(u"HKG"_s, u"00728"_s, BuySide, u"EL"_s, quantity, 41);
  CFloatEdit* field = nullptr;
  const bool isFilled = waitFor([&] {
    for (CFloatEdit* edit : app.mainFrame().findChildren<CFloatEdit*>())
      if (edit->value() == quantity) field = edit;
    return field;
  });
  if (!isFilled) return nullptr;
  letTimePass(1000);  // for what else the pad asks, and for the first painting
  app.mainFrame().activateWindow();
  field->setFocus();
  return waitFor([&] { return field->hasFocus(); }) ? field : nullptr;
}

void type(QWidget& window, bool digit) {
  for (const auto type : {QEvent::KeyPress, QEvent::KeyRelease}) {
    QKeyEvent key(type, digit ? Qt::Key_5 : Qt::Key_Backspace, Qt::NoModifier, digit ? u"5"_s : QString());
    QCoreApplication::sendEvent(window.windowHandle(), &key);
  }
}

int fail(const QString& why) {
  std::printf("%s: %s\n", bookName(), qPrintable(why));
  return 1;
}

// Until its prices are painted: those of the asks wear the colour of Sell.
bool awaitPage(CHalvexClientApp& app) {
  WebPage* page = app.mainFrame().findChild<WebPage*>();
  return page && waitFor([&] {
    const QImage picture = page->grab().toImage();
    for (int y = 0; y < picture.height(); ++y)
      if (picture.pixel(170, y) == look::kSell.rgb()) return true;
    return false;
  }, 60000);
}

// In a process of its own, which prints nothing but its time.
bool compareWithPage(double without) {
  QProcess second;
  second.setProcessChannelMode(QProcess::ForwardedErrorChannel);
  second.start(QCoreApplication::applicationFilePath(), {kWithPage});
  second.waitForFinished(-1);
  const QByteArray said = second.readAll().trimmed();
  if (second.exitCode() != 0 || said.toDouble() <= 0) return !fail(u"with a page: "_s + QString::fromUtf8(said));
  return report("order-book-with-page", said.toDouble(), without, kPageLimit);
}

int measure(CHalvexClientApp& app, MarketThread& market) {
  if (!waitFor([&] { return orderBooksOf(zone).GetActiveWindow(); }, 60000)) return fail(u"no order book has opened"_s);
  if (zone.isGlobal()) app.mainFrame().SwitchZone();
  app.mainFrame().showNormal();
  app.mainFrame().resize(1440, 900);
  if (isWithPage() && !awaitPage(app)) return fail(u"the page shows no prices"_s);
  const CFloatEdit* quantity = fillPad(app);
  if (!quantity) return fail(u"there is no pad to type into"_s);
  auto& grid = *orderBooksOf(zone).GetActiveWindow()->findChild<CGridOrderBook*>();
  if (grid.model()->rowCount() != kOrders) return fail(u"the book has %1 orders"_s.arg(grid.model()->rowCount()));

  grid.choose(kOrders - 1);  // out of sight: else the list would follow it away from the latest orders
  grid.verticalScrollBar()->setValue(0);

  Changes changes(grid);
  int typed = 0;
  QObject::connect(quantity, &CFloatEdit::valueChanged, &changes, [&] { ++typed; });
  const double usedBefore = processorTime();
  LongestPause pause([&](double time) { changes.look(time); });

  constexpr int pushes = kPushesPerSecond * kSeconds, pushesPerKey = kPushesPerSecond / kKeysPerSecond;
  QEventLoop day;
  std::thread traffic([&] {
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < pushes; ++i) {
      std::this_thread::sleep_until(start + i * 1000ms / kPushesPerSecond);
      market.run([&](PracticeMarket& m) { changes.reportNext(m.trading); });
      if (i % pushesPerKey == 0)
        QMetaObject::invokeMethod(&day, [&, i] { type(app.mainFrame(), i / pushesPerKey % 2 == 0); });
    }
    std::this_thread::sleep_for(500ms);
    QMetaObject::invokeMethod(&day, [&] { day.quit(); });
  });
  day.exec();
  traffic.join();
  const double longest = pause.milliseconds();
  const double used = processorTime() - usedBefore;

  const QString seen = u"%1 changes were painted, %2 were out of sight; %3 keys were typed"_s.arg(changes.painted)
                           .arg(changes.outOfSight)
                           .arg(typed);
  if (changes.painted + changes.outOfSight != pushes || changes.painted < pushes / 3 || typed != pushes / pushesPerKey)
    return fail(seen);
  std::fprintf(stderr, "%s\n", qPrintable(seen));
  if (isWithPage()) {
    std::fprintf(stderr, "With a page, the longest pause was %.1f ms\n", longest);
    std::printf("%.0f\n", used);
    return 0;
  }
  const QByteArray name = bookName();
  const bool isFluent = report(QByteArray(name + "-longest-pause"), longest, kPauseLimit, 1);
  const bool isPrompt = report(QByteArray(name + "-change-visible"), changes.slowest, kVisibleLimit, 1);
  return (zone.isGlobal() || compareWithPage(used)) && isFluent && isPrompt ? 0 : 1;
}

}  // namespace

int main(int argc, char** argv) {
  qputenv("HALVEX_PLUGINS", HALVEX_BINARY_DIR "/src");
  if (argc > 1 && argv[1] == "global"_L1) zone = Zone::Global;
  const int result = measureAtMarket(argc, argv, prepare, measure);
  if (argc > 1) return result;
  std::fflush(stdout);
  return QProcess::execute(QString::fromLocal8Bit(argv[0]), {u"global"_s}) == 0 ? result : 1;
}
