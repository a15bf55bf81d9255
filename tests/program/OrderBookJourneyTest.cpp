// A busy day at the practice market, seen in the order book of the whole program.
#include "core/Deployment.h"
#include "orders/book/COrderBookHKG.h"
#include "orders/book/OrderColumns.h"
#include "practice/setup/ReadyUser.h"
#include "program/Program.h"
#include "session/logon/CSSOLogonDlg.h"
#include "session/risk/CRiskDlg.h"
#include "shell/views/CChildFrame.h"

using namespace Qt::StringLiterals;

namespace {

class OrderBookJourney : public testing::Test {
 protected:
  OrderBookJourney() {
    qputenv("HALVEX_SETTINGS", folder_.filePath("settings.json").toUtf8());
    Deployment::use(Deployment::load(market.deploymentFile()));
    QApplication::setStyle(new look::Style);
    market.run([](PracticeMarket& m) {
      registerThisComputer(m, u"DEMO"_s);
      m.tellsOfHolidays = false;
      m.prices.freeze(true);
      m.orders.stepMs = 5;
    });
  }
  ~OrderBookJourney() override {
    Deployment::use({});
    qunsetenv("HALVEX_SETTINGS");
  }

  static void logOn(Program& program) {
    auto& dialog = *program.await<CSSOLogonDlg>();
    program.type(dialog, 1070, u"888888"_s);
    program.press(dialog, program.text(300047));
    if (auto* risks = program.await<CRiskDlg>()) program.press(*risks, program.text(103009));
    ASSERT_TRUE(Script::waits([&] { return program.app().mainFrame().isVisible(); }));
  }
  static COrderBookHKG* openBook(CHalvexClientApp& app) {
    CChildFrame* frame = app.m_orderBooksHK.GetActiveWindow();
    if (!frame) frame = app.OpenWindow(WindowKind::OrderBookHKG);
    return frame ? dynamic_cast<COrderBookHKG*>(frame->GetActiveView()) : nullptr;
  }
  static QString line(const QString& number, double quantity, double price, double filled, int status) {
    return u"%1: %2 at %3, %4 filled, status %5"_s.arg(number).arg(quantity).arg(price, 0, 'f', 3).arg(filled).arg(status);
  }
  QStringList ordersOfMarket(const QString& accountId) {
    return market.run([&](PracticeMarket& m) {
      const QStringList zoneA = {u"HKG"_s, u"SSE"_s, u"SZSE"_s};
      QStringList lines;
      for (const Order& order : m.orders.all())
        if (order.account->id == accountId && zoneA.contains(order.instrument->exchange))
          lines << line(order.number, order.quantity, toDouble(order.price), order.filled, int(order.status));
      lines.sort();
      return lines;
    });
  }
  static QStringList ordersOfBook(const CGridOrderBook& grid) {
    QStringList lines;
    for (int row = 0; row < grid.model()->rowCount(); ++row)
      if (const COrders* order = grid.record(row))
        lines << line(order->OrderNo, order->OrderQty, order->Price, order->CumQty, order->Status);
    lines.sort();
    return lines;
  }

  MarketThread market;

 private:
  QTemporaryDir folder_;
};

TEST_F(OrderBookJourney, TheBookSaysWhatTheMarketKnows) {
  Program program;
  program.run([&] {
    logOn(program);
    CHalvexClientApp& app = program.app();
    ASSERT_TRUE(Script::waits([&] { return app.m_orderBooksHK.GetActiveWindow() || app.m_mainStorage.AllLoaded; }));
    COrderBookHKG* book = openBook(app);
    ASSERT_TRUE(book);
    auto& grid = *book->findChild<CGridOrderBook*>();
    const QString accountId = app.m_mainStorage.accounts.GetTradingAccountType(u"ZoneA"_s)->AccountID;
    const QString accountType = app.m_mainStorage.accounts.GetTradingAccountType(u"ZoneA"_s)->AccountType;
    market.run([&](PracticeMarket& m) { m.busyClient.start(*m.accounts.find(accountId, accountType), 300, 300); });
    ASSERT_TRUE(Script::waits([&] { return !market.run([](PracticeMarket& m) { return m.busyClient.isRunning(); }); }));
    const auto agree = [&] { return ordersOfBook(grid) == ordersOfMarket(accountId); };
    EXPECT_TRUE(Script::waits(agree));
    EXPECT_GT(grid.model()->rowCount(), 100);

    app.m_mainStorage.accounts.SetSetting(u"HV_OPT_CONFIRM_FLAG"_s, u"NNN"_s);
    app.m_mainStorage.options.LoadFromSettings();
    std::vector<COrders*> queued;
    for (int row = 0; queued.size() < 4; ++row)
      if (grid.record(row)->Status == 301 && grid.record(row)->Exchange == u"HKG") queued.push_back(grid.record(row));
    COrders& first = *queued[0];
    const double price = first.Price;
    Script::act(&grid, [&] { emit grid.cellClicked(grid.rowOf(first), OrderColumn::PriceUp); });
    EXPECT_TRUE(Script::waits([&] { return first.Price > price && first.Status == 301 && agree(); }));

    queued.erase(queued.begin());  // the same order can't be changed again at once
    Script::act(&grid, [&] {
      grid.clearSelection();
      for (const COrders* order : queued)
        grid.selectionModel()->select(grid.model()->index(grid.rowOf(*order), 0),
                                      QItemSelectionModel::Select | QItemSelectionModel::Rows);
      book->InvokeShortCutKey(u"Delete"_s);
    });
    EXPECT_TRUE(Script::waits([&] {
      return std::ranges::all_of(queued, [](const COrders* order) { return order->Status == 402; }) && agree();
    }));
  });
}

}  // namespace
