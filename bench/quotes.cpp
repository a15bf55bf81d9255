// A large desktop full of quotes, all in sight: two mini quotes, four odd-lot books, ten grey-market marts, the full
// list of Shanghai and Shenzhen and a US list of 500 rows, under 20,000 records a second.
//
// A price that was passed over for a newer one counts as waiting until that one is painted.
#include "bench/DemoDesktop.h"
#include "bench/LongestPause.h"
#include "bench/QuoteFlood.h"
#include "bench/Usage.h"
#include "controls/grid/GridView.h"
#include "quotes/lists/QuoteColumns.h"
#include "quotes/panels/BookPanels.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kSeconds = 6, kWarmUpMs = 1000;
const QuoteMix kMix{.miniCodes = {700, 728}, .oddLotCodes = {1, 2, 3, 5}, .mart = 3, .connect = 3, .us = 8};
constexpr double kBeatMs = 60, kBeatsLimit = 2;  // of a FramePacer
constexpr double kWorkLimit = 1300, kGrowthLimit = 8;
constexpr QSize kDesktop{3840, 2160};

// Watches one price on the screen, of which a new one is sent every `period` milliseconds.
class Probe : public QObject {
 public:
  Probe(QWidget& painted, std::function<QString()> text, double period) : text_(std::move(text)), period_(period) {
    painted.installEventFilter(this);
  }
  // From a price to the painting of it or of a newer one, as a glance at any moment finds it: long waits count for
  // more.
  double usualWait() const { return (squares_ + wait() * wait()) / (sum_ + wait()); }
  void forget() { sum_ = squares_ = 0; }

 private:
  bool eventFilter(QObject*, QEvent* event) override {
    if (event->type() != QEvent::Paint) return false;
    squares_ += wait() * wait();
    sum_ += wait();
    seen_ = shownNumber(text_()) * 1000 - kFirstPrice;
    return false;
  }

  // Of the oldest price that has not been seen.
  double wait() const { return std::max(1., sinceStart.milliseconds() - seen_ - period_); }

  const std::function<QString()> text_;
  const double period_;
  double seen_ = 0, sum_ = 0, squares_ = 0;
};

class FullDesktop {
 public:
  explicit FullDesktop(CHalvexClientApp& app) : app_(app) {
    for (int i = 0; i < 10; ++i) watchBestPrice(open(WindowKind::CorvanMartQuoteView));
    for (const int code : kMix.miniCodes) watchBestPrice(open(WindowKind::MiniQuoteView, code));
    for (const int code : kMix.oddLotCodes) open(WindowKind::OddLotEnquiryView, code);
    connectList = &watchList(open(WindowKind::MultiQuoteView), double(kConnectRows) / kMix.connect);
    usList = &watchList(open(WindowKind::USQuoteView, 0, 600), double(kUsRows) / kMix.us);
  }

  GridView *connectList, *usList;
  std::vector<std::unique_ptr<Probe>> probes;

 private:
  CChildFrame& open(WindowKind kind, int code = 0, int height = 0) {
    CChildFrame& frame = *app_.OpenWindow(kind);
    const QSize size = height ? QSize(1400, height) : frame.place().size();
    if (next_.x() + size.width() > kDesktop.width()) next_ = {0, bottom_};
    frame.setPlace({next_, size});
    next_.rx() += size.width();
    bottom_ = std::max(bottom_, next_.y() + size.height());
    if (code) enterCode(frame, code);
    return frame;
  }
  void watchBestPrice(CChildFrame& frame) {
    auto* bid = frame.findChild<BestPrice*>();
    probes.push_back(std::make_unique<Probe>(
        *bid, [bid] { return bid->text(); }, 1));
  }
  GridView& watchList(CChildFrame& frame, double period) {
    auto* list = frame.findChild<GridView*>();
    const auto firstBid = [list] { return list->model()->index(0, quoteColumn::Bid).data().toString(); };
    probes.push_back(std::make_unique<Probe>(*list->viewport(), firstBid, period));
    return *list;
  }

  CHalvexClientApp& app_;
  QPoint next_;
  int bottom_ = 0;
};

void prepare(PracticeMarket& market) {
  market.prices.freeze(true);
  market.settings.of(kDemoAccount)[u"HV_W_Wnd"_s] = u";Y"_s;
  listFloodedStocks(market);
}

bool measure(CHalvexClientApp& app, MarketThread& market) {
  app.mainFrame().showNormal();
  app.mainFrame().resize(kDesktop);
  app.m_bOddLotAccount = true;
  FullDesktop desktop(app);
  letTimePass(3000);  // for the lines, and the notices after a logon
  app.USQuoteDelay = false;
  market.run(announceFloodedStocks);
  const auto isFull = [&] {
    return desktop.connectList->model()->rowCount() == kConnectRows && desktop.usList->model()->rowCount() == kUsRows;
  };
  await("the rows of the lists", isFull);

  const QuoteFlood flood(market, kMix);
  letTimePass(kWarmUpMs);
  for (const auto& probe : desktop.probes) probe->forget();
  const double workBefore = processorTimeOf(CLOCK_THREAD_CPUTIME_ID), memoryBefore = residentMegabytes();
  letTimePass(kSeconds * 1000);
  const double work = (processorTimeOf(CLOCK_THREAD_CPUTIME_ID) - workBefore) / kSeconds;
  // By itself: watching for pauses is work, too.
  LongestPause longest;
  letTimePass(kSeconds * 1000);
  const double pause = longest.milliseconds();
  const double growth = residentMegabytes() - memoryBefore;
  double painted = 0;
  for (const auto& probe : desktop.probes) painted = std::max(painted, probe->usualWait());

  bool isGood = reportPause("quotes-longest-pause", pause);
  isGood &= report("quotes-price-painted", painted, kBeatMs, kBeatsLimit);
  isGood &= reportTime("quotes-thread-ms-a-second", work, kWorkLimit);
  isGood &= report("quotes-memory-growth-mb", growth, kGrowthLimit, 1);
  return isGood;
}

}  // namespace

int main(int argc, char** argv) { return measureAtMarket(argc, argv, prepare, measure); }
