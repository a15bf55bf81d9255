// The whole program with one window of every kind open, pages included. Each part has a fresh program; an argument
// chooses one of them.
//
//   storm    10,000 orders and 2,000 holdings with 500 pushes a second each, and 20,000 quote records a second, while
//            somebody types into a pad, then places orders, then leaves a question open. Afterwards, with all that
//            data: the details of an order with 2,000 fills, opening each kind, changing language and zone.
//   global   the same storm in the other zone, with typing
//   idle     the default desktop while the market is closed
//   memory   every kind is opened and closed 200 times
#include <QScrollBar>

#include "bench/BusyAccount.h"
#include "bench/LongestPause.h"
#include "bench/PadUser.h"
#include "bench/QuoteFlood.h"
#include "bench/Usage.h"
#include "controls/grid/GridView.h"
#include "quotes/lists/QuoteColumns.h"
#include "quotes/panels/BookPanels.h"
#include "shell/dialogs/CMessageDlg.h"
#include "shell/views/CMdiBackground.h"

namespace {

using K = WindowKind;

constexpr double kClickLimit = 5, kOpenLimit = 150, kSwitchLimit = 500;
constexpr double kIdleLimit = 50;   // a program at rest mostly wakes up, which some virtual machines do slowly
constexpr double kGrowthLimit = 2;  // percent
constexpr int kSeconds = 10, kClicks = 100, kFills = 2000, kRounds = 200, kFirstRounds = 20, kTries = 5;
constexpr int kMiniCode = 3, kOddLotCode = 1;  // a mini quote follows the share in the pad
constexpr QSize kDesktop{3840, 2160};

Zone zone = Zone::HongKong;

// Until what has been asked for is done and painted.
void settle() {
  struct Last : platform::MessageTarget {
    qintptr onMessage(platform::Message&) override { return hasCome = true; }
    bool hasCome = false;
  } last;
  platform::post(last.targetId(), 0);
  while (!last.hasCome) QCoreApplication::processEvents();
  QCoreApplication::processEvents();
  QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
}

double timeOf(const std::function<void()>& action) {
  const double begin = ownTime();
  action();
  settle();
  return ownTime() - begin;
}

const COrders& firstOrder() { return *theApp().m_mainStorage.orders.GetOrder(numberOf(zone, 0)); }

CChildFrame& open(WindowKind kind) {
  CHalvexClientApp& app = theApp();
  CChildFrame* frame = nullptr;
  if (kind == K::OrderDetailView || kind == K::OrderDetailGlobalView)
    frame = app.m_windows.openOrRaise(kind, {.order = &firstOrder()});
  else if (kind == K::AIOrdersDetailView)
    frame = app.m_windows.openOrRaise(kind, {.aiOrder = app.m_mainStorage.orders.GetAIOrder(1)});
  else
    frame = app.OpenWindow(kind);
  if (!frame) giveUp(u"window kind %1 does not open"_s.arg(int(kind)));
  return *frame;
}

// Null when none is open.
CChildFrame* find(WindowKind kind) {
  for (platform::MdiFrame* frame : theApp().mainFrame().desktop().frames())
    if (auto* window = qobject_cast<CChildFrame*>(frame); window && window->row().kind == kind) return window;
  return nullptr;
}

void openEveryKindOf(Zone which) {
  for (const WindowRow& row : WindowCatalogue::rows())
    if (!row.isInZone(which.other()) && !find(row.kind)) open(row.kind);
}

void giveAIOrder(PracticeMarket& market) {
  answerWith(market, u"AIORDERS_LISTBYACCOUNTID"_s, 1, [](int) {
    return accountOf(Zone::HongKong) +
           u"AIRefNo='1' Status='0' Exchange='HKG' Symbol='00700' ActionExchange='HKG' ActionSymbol='00700' "
           "ActionSide='B' ActionPx='400' ActionQty='100'"_s;
  });
}

void prepareStorm(PracticeMarket& market) {
  giveOrders(market, zone, kFills);
  giveAIOrder(market);
  giveHoldings(market, zone);
  listFloodedStocks(market);
  Wire::watch(market);
  market.prices.freeze(true);
  market.settings.of(kDemoAccount)[u"HV_W_Wnd"_s] = u";Y"_s;
}

// Not even this desktop has room for all windows: those that the storm reaches lie on top, side by side.
void bringStormIntoSight() {
  const std::vector inHongKong{K::OrderBookHKG,    K::InstrumentBalanceView, K::MultiQuoteView,      K::OrderInputHKG,
                               K::MiniQuoteView,   K::OddLotEnquiryView,     K::CorvanMartQuoteView, K::CashSummaryView,
                               K::CashBalanceView, K::AssetAllocationView,   K::RealTimeQuoteView};
  const std::vector inGlobal{K::OrderBookGlobalView, K::InstrumentBalanceGlobalView, K::USQuoteView,
                             K::OrderInputGlobal,    K::CashSummaryGlobalView,       K::CashBalanceGlobalView,
                             K::QuoteGlobalView};
  constexpr QSize large{1270, 600};  // for the first three
  QPoint next;
  int bottom = 0, count = 0;
  for (const WindowKind kind : zone.pick(inHongKong, inGlobal)) {
    CChildFrame& frame = *find(kind);
    const QSize size = ++count <= 3 ? large : frame.place().size();
    if (next.x() + size.width() > kDesktop.width()) next = {0, bottom};
    frame.setPlace({next, size});
    frame.activate();
    next.rx() += size.width();
    bottom = std::max(bottom, next.y() + size.height());
  }
}

GridView& listOf(WindowKind inHongKong, WindowKind inGlobal) {
  return *find(zone.pick(inHongKong, inGlobal))->findChild<GridView*>();
}

void setStage(CHalvexClientApp& app, MarketThread& market) {
  awaitHoldings(zone);
  if (zone.isGlobal()) app.mainFrame().SwitchZone();
  app.mainFrame().showNormal();
  app.mainFrame().resize(kDesktop);
  openEveryKindOf(zone);
  bringStormIntoSight();
  if (zone.isHongKong()) {
    enterCode(*find(K::MiniQuoteView), kMiniCode);
    enterCode(*find(K::OddLotEnquiryView), kOddLotCode);
    awaitQuotePage();
  }
  letTimePass(3000);  // for the lines, and for what all those windows ask
  app.USQuoteDelay = false;
  market.run(announceFloodedStocks);
  const GridView& quotes = listOf(K::MultiQuoteView, K::USQuoteView);
  await("the rows of the quote list", [&] { return quotes.model()->rowCount() == zone.pick(kConnectRows, kUsRows); });
  GridView& book = listOf(K::OrderBookHKG, K::OrderBookGlobalView);
  book.choose(kOrders - 1);  // out of sight: else the list would follow it away from the latest orders
  book.verticalScrollBar()->setValue(0);
}

// A program that drops what it is sent would be fluent, too.
void checkStormIsShown() {
  const auto checkAge = [](const char* window, const QString& price) {
    const double age = sinceStart.milliseconds() - (shownNumber(price) * 1000 - kFirstPrice);
    if (age > 1000) giveUp(u"%1 shows the price \"%2\", %3 ms old"_s.arg(QLatin1String(window), price).arg(age));
  };
  const GridView& quotes = listOf(K::MultiQuoteView, K::USQuoteView);
  checkAge("the list", quotes.model()->index(0, quoteColumn::Bid).data().toString());
  for (const WindowKind kind : {K::MiniQuoteView, K::CorvanMartQuoteView})
    if (zone.isHongKong()) checkAge(find(kind)->row().positionKey, find(kind)->findChild<BestPrice*>()->text());
  if (listOf(K::OrderBookHKG, K::OrderBookGlobalView).model()->rowCount() < kOrders + kSeconds * kPushesPerSecond / 10)
    giveUp(u"the order book lags"_s);
  if (listOf(K::InstrumentBalanceView, K::InstrumentBalanceGlobalView).model()->rowCount() < kHoldings)
    giveUp(u"holdings are missing"_s);
}

// While a question lies over all windows, and these go on.
double longestPauseUnderDialog() {
  CMessageDlg question;
  question.SetPlainText(u"The market goes on"_s);
  std::optional<LongestPause> pause;
  QTimer::singleShot(500, &question, [&] { pause.emplace(); });  // it has been painted
  double longest = 0;
  QTimer::singleShot(kSeconds * 1000, &question, [&] {
    longest = pause->milliseconds();
    question.reject();
  });
  question.DoModal();
  return longest;
}

bool measureStorm(MarketThread& market) {
  const PadControls pad = fillPad(zone);
  const QuoteMix inHongKong{
      .miniCodes = std::vector(4, kMiniCode), .oddLotCodes = {kOddLotCode}, .mart = 5, .connect = 10};
  const QuoteFlood quotes(market, zone.pick(inHongKong, QuoteMix{.us = 20}));
  const Pushes pushes(market, INT_MAX, [](PracticeMarket& m, int turn) {
    orderChange(zone, turn).push(m);
    pushBalance(m, zone, turn, 0);
  });
  letTimePass(1000);

  LongestPause pause;
  const double workBefore = processorTimeOf(CLOCK_THREAD_CPUTIME_ID);
  typeFor(kSeconds, pad.quantity());
  qInfo("The GUI thread was %.0f %% busy", (processorTimeOf(CLOCK_THREAD_CPUTIME_ID) - workBefore) / kSeconds / 10);
  checkStormIsShown();
  if (zone.isGlobal()) return reportPause("global-storm-longest-pause", pause.milliseconds());
  const double click = clickToWire(pad, kClicks), longest = pause.milliseconds(), below = longestPauseUnderDialog();
  bool isGood = reportPause("storm-longest-pause", longest);
  isGood &= reportPause("storm-dialog-longest-pause", below);
  isGood &= reportTime("storm-click-ms", click, kClickLimit);
  return isGood;
}

// The window opens, builds its other pages, and takes a further fill. The median of a few times.
bool measureDetails(MarketThread& market) {
  std::vector<double> pauses;
  for (int i = 0; i < kTries; ++i) {
    find(K::OrderDetailView)->closeFrame();
    letTimePass(500);
    LongestPause pause;
    open(K::OrderDetailView);
    letTimePass(500);
    const size_t fills = firstOrder().GetFills().size();
    if (fills < kFills) giveUp(u"fills are missing"_s);
    market.run([i](PracticeMarket& m) { orderUpdate(zone, 0, 1'000'000 + i, true).push(m); });
    await("the further fill", [&] { return firstOrder().GetFills().size() > fills; });
    letTimePass(500);
    pauses.push_back(pause.milliseconds());
  }
  return reportPause("details-longest-pause", median(pauses));
}

// Those of the zone on screen. Each is the median of a few times.
double slowestOpening() {
  double slowest = 0;
  for (const WindowRow& row : WindowCatalogue::rows()) {
    if (row.isInZone(theApp().GetZone().other())) continue;
    const CChildFrame* frame = find(row.kind);  // the list of rejected orders closes by itself when there are none
    if (!frame || frame->findChild<WebPage*>()) continue;
    std::vector<double> times;
    for (int i = 0; i < kTries; ++i) {
      find(row.kind)->closeFrame();
      settle();
      times.push_back(timeOf([&] { open(row.kind); }));
    }
    qInfo("%5.1f ms to open kind %d, %s", median(times), int(row.kind), row.positionKey);
    slowest = std::max(slowest, median(times));
  }
  return slowest;
}

// The commands run in turn, a few times. Each counts by its median.
double slowestOf(const std::vector<Command>& commands) {
  std::vector<std::vector<double>> times(commands.size());
  for (int i = 0; i < kTries; ++i)
    for (size_t which = 0; which < commands.size(); ++which) {
      letTimePass(500);
      times[which].push_back(timeOf([&] { theApp().m_commands.run(commands[which]); }));
      qInfo("%5.1f ms for command %d", times[which].back(), int(commands[which]));
    }
  double slowest = 0;
  for (const auto& each : times) slowest = std::max(slowest, median(each));
  return slowest;
}

bool measureWindows(CHalvexClientApp& app) {
  const double inHongKong = slowestOpening();
  const double language = slowestOf({Command::SimplifiedChinese, Command::English, Command::TraditionalChinese});
  app.mainFrame().SwitchZone();
  openEveryKindOf(Zone::Global);
  letTimePass(2000);
  bool isGood = reportTime("open-window-ms", std::max(inHongKong, slowestOpening()), kOpenLimit);
  isGood &= reportTime("change-language-ms", language, kSwitchLimit);
  isGood &= reportTime("change-zone-ms", slowestOf({Command::SwitchZone, Command::SwitchZone}), kSwitchLimit);
  return isGood;
}

bool measureBusyDesktop(CHalvexClientApp& app, MarketThread& market) {
  setStage(app, market);
  bool isGood = measureStorm(market);
  if (zone.isGlobal()) return isGood;
  isGood &= measureDetails(market);
  return measureWindows(app) && isGood;
}

bool measureIdle() {
  awaitQuotePage();
  letTimePass(3000);  // for what follows a logon
  constexpr int seconds = 20;
  const double before = processorTimeOf(CLOCK_PROCESS_CPUTIME_ID);
  letTimePass(seconds * 1000);
  return reportTime("idle-ms-a-second", (processorTimeOf(CLOCK_PROCESS_CPUTIME_ID) - before) / seconds, kIdleLimit);
}

bool measureMemory() {
  CMainFrame& main = theApp().mainFrame();
  main.CloseAllChildren();
  double first = 0;
  for (int round = 1; round <= kRounds; ++round) {
    for (int side = 0; side < 2; ++side) {
      for (const WindowRow& row : WindowCatalogue::rows()) {
        if (row.zone.value_or(Zone::HongKong) != main.GetZone()) continue;
        const QPointer frame = &open(row.kind);
        settle();
        if (frame) frame->closeFrame();
      }
      main.SwitchZone();
    }
    if (round % kFirstRounds) continue;
    letTimePass(2000);  // for the last answers, and for the engine to let go of its pages
    qInfo("%.1f MB after %d rounds", residentMegabytes(), round);
    if (round == kFirstRounds) first = residentMegabytes();
  }
  return report("reopening-growth-percent", (residentMegabytes() / first - 1) * 100, kGrowthLimit, 1);
}

void prepareIdle(PracticeMarket& market) {
  market.prices.freeze(true);
  market.setSession(PracticeMarket::Session::Closed);
}

void prepareMemory(PracticeMarket& market) {
  answerWith(market, u"ORDERS_LISTBYACCOUNTID"_s, 20, [](int i) { return orderAt(zone, i); });
  giveAIOrder(market);
}

// For the parts in which the market must not count: it stays in this process.
int measureApart(int argc, char** argv, void (*prepare)(PracticeMarket&), bool (*measure)()) {
  const platform::Application application(argc, argv);
  if (argc > 2) {
    Deployment::use(Deployment::load(QString::fromLocal8Bit(argv[2])));
    const DemoDesktop desktop;
    return measure() ? 0 : 1;
  }
  const DemoMarket market(prepare);
  QProcess program;
  market.startProgram(program, QString::fromLatin1(argv[1]));
  program.waitForFinished(-1);
  std::fputs(program.readAll().constData(), stdout);
  return program.exitStatus() == QProcess::NormalExit ? program.exitCode() : 1;
}

}  // namespace

int main(int argc, char** argv) {
  const QByteArray part = argc > 1 ? argv[1] : "";
  if (part == "global") zone = Zone::Global;
  if (part == "storm" || part == "global") return measureAtMarket(argc, argv, prepareStorm, measureBusyDesktop);
  if (part == "idle") return measureApart(argc, argv, prepareIdle, measureIdle);
  if (part == "memory") return measureApart(argc, argv, prepareMemory, measureMemory);
  if (argc > 1) return std::fputs("The parts are storm, global, idle and memory.\n", stderr), 1;
  bool isGood = true;
  for (const char* one : {"storm", "global", "idle", "memory"}) isGood &= runAgainWith(argv[0], one);
  return isGood ? 0 : 1;
}
