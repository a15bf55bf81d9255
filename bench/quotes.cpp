// A large desktop full of quotes, all in sight: two mini quotes, four odd-lot books, ten grey-market marts, the full
// list of Shanghai and Shenzhen and a US list of 500 rows, under 20,000 records a second.
//
// Each price that is sent spells the millisecond of its sending, so what is painted tells how old it is. A price that
// was passed over for a newer one counts as waiting until that one is painted.
#include <ctime>

#include "bench/LongestPause.h"
#include "controls/grid/GridView.h"
#include "model/GreyMarket.h"
#include "net/records/OddLotRecords.h"
#include "net/records/UsQuoteRecords.h"
#include "quotes/lists/QuoteColumns.h"
#include "quotes/panels/BookPanels.h"
#include "quotes/panels/CodeEdit.h"
#include "shell/app/LayoutKeeper.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "tests/support/MarketOrders.h"
#include "tests/support/Wait.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kSeconds = 6, kWarmUpMs = 1000;
constexpr int kUsRows = 500, kConnectRows = 10;
// Of each millisecond's twenty records
constexpr int kUsEach = 8, kConnectEach = 3, kMartEach = 3;
constexpr int kMiniCodes[] = {700, 728}, kOddLotCodes[] = {1, 2, 3, 5};
constexpr double kPauseLimit = 16, kPaintedLimit = 100, kLoadLimit = 50, kGrowthLimit = 8;
constexpr QSize kDesktop{3840, 2160};

const Stopwatch sinceStart;
constexpr quint32 kFirstPrice = 100'000;  // thousandths

