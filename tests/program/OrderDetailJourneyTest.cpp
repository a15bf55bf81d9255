// An order's details and the life of an AI order at the practice market, through the windows of the whole program.
#include <QTest>

#include "controls/edit/CFloatEdit.h"
#include "controls/tab/CEnTabCtrl.h"
#include "orders/ai/AIOrderColumns.h"
#include "program/BookJourney.h"
#include "shell/views/CChildFrame.h"
#include "support/ListReading.h"

using namespace Qt::StringLiterals;

namespace {

class OrderDetailJourney : public BookJourney {
 protected:
  CChildFrame& awaitWindow(WindowKind kind) {
    if (!Script::waits([&] { return program->app().m_windows.find(kind); })) throw Script::Stop{"No window has opened"};
    return *program->app().m_windows.find(kind);
  }
  static void turnTo(QWidget& window, int tab) {
    auto* tabs = window.findChild<CEnTabCtrl*>();
    Script::act(tabs, [=] { QTest::mouseClick(tabs, Qt::LeftButton, {}, tabs->tabRect(tab).center()); });
    ASSERT_TRUE(Script::waits([=] { return tabs->currentIndex() == tab; }));
  }
  static testing::AssertionResult shows(const GridView& list, const QList<int>& columns, const std::string& rows) {
    if (Script::waits([&] { return rowsOfList(list, columns) == rows; })) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "It shows " << rowsOfList(list, columns);
  }

