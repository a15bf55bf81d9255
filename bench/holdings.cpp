// 2,000 holdings and the cash summary while the server pushes 500 balances a second for ten seconds. Then a history of
// 20,000 rows arrives, is sorted by each of its columns, and is exported.
#include <QScrollBar>

#include <thread>

#include "bench/LongestPause.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CProcessorView.h"
#include "tests/support/FileChooser.h"
#include "tests/support/ListControls.h"
#include "tests/support/Wait.h"

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

namespace {

constexpr int kHoldings = 2000, kPushesPerSecond = 500, kSeconds = 10, kHistoryRows = 20000;
constexpr double kHoldingsLimit = 16, kHistoryLimit = 50;  // milliseconds
const QString kAccount = u"AccountID='880101' AccountType='M' "_s;

QString codeOf(int holding) { return QString::number(20000 + holding); }

QString holdingAt(int holding, int turn) {
  const double price = 10 + (holding * 37 + turn) % 900 / 100.;
  return kAccount +
         u"Exchange='HKG' Symbol='%1' Currency='HKD' Ledger='%2' OnHand='%2' MaxSellLedger='%2' "
         "ClosingPrice='14' RTPx='%3' DlyPx='%3' RTMktVal='%4' RTCCYMV='%4' DlyMktVal='%4' DlyCCYMV='%4' "
         "PL_Realtime='%5' PL_Delay='%5'"_s.arg(codeOf(holding))
             .arg(1000 + turn)
             .arg(price)
             .arg(price * 1000)
             .arg((price - 14) * 1000);
}

void answerWith(PracticeMarket& market, const QString& request, int count, const std::function<QString(int)>& row) {
  QString answer = u"<ANSWERS API=\"%1\">"_s;
  for (int i = 0; i < count; ++i) answer += u"<ROW "_s + row(i) + u"/>"_s;
  market.faults.answers.push_back({.request = request, .instead = answer + u"</ANSWERS>"_s});
}

void prepare(PracticeMarket& market) {
  answerWith(market, u"INSTRUMENTBALANCE_LISTSEARCH"_s, kHoldings, [](int i) { return holdingAt(i, 0); });
  for (int i = 0; i < kHoldings; ++i) {
    Instrument share = *market.instruments.find(u"HKG"_s, u"00728"_s);
    share.symbol = codeOf(i);
    market.instruments.add(share);
  }
  market.prices.freeze(true);
  market.tellsOfHolidays = false;
  auto& settings = market.settings.of(u"880101"_s);
  settings[u"HV_W_Wnd"_s] = u"HV_W_InstBal,HV_W_CshSmry;Y"_s;
  settings[u"HV_POS_InstBal"_s] = u"0,0,800,1040;0"_s;
  settings[u"HV_POS_CshSum_0"_s] = u"0,1040,280,1420;0;S"_s;
}

bool fail(const char* why) {
  std::printf("holdings: %s\n", why);
  return false;
}

// Every fifth is of the cash. Half of the others are for rows in sight.
void pushBalances(MarketThread& market, int pushes, int firstInSight) {
  QEventLoop day;
  std::thread traffic([&] {
    const auto start = std::chrono::steady_clock::now();
    for (int turn = 1; turn <= pushes; ++turn) {
      std::this_thread::sleep_until(start + turn * 1000ms / kPushesPerSecond);
      const int holding = turn % 2 ? firstInSight + turn % 30 : turn * 7919 % kHoldings;
      const QString push =
          turn % 5 ? u"<ANSWER API='PUSH_INS_BAL' %1/>"_s.arg(holdingAt(holding, turn))
                   : u"<ANSWER API='PUSH_CSH_ALL' %1 Currency='HKD' Ledger='%2'/>"_s.arg(kAccount).arg(turn);
      market.run([&](PracticeMarket& m) { m.trading.pushToAccount(u"880101"_s, push); });
    }
    QMetaObject::invokeMethod(&day, [&] { day.quit(); });
  });
  day.exec();
  traffic.join();
}

bool measureHoldings(CHalvexClientApp& app, MarketThread& market) {
  const auto isLoaded = [&] {
    return app.m_windows.find(WindowKind::InstrumentBalanceView) &&
           app.m_mainStorage.symbols.GetSymbol(codeOf(kHoldings - 1), u"HKG"_s);
  };
  if (!waitFor(isLoaded, 60000)) return fail("the holdings have not come");
  app.mainFrame().showNormal();
  app.mainFrame().resize(1440, 900);
  const ListControls holdings(*app.m_windows.find(WindowKind::InstrumentBalanceView));
  const ListControls summary(*app.m_cashSummaries.pool().frames().at(0));
  GridView& list = holdings.list();
  constexpr int top = 1000, selected = 1005, pushes = kPushesPerSecond * kSeconds;
  letTimePass(1000);  // for the first painting
  list.verticalScrollBar()->setValue(top);
  list.choose(selected);
  letTimePass(200);

  LongestPause pause;
  pushBalances(market, pushes, top);
  const QString last = FormatNumber(pushes, 2, true);
  if (!waitFor([&] { return holdings.figure("Ledger").text() == last && summary.rows().at(1).endsWith(last); }))
    return fail("the last push is not shown");
  const double longest = pause.milliseconds();
  if (holdings.rowCount() != kHoldings || list.rowAt(0) != top || list.selectedRows() != std::vector{selected})
    return fail("rows, selection or scroll position have changed");
  return report("holdings-longest-pause", longest, kHoldingsLimit, 1);
}

bool measureHistory(CHalvexClientApp& app, MarketThread& market) {
  market.run([](PracticeMarket& m) {
    answerWith(m, u"ORDERS_HISTORY_EXPORT"_s, kHistoryRows, [](int i) {
      const int mixed = i * 7919 % kHistoryRows;
      return kAccount +
             u"Exchange='HKG' Symbol='%1' Side='B' OrderNo='%2' SeqNo='1' Action='Fill' Price='%3.25' "
             "Qty='1%3' Comment='Order %2' ActionDateTime='202612%4'"_s.arg(codeOf(mixed % kHoldings))
                 .arg(mixed)
                 .arg(mixed % 500)
                 .arg((21 + i % 7) * 1000000 + 100000 + i % 60 * 101);
    });
  });
  const ListControls history(*app.OpenWindow(WindowKind::OrdersHistoryView));
  letTimePass(300);
  LongestPause showing;
  history.button("Refresh").click();
  if (!waitFor([&] { return history.rowCount() == kHistoryRows; }, 60000)) return fail("the history has not come");
  for (int column = 0; column < history.list().model()->columnCount(); ++column) {
    letTimePass(30);
    history.list().sortBy(column, Qt::DescendingOrder);
  }
  letTimePass(30);
  const bool isShownFluently = report("history-longest-pause", showing.milliseconds(), kHistoryLimit, 1);

  const FileChooser chooser;
  history.button("Export").click();
  LongestPause writing;  // from when the file is chosen
  if (!waitFor([&] { return QFile::exists(chooser.path); }, 60000)) return fail("no file was written");
  const double longest = writing.milliseconds();
  if (chooser.content().count('\n') != kHistoryRows + 1) return fail("the file lacks rows");
  return report("history-export-longest-pause", longest, kHistoryLimit, 1) && isShownFluently;
}

int measure(CHalvexClientApp& app, MarketThread& market) {
  const bool holdings = measureHoldings(app, market);
  return measureHistory(app, market) && holdings ? 0 : 1;
}

}  // namespace

int main(int argc, char** argv) { return measureAtMarket(argc, argv, prepare, measure); }