double processorTime() {
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

double megabytesInUse() {
  QFile statistics(u"/proc/self/statm"_s);
  if (!statistics.open(QIODevice::ReadOnly)) return 0;
  return statistics.readAll().split(' ').value(1).toDouble() * getpagesize() / 1e6;
}

QString usSymbol(int row) { return u"S%1"_s.arg(row); }

// Every figure differs from those of the frame before.
QuoteRecord busyQuote(int code, quint32 price, quint64 sequence) {
  QuoteRecord quote{.sequence = sequence, .code = code, .nominal = price, .bid = price, .ask = price + 10};
  quote.volume = quote.turnover = price * 1000LL;
  for (quint32 i = 0; i < 10; ++i) quote.bids[i] = quote.asks[i] = {qint32((price + i) % 97), (price + i) % 977 * 100};
  for (quint32 i = 0; i < 15; ++i)
    quote.trades.push_back({quint16(600 + i), (price + i) % 89 * 100, price - i, ' ', 'B'});
  for (quint32 i = 0; i < 40; ++i)
    quote.bidQueue.push_back({quint16(1000 + (price + 7 * i) % 8000), i % 9 ? 'B' : 'S'});
  quote.askQueue = quote.bidQueue;
  return quote;
}

// Lives on the market's thread.
class Flood {
 public:
  Flood(PracticeMarket& market, int greyCode) : market_(market), greyCode_(greyCode) {
    timer_.setTimerType(Qt::PreciseTimer);
    timer_.callOnTimeout([this] {
      for (const int due = int(watch_.milliseconds()); sent_ < due; ++sent_) sendMillisecond();
    });
    timer_.start(1);
  }
  int records() const { return sent_ * 20; }

 private:
  void sendMillisecond() {
    const quint32 price = kFirstPrice + quint32(sinceStart.milliseconds());
    QByteArray feed;
    for (const int code : kMiniCodes)
      market_.distributor.sendToAll(writeRecord(busyQuote(code, price, ++sequence_), 'A'));
    for (const int code : kOddLotCodes) feed += oddLotRecord(code, price);
    for (int i = 0; i < kMartEach; ++i) feed += writeRecord(busyQuote(greyCode_, price, ++sequence_), 'F');
    for (int i = 0; i < kConnectEach; ++i)
      feed += writeRecord(busyQuote(1 + (sent_ * kConnectEach + i) % kConnectRows, price, ++sequence_), 'B');
    for (int i = 0; i < kUsEach; ++i)
      feed += writeRecord(UsQuoteRecord{.phase = 2,
                                        .symbol = usSymbol((sent_ * kUsEach + i) % kUsRows),
                                        .regular = {price * 10, price, price * 10 + 100, price, price * 10},
                                        .volume = price},
                          'N');
    market_.feed.sendToAll(feed);
  }

  // In turn: an order comes, the one of twenty turns ago goes, the whole lots move.
  QByteArray oddLotRecord(int code, quint32 price) const {
    const int turn = sent_ / 3;
    const auto idOf = [](int of) { return quint64(1000 + of % 100); };
    const quint16 side = turn % 2;
    if (sent_ % 3 == 0) return writeRecord(OddLotOrderRecord{code, idOf(turn), price, price % 99 + 1, 1120, side}, 'A');
    if (sent_ % 3 == 1) return writeRecord(OddLotGoneRecord{code, idOf(turn + 80), side}, 'A');
    return writeRecord(BoardPricesRecord{code, price, price, price + 10}, 'A');
  }

  PracticeMarket& market_;
  const int greyCode_;
  const Stopwatch watch_;
  int sent_ = 0;
  quint64 sequence_ = quint64(QDateTime::currentMSecsSinceEpoch()) * 2;  // later than the market's own
  QTimer timer_;
};

// Watches one price on the screen, of which a new one is sent every `period` milliseconds.
class Probe : public QObject {
 public:
  Probe(QWidget& painted, std::function<QString()> text, double period) : text_(std::move(text)), period_(period) {
    painted.installEventFilter(this);
  }
  // Of the oldest price that has not been seen, at its worst.
  double longestWait() const { return std::max(longest_, sinceStart.milliseconds() - seen_ - period_); }
  void forget() { longest_ = 0; }

 private:
  bool eventFilter(QObject*, QEvent* event) override {
    if (event->type() != QEvent::Paint) return false;
    longest_ = longestWait();
    seen_ = shownNumber(text_()) * 1000 - kFirstPrice;
    return false;
  }

  const std::function<QString()> text_;
  const double period_;
  double seen_ = 0, longest_ = 0;
};

class FullDesktop {
 public:
  explicit FullDesktop(CHalvexClientApp& app) : app_(app) {
    for (int i = 0; i < 10; ++i) watchBestPrice(open(WindowKind::CorvanMartQuoteView));
    for (const int code : kMiniCodes) watchBestPrice(open(WindowKind::MiniQuoteView, code));
    for (const int code : kOddLotCodes) open(WindowKind::OddLotEnquiryView, code);
    connectList = &watchList(open(WindowKind::MultiQuoteView), double(kConnectRows) / kConnectEach);
    usList = &watchList(open(WindowKind::USQuoteView, 0, 600), double(kUsRows) / kUsEach);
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
    if (code == 0) return frame;
    auto* edit = frame.findChild<CodeEdit*>();
    edit->setText(QString::number(code));
    emit edit->entered();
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
  market.tellsOfHolidays = false;
  market.prices.freeze(true);
  QStringList usSymbols;
  for (int row = 0; row < kUsRows; ++row) usSymbols << usSymbol(row);
  auto& settings = market.settings.of(kDemoAccount);
  settings[u"HV_W_Wnd"_s] = u";Y"_s;
  settings[u"HV_MULTIQUOTE_1"_s] = u"1,2,3,4,5,6,7,8,9,10"_s;
  settings[u"HV_USQUOTE_1"_s] = usSymbols.join(u',');
}

void announceListedStocks(PracticeMarket& market) {
  for (int code = 1; code <= kConnectRows; ++code)
    market.feed.sendToAll(writeRecord(StockRecord{.code = QString::number(code), .previousClose = 100}, 'B'));
  for (int row = 0; row < kUsRows; ++row) market.feed.sendToAll(writeRecord(UsSymbolRecord{usSymbol(row)}, 'N'));
}

int fail(const char* why) {
  std::printf("quotes: %s\n", why);
  return 1;
}

void run(int milliseconds) {
  QEventLoop loop;
  QTimer::singleShot(milliseconds, &loop, &QEventLoop::quit);
  loop.exec();
}

int measure(CHalvexClientApp& app, MarketThread& market) {
  if (!waitFor([&] { return app.layout().isOpen(); }, 60000)) return fail("the desktop has not opened");
  app.mainFrame().showNormal();
  app.mainFrame().resize(kDesktop);
  app.m_bOddLotAccount = true;
  FullDesktop desktop(app);
  run(3000);  // for the lines, and the notices after a logon
  app.USQuoteDelay = false;
  market.run(announceListedStocks);
  const auto isFull = [&] {
    return desktop.connectList->model()->rowCount() == kConnectRows && desktop.usList->model()->rowCount() == kUsRows;
  };
  if (!waitFor(isFull)) return fail("the lists have not filled");

  std::unique_ptr<Flood> flood;
  const int greyCode = greyStocksOfToday().value(0).toInt();
  market.run([&](PracticeMarket& m) { flood = std::make_unique<Flood>(m, greyCode); });
  run(kWarmUpMs);
  for (const auto& probe : desktop.probes) probe->forget();
  const double workBefore = processorTime(), memoryBefore = megabytesInUse();
  run(kSeconds * 1000);
  const double load = (processorTime() - workBefore) / (kSeconds * 1000) * 100;
  // By itself: watching for pauses is work, too.
  LongestPause longest;
  run(kSeconds * 1000);
  const double pause = longest.milliseconds();
  const double growth = megabytesInUse() - memoryBefore;
  double painted = 0;
  for (const auto& probe : desktop.probes) painted = std::max(painted, probe->longestWait());
  const int records = market.run([&](PracticeMarket&) { return std::exchange(flood, {})->records(); });
  std::fprintf(stderr, "%d records were sent\n", records);

  bool isGood = report("quotes-longest-pause", pause, kPauseLimit, 1);
  isGood &= report("quotes-price-painted", painted, kPaintedLimit, 1);
  isGood &= report("quotes-thread-load-percent", load, kLoadLimit, 1);
  isGood &= report("quotes-memory-growth-mb", growth, kGrowthLimit, 1);
  return isGood ? 0 : 1;
}

}  // namespace

int main(int argc, char** argv) { return measureAtMarket(argc, argv, prepare, measure); }