  // By the hotkeys that every user of the practice market begins with. It watches 00941 and buys 00728.
  GridView& enterAIOrder() {
    press(Qt::Key_J, Qt::ControlModifier);
    EXPECT_TRUE(Script::waits([&] { return program->app().m_aiOrderInputs.GetActiveWindow(); }));
    CChildFrame& form = *program->app().m_aiOrderInputs.GetActiveWindow();
    type("941\r");
    EXPECT_TRUE(Script::waits([&] { return field(form, "BID")->value() > 0; }));
    controlNamed(form, "Filled").setChecked(true);
    field(form, "Filled BID")->SetValue(1);
    controlNamed<QLineEdit>(form, "Action Symbol").setFocus();
    type("728\r\r");
    EXPECT_TRUE(Script::waits([&] { return field(form, "Price")->value() > 0; }));
    type("40.5\r1000");
    Program::press(form, "Confirm");
    return openAIBook();
  }
  GridView& openAIBook() {
    press(Qt::Key_U, Qt::ControlModifier);
    return *awaitWindow(WindowKind::AIOrdersController).findChild<GridView*>();
  }
  // Until the book takes commands again, and this one is allowed.
  void command(GridView& list, const char* caption) {
    const auto until = platform::steadyNow() + std::chrono::milliseconds(400);
    Script::waits([=] { return platform::steadyNow() > until; });
    Script::act(qApp, [] {});
    Program::press(*list.parentWidget(), QLatin1String(caption));
  }
  QString onlyOrderInTheBook() {
    EXPECT_TRUE(Script::waits([&] { return !shown().empty(); }));
    return QString::fromStdString(shown());
  }
};

TEST_F(OrderDetailJourney, AnOrderChangedTwiceAndFilledAtTwoPricesAddsUpToTheBook) {
  run([&] {
    const QString number = place('B', "00728", 3000, 40.8);
    atMarket(number, [](OrderDesk& desk, Order& order) { desk.change(order, {3000, toPrice(40.9)}); });
    ASSERT_TRUE(reads(number, "QUEUED 3,000 at 40.900"));
    select({number});
    clickButton("Detail");
    CChildFrame& window = awaitWindow(WindowKind::OrderDetailView);
    ASSERT_TRUE(Script::waits([&] { return valueBeside(window, "Price") == "40.900"; }));

    atMarket(number, [](OrderDesk& desk, Order& order) { desk.change(order, {2500, toPrice(41.0)}); });
    ASSERT_TRUE(reads(number, "QUEUED 2,500 at 41.000"));
    atMarket(number, [](OrderDesk& desk, Order& order) {
      desk.fill(order, 1000, toPrice(41.0));
      desk.fill(order, 1500, toPrice(40.95));
    });
    ASSERT_TRUE(reads(number, "FEX 2,500 at 41.000"));
    EXPECT_TRUE(shows(listNamed(window, "Execution"), {0, 1, 2}, "41.000|1,000|41,000.00; 40.950|1,500|61,425.00"));
    EXPECT_TRUE(shows(listNamed(window, "Execution", 1), {0, 1, 2}, "40.97000|2,500|102,425.00"));
    const auto figure = [&](const char* label) {
      return shownNumber(QString::fromStdString(valueBeside(window, label)));
    };
    const double netInTheBook = std::abs(grid->record(0)->NetAmt);
    EXPECT_TRUE(Script::waits([&] { return std::abs(102425 + figure("Total Fees") - netInTheBook) < 0.005; }));
    EXPECT_GT(figure("Total Fees"), 0);
    EXPECT_EQ(figure("Fill Price"), 40.97);

    turnTo(window, 1);
    EXPECT_TRUE(shows(listNamed(window, "Modify Detail"), {2, 3, 5},
                      "3,000|40.900|40.800; 3,000|40.900|40.800; 2,500|41.000|40.900; 2,500|41.000|40.900"));
    EXPECT_TRUE(shows(listNamed(window, "Execution Detail"), {1, 2}, "1,000|41.000; 1,500|40.950"));
    press(Qt::Key_Escape);
    EXPECT_TRUE(Script::waits([&] { return !program->app().m_windows.find(WindowKind::OrderDetailView); }));
  });
}

TEST_F(OrderDetailJourney, ACombinedOrderTellsOfAllItsParts) {
  setSetting("HV_OPT_COMBINE_LAREGE_ORDER", "Y");
  run([&] {
    const QString first = market.run(
        [](PracticeMarket& m) { return m.orders.placeInParts(demoOrder(m, 'B', "08088", 16e6, 0.045)).number; });
    const QString second = QString::number(first.toInt() + 1);
    ASSERT_TRUE(reads(first, "*** QUEUED 16,000,000 at 0.045"));
    select({first});
    clickButton("Detail");
    CChildFrame& window = awaitWindow(WindowKind::OrderDetailView);
    ASSERT_TRUE(Script::waits([&] { return valueBeside(window, "Price") == "0.045"; })) << "the page comes later";
    for (const QString& part : {first, second}) {
      atMarket(part, [](OrderDesk& desk, Order& order) { desk.change(order, {order.quantity, toPrice(0.046)}); });
      EXPECT_TRUE(Script::waits([&] {
        return market.run([&](PracticeMarket& m) { return m.orders.find(part)->pending == Order::Nothing; });
      }));
      atMarket(part, [](OrderDesk& desk, Order& order) { desk.fill(order, 500000, order.price); });
    }
    const double fees =
        market.run([&](PracticeMarket& m) { return m.orders.find(first)->fees + m.orders.find(second)->fees; });
    EXPECT_TRUE(shows(listNamed(window, "Execution"), {0, 1, 2}, "0.046|1,000,000|46,000.00"));
    const auto figure = [&](const char* label) { return valueBeside(window, label); };
    EXPECT_TRUE(Script::waits([&] { return figure("Total Fees") == FormatAmount(fees).toStdString(); }))
        << figure("Total Fees");
    EXPECT_EQ(figure("Order Qty"), "16,000,000");
    EXPECT_EQ(figure("Net Amount"), FormatAmount(46000 + fees).toStdString());
    turnTo(window, 1);
    EXPECT_TRUE(shows(listNamed(window, "Modify Detail"), {2, 3},
                      "15,000,000|0.046; 15,000,000|0.046; 1,000,000|0.046; 1,000,000|0.046"));
    EXPECT_TRUE(shows(listNamed(window, "Execution Detail"), {1, 2}, "500,000|0.046; 500,000|0.046"));
  });
}

TEST_F(OrderDetailJourney, AnAIOrderIsEnteredRunStoppedMovedAndReleased) {
  namespace C = AIOrderColumn;
  run([&] {
    GridView& list = enterAIOrder();
    const QList<int> columns{C::Symbol, C::ActionSymbol, C::ActionPrice, C::Quantity, C::Status};
    ASSERT_TRUE(shows(list, columns, "00941|00728|40.500|1,000|Waiting"));
    const std::pair<const char*, const char*> steps[] = {{"Run", "00941|00728|40.500|1,000|Running"},
                                                         {"Stop", "00941|00728|40.500|1,000|Stopped"},
                                                         {"Act Px Up", "00941|00728|40.550|1,000|Stopped"}};
    for (const auto& [button, row] : steps) {
      command(list, button);
      ASSERT_TRUE(shows(list, columns, row));
    }
    Script::act(&list, [&] {
      QTest::mouseClick(list.viewport(), Qt::LeftButton, {},
                        list.visualRect(list.model()->index(0, C::Release)).center());
    });
    EXPECT_TRUE(shows(list, {C::Status}, "Completed"));
    EXPECT_TRUE(reads(onlyOrderInTheBook(), "QUEUED 1,000 at 40.550"));
  });
}

TEST_F(OrderDetailJourney, AnAIOrderOutlastsTheLogonAndTheMarketFiresIt) {
  run([&] { ASSERT_TRUE(shows(enterAIOrder(), {AIOrderColumn::Status}, "Waiting")); });
  run([&] {
    GridView& list = openAIBook();
    command(list, "Run");
    ASSERT_TRUE(shows(list, {AIOrderColumn::Status}, "Running"));
    market.run([](PracticeMarket& m) {
      m.prices.move(*m.instruments.find(u"HKG"_s, u"00941"_s), toPrice(m.aiOrders.all().front().text("BidPx")));
    });
    EXPECT_TRUE(shows(list, {AIOrderColumn::Status}, "Completed"));
    EXPECT_TRUE(reads(onlyOrderInTheBook(), "QUEUED 1,000 at 40.500"));
  });
}

// The form makes no such order: it comes from another of the broker's channels.
TEST_F(OrderDetailJourney, WhatAnAIOrderHasBoughtForAGainIsOfferedAgain) {
  run([&] {
    market.run([](PracticeMarket& m) {
      m.aiOrders.add({{"AccountID", kDemoAccount},
                      {"AccountType", "M"},
                      {"Status", "1"},
                      {"GainProfit", "Y"},
                      {"Exchange", "HKG"},
                      {"Symbol", "00941"},
                      {"BidPx", "70"},
                      {"BidFilledQty", "1"},
                      {"ConditionControl", "NYNNN"},
                      {"ActionExchange", "HKG"},
                      {"ActionSymbol", "00728"},
                      {"ActionSide", "B"},
                      {"ActionOrdType", "EL"},
                      {"ActionQty", "1000"},
                      {"ActionPx", "40.5"},
                      {"ActionGainPx", "43"}});
      m.prices.move(*m.instruments.find(u"HKG"_s, u"00941"_s), toPrice(70.0));
    });
    const QString bought = onlyOrderInTheBook();
    ASSERT_TRUE(reads(bought, "QUEUED 1,000 at 40.500"));
    atMarket(bought, [](OrderDesk& desk, Order& order) { desk.fill(order, 500, order.price); });
    const QString sale = QString::number(bought.toInt() + 1);
    ASSERT_TRUE(reads(sale, "QUEUED 500 at 43.000"));
    EXPECT_EQ(grid->record(0)->Symbol + grid->record(0)->Side, "00728S");

    atMarket(sale, [](OrderDesk& desk, Order& order) { desk.fill(order, 500, order.price); });
    ASSERT_TRUE(reads(sale, "FEX 500 at 43.000"));
    EXPECT_EQ(received("ORDERS_CREATE").size(), 1);

    // The last fill is sold too, though it completes the AI order.
    atMarket(bought, [](OrderDesk& desk, Order& order) { desk.fill(order, 500, order.price); });
    EXPECT_TRUE(reads(QString::number(sale.toInt() + 1), "QUEUED 500 at 43.000"));
    EXPECT_TRUE(shows(openAIBook(), {AIOrderColumn::Status}, "Completed"));
  });
}

TEST_F(OrderDetailJourney, TheGlobalBookShowsAnOrdersPagesInItsOwnWindow) {
  zone = Zone::Global;
  logonId = u"GLOBAL"_s;
  pin = u"777777"_s;
  account = u"880107"_s;
  setSetting("HV_W_Wnd", "HV_W_OrdBkGlobal;Y");
  setSetting("HV_POS_OrdBkGlobal_0", "0,0,400,780;0;S");
  run([&] {
    const QString number = market.run([&](PracticeMarket& m) {
      Order order = demoUsOrder(m, 'B', "ACRN", 30, 200);
      order.account = m.accounts.find(account, u"MG"_s);
      order.timeInForce = u"GT"_s;
      return m.orders.place(std::move(order)).number;
    });
    ASSERT_TRUE(reads(number, "QUEUED 30 at 200.0000"));
    select({number});
    clickButton("Detail");
    CChildFrame& window = awaitWindow(WindowKind::OrderDetailGlobalView);
    EXPECT_FALSE(program->app().m_windows.find(WindowKind::OrderDetailView));
    ASSERT_TRUE(Script::waits([&] { return valueBeside(window, "Order Qty") == "30"; }));

    atMarket(number, [](OrderDesk& desk, Order& order) { desk.change(order, {20, toPrice(201.0)}); });
    ASSERT_TRUE(reads(number, "QUEUED 20 at 201.0000"));
    atMarket(number, [](OrderDesk& desk, Order& order) { desk.fill(order, 20, order.price); });
    EXPECT_TRUE(shows(listNamed(window, "Execution"), {1, 2}, "20|4,020.00"));
    turnTo(window, 1);
    EXPECT_TRUE(shows(listNamed(window, "Modify Detail"), {2, 4}, "20|30; 20|30"));
    turnTo(window, 2);
    EXPECT_TRUE(shows(listNamed(window, "Good-Till Modify History"), {2, 4}, "20|30"));
    EXPECT_TRUE(shows(listNamed(window, "Good-Till Execution History"), {1}, "20"));
  });
}

}  // namespace
