// The whole program at a practice market on this machine: an order book with 10,000 orders, while the server reports
// 500 changes a second for ten seconds, and somebody types into an order pad beside it.
//
// The time until a change can be seen runs from the server's thread, over the link, to the end of the painting of its
// row; for a row out of sight, until scrolling there would show it. Waiting for a processor does not count.
//
// Then the same day runs again with a quote page open, to compare the processor time that both need; and last,
// with the argument "global", in the other zone.
#include <QPaintEvent>
#include <QScrollBar>

#include <mutex>

#include "bench/BusyAccount.h"
#include "bench/LongestPause.h"
#include "bench/PadUser.h"
#include "bench/Usage.h"
#include "orders/book/OrderBookCore.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kSeconds = 10;
constexpr double kVisibleLimit = 200;
constexpr double kPageLimit = 1.3;  // times the processor time without one
constexpr auto kWithPage = "with-page"_L1;

bool isWithPage() { return QCoreApplication::arguments().contains(kWithPage); }

Zone zone = Zone::HongKong;
const char* bookName() { return zone.pick("order-book", "global-book"); }

void prepare(PracticeMarket& market) {
  giveOrders(market, zone);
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

  // On the market's thread.
  void reportNext(PracticeMarket& market, int turn) {
    const OrderChange change = orderChange(zone, turn);
    {
      const std::lock_guard guard(lock_);
      unseen_.push_back({change.orderNo, change.version, ownTime()});
    }
    change.push(market);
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
  std::mutex lock_;
  std::vector<Change> unseen_;
};

// In a process of its own, which prints nothing but its time.
bool compareWithPage(double without) {
  QProcess second;
  second.setProcessChannelMode(QProcess::ForwardedErrorChannel);
  second.start(QCoreApplication::applicationFilePath(), {kWithPage});
  second.waitForFinished(-1);
  const QByteArray said = second.readAll().trimmed();
  if (second.exitCode() != 0 || said.toDouble() <= 0) giveUp(u"with a page: "_s + QString::fromUtf8(said));
  return report("order-book-with-page", said.toDouble(), without, kPageLimit);
}

bool measure(CHalvexClientApp& app, MarketThread& market) {
  if (zone.isGlobal()) app.mainFrame().SwitchZone();
  app.mainFrame().showNormal();
  app.mainFrame().resize(1440, 900);
  if (isWithPage()) awaitQuotePage();
  CFloatEdit& quantity = fillPad(zone).quantity();
  auto& grid = *orderBooksOf(zone).GetActiveWindow()->findChild<CGridOrderBook*>();
  if (grid.model()->rowCount() != kOrders) giveUp(u"the book has %1 orders"_s.arg(grid.model()->rowCount()));

  grid.choose(kOrders - 1);  // out of sight: else the list would follow it away from the latest orders
  grid.verticalScrollBar()->setValue(0);

  Changes changes(grid);
  const double usedBefore = processorTime();
  LongestPause pause([&](double time) { changes.look(time); });

  constexpr int pushes = kPushesPerSecond * kSeconds;
  const Pushes day(market, pushes, [&](PracticeMarket& m, int turn) { changes.reportNext(m, turn); });
  typeFor(kSeconds, quantity);
  letTimePass(500);
  const double longest = pause.milliseconds();
  const double used = processorTime() - usedBefore - pause.processorTimeUsed();

  const QString seen = u"%1 changes were painted, %2 were out of sight"_s.arg(changes.painted).arg(changes.outOfSight);
  if (changes.painted + changes.outOfSight != pushes || changes.painted < pushes / 3) giveUp(seen);
  std::fprintf(stderr, "%s\n", qPrintable(seen));
  if (isWithPage()) {
    std::fprintf(stderr, "With a page, the longest pause was %.1f ms\n", longest);
    std::printf("%.0f\n", used);
    return true;
  }
  const QByteArray name = bookName();
  const bool isFluent = reportPause(QByteArray(name + "-longest-pause"), longest);
  const bool isPrompt = reportTime(QByteArray(name + "-change-visible"), changes.slowest, kVisibleLimit);
  return (zone.isGlobal() || compareWithPage(used)) && isFluent && isPrompt;
}

}  // namespace

int main(int argc, char** argv) {
  if (argc > 1 && argv[1] == "global"_L1) zone = Zone::Global;
  const int result = measureAtMarket(argc, argv, prepare, measure);
  return argc > 1 || runAgainWith(argv[0], "global") ? result : 1;
}
