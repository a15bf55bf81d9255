// The whole program at a practice market on this machine: the details of a good-till order with 2,000 fills are opened,
// each page is turned to, and each takes a further fill.
#include "bench/DemoDesktop.h"
#include "bench/LongestPause.h"
#include "controls/tab/CTabWnd.h"
#include "resources/Text.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/TabFrame.h"
#include "tests/support/ListReading.h"
#include "tests/support/MarketOrders.h"
#include "tests/support/Wait.h"

using namespace Qt::StringLiterals;

namespace {

constexpr int kFills = 2000;

void fillOnce(PracticeMarket& market) {
  Order& order = market.orders.all().front();
  market.orders.fill(order, 1, order.instrument->ticks->down(order.price, int(order.fills.size() % 20)));
}

void prepare(PracticeMarket& market) {
  market.tellsOfHolidays = false;
  market.prices.freeze(true);
  Order order = demoOrder(market, 'B', "00728", 2 * kFills, 40);
  order.timeInForce = u"GT"_s;
  order.expiry = u"20991231000000"_s;
  market.orders.place(std::move(order));
  for (int i = 0; i < kFills; ++i) fillOnce(market);
}

bool fail(const char* why) {
  std::printf("order-detail: %s\n", why);
  return false;
}

bool measure(CHalvexClientApp& app, MarketThread& market) {
  if (!waitFor([&] { return app.m_orderBooksHK.GetActiveWindow(); }, 60000)) return fail("no order book has opened");
  app.mainFrame().showNormal();
  app.mainFrame().resize(1440, 900);
  letTimePass(1000);  // for the first painting
  const COrders& order = *app.m_mainStorage.orders.GetZoneOrders(Zone::HongKong).at(0);

  LongestPause pause;
  app.OpenOrderDetail(0, order);
  auto& window = dynamic_cast<TabFrame&>(*app.m_windows.find(WindowKind::OrderDetailView));
  for (int tab = 0; tab < int(window.GetPages().size()); ++tab) {
    window.tabs().SetActiveTab(tab);
    letTimePass(300);
    market.run(fillOnce);
    letTimePass(500);
  }
  const auto rowsUnder = [&](int heading) { return listNamed(window, app.GetText(heading)).model()->rowCount(); };
  if (!waitFor([&] { return rowsUnder(Text::GoodTillExecutionHistoryTab) == kFills + 4; }) ||
      rowsUnder(Text::ExecutionDetailTab) != kFills + 2)
    return fail("the pages have not taken the further fills");
  return reportPause("order-detail-longest-pause", pause.milliseconds());
}

}  // namespace

int main(int argc, char** argv) { return measureAtMarket(argc, argv, prepare, measure); }
