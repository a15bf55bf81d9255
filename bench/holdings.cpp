// 2,000 holdings and the cash summary while the server pushes 500 balances a second for ten seconds. Then a history of
// 20,000 rows arrives, is sorted by each of its columns, and is exported.
#include <QScrollBar>

#include "bench/BusyAccount.h"
#include "bench/LongestPause.h"
#include "shell/views/CProcessorView.h"
#include "tests/support/FileChooser.h"
#include "tests/support/ListControls.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kSeconds = 10, kHistoryRows = 20000;

void prepare(PracticeMarket& market) {
  giveHoldings(market, Zone::HongKong);
  market.prices.freeze(true);
  auto& settings = market.settings.of(kDemoAccount);
  settings[u"HV_W_Wnd"_s] = u"HV_W_InstBal,HV_W_CshSmry;Y"_s;
  settings[u"HV_POS_InstBal"_s] = u"0,0,800,1040;0"_s;
  settings[u"HV_POS_CshSum_0"_s] = u"0,1040,280,1420;0;S"_s;
}

bool measureHoldings(CHalvexClientApp& app, MarketThread& market) {
  awaitHoldings(Zone::HongKong);
  app.mainFrame().showNormal();
  app.mainFrame().resize(1440, 900);
  const ListControls holdings(*app.m_windows.find(WindowKind::InstrumentBalanceView));
  const ListControls summary(*app.m_cashSummaries.frames().at(0));
  GridView& list = holdings.list();
  constexpr int top = 1000, selected = 1005, pushes = kPushesPerSecond * kSeconds;
  letTimePass(1000);  // for the first painting
  list.verticalScrollBar()->setValue(top);
  list.choose(selected);
  letTimePass(200);

  LongestPause pause;
  {
    const Pushes balances(market, pushes, [](auto& m, int turn) { pushBalance(m, Zone::HongKong, turn + 1, top); });
    await("the pushes", [&] { return balances.areOver(); });
  }
  const QString last = FormatNumber(pushes, 2, true);
  if (!waitFor([&] { return holdings.figure("Ledger").text() == last && summary.rows().at(1).endsWith(last); }))
    giveUp(u"the last push is not shown"_s);
  const double longest = pause.milliseconds();
  if (holdings.rowCount() != kHoldings || list.rowAt(0) != top || list.selectedRows() != std::vector{selected})
    giveUp(u"rows, selection or scroll position have changed"_s);
  return reportPause("holdings-longest-pause", longest);
}

bool measureHistory(CHalvexClientApp& app, MarketThread& market) {
  market.run([](PracticeMarket& m) {
    answerWith(m, u"ORDERS_HISTORY_EXPORT"_s, kHistoryRows, [](int i) {
      const int mixed = i * 7919 % kHistoryRows;
      return accountOf(Zone::HongKong) +
             u"Exchange='HKG' Symbol='%1' Side='B' OrderNo='%2' SeqNo='1' Action='Fill' Price='%3.25' "
             "Qty='1%3' Comment='Order %2' ActionDateTime='202612%4'"_s.arg(holdingCode(mixed % kHoldings))
                 .arg(mixed)
                 .arg(mixed % 500)
                 .arg((21 + i % 7) * 1000000 + 100000 + i % 60 * 101);
    });
  });
  const ListControls history(*app.OpenWindow(WindowKind::OrdersHistoryView));
  letTimePass(300);
  LongestPause showing;
  history.button("Refresh").click();
  if (!waitFor([&] { return history.rowCount() == kHistoryRows; }, 60000)) giveUp(u"the history has not come"_s);
  for (int column = 0; column < history.list().model()->columnCount(); ++column) {
    letTimePass(30);
    history.list().sortBy(column, Qt::DescendingOrder);
  }
  letTimePass(30);
  const bool isShownFluently = reportPause("history-longest-pause", showing.milliseconds());

  const FileChooser chooser;
  history.button("Export").click();
  LongestPause writing;  // from when the file is chosen
  if (!waitFor([&] { return QFile::exists(chooser.path); }, 60000)) giveUp(u"no file was written"_s);
  const double longest = writing.milliseconds();
  if (chooser.content().count('\n') != kHistoryRows + 1) giveUp(u"the file lacks rows"_s);
  return reportPause("history-export-longest-pause", longest) && isShownFluently;
}

bool measure(CHalvexClientApp& app, MarketThread& market) {
  app.m_commands.run(Command::English);  // buttons and figures are found by their words
  const bool holdings = measureHoldings(app, market);
  return measureHistory(app, market) && holdings;
}

}  // namespace

int main(int argc, char** argv) { return measureAtMarket(argc, argv, prepare, measure); }
