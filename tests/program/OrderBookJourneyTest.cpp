// Following, changing and cancelling orders at the practice market, through the windows of the whole program.
#include <QCheckBox>
#include <QComboBox>
#include <QHeaderView>

#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "orders/book/COrderBookAlert.h"
#include "orders/book/OrderColumns.h"
#include "orders/change/CFillAvgView.h"
#include "orders/change/COrderAlgoDlg.h"
#include "orders/change/COrderModifyDlg.h"
#include "orders/change/COrderModifyGroupDlg.h"
#include "orders/change/COrderStatusFilterDlg.h"
#include "platform/windows/KeyboardPlace.h"
#include "program/BookJourney.h"
#include "resources/Text.h"
#include "session/guard/CLogout.h"
#include "session/guard/CReConnectDlg.h"

using namespace Qt::StringLiterals;

namespace {

constexpr char kModify[] = "ORDERS_REQUEST_MODIFY", kCancel[] = "ORDERS_REQUEST_CANCEL";

class OrderBookJourney : public BookJourney {
 protected:
  OrderBookJourney() {
    setSetting("HV_KEYSTROKE_ORDERBOOK",
               "F1,MODIFYINCSPD;F2,MODIFYDECSPD;F3,MODIFYPRICE;F4,MODIFYQTY;Ctrl+F1,MODIFYINCLOT;Ctrl+F2,MODIFYDECLOT;"
               "Ctrl+F3,MODBESTBID;Delete,CANCEL;F9,CANCELALLORDERS;");
  }

  // The next request reaches the market, and the link breaks before anything comes back.
  void loseTheNextAnswer(const char* request) {
    market.run([=](PracticeMarket& m) {
      m.faults.answers.push_back({.request = QLatin1String(request), .isDropped = true});
      m.orders.stepMs = 200;  // long enough for the link to break first
    });
  }
  void breakTheLinkAfter(const char* request, int count) {
    ASSERT_TRUE(Script::waits([&] { return received(request).size() == count; }));
    market.run([](PracticeMarket& m) { m.faults.cutAfterSent = 0; });
  }
  void reconnect() {
    auto* dialog = program->await<CReConnectDlg>();
    ASSERT_TRUE(dialog);
    market.run([](PracticeMarket& m) { m.faults = {}; });
    program->press(*dialog, program->text(Text::ReConnect));
    ASSERT_TRUE(Script::waits([&] { return program->app().isConnected() && program->app().m_mainStorage.AllLoaded; }));
  }
};

TEST_F(OrderBookJourney, PriceByTicksAndQuantityByLotsWithoutQuestions) {
  setSetting("HV_OPT_CONFIRM_FLAG", "NNN");
  setSetting("HV_OPT_ALLOW_INC_QTY", "Y");
  run([&] {
    const QString order = place('B', "00728", 2000, 41);
    const struct {
      std::function<void()> act;
      const char* row;
    } steps[] = {
        {[&] { clickCell(order, OrderColumn::PriceUp); }, "QUEUED 2,000 at 41.050"},
        {[&] { clickCell(order, OrderColumn::PriceDown); }, "QUEUED 2,000 at 41.000"},
        {[&] { press(Qt::Key_F2); }, "QUEUED 2,000 at 40.950"},
        {[&] { press(Qt::Key_F1); }, "QUEUED 2,000 at 41.000"},
        {[&] { press(Qt::Key_F2, Qt::ControlModifier); }, "QUEUED 1,500 at 41.000"},
        {[&] { press(Qt::Key_F1, Qt::ControlModifier); }, "QUEUED 2,000 at 41.000"},
    };
    for (const auto& step : steps) {
      step.act();
      ASSERT_TRUE(reads(order, step.row));
      rest();
    }
    const double bid =
        market.run([&](PracticeMarket& m) { return toDouble(m.orders.find(order)->instrument->quote.bid); });
    press(Qt::Key_F3, Qt::ControlModifier);
    EXPECT_TRUE(reads(order, qPrintable("QUEUED 2,000 at " + QString::number(bid, 'f', 3))));
    EXPECT_EQ(received(kModify).size(), 7);
    EXPECT_EQ(program->alerts.take(), QStringList());
  });
}

TEST_F(OrderBookJourney, TheChangeThatWasConfirmedIsTheOneThatIsSent) {
  run([&] {
    const QString order = place('B', "00728", 2000, 41);
    select({order});
    press(Qt::Key_F4);
    auto* dialog = program->await<COrderModifyDlg>();
    ASSERT_TRUE(dialog);
    type("1200");
    press(Qt::Key_Return);
    press(Qt::Key_Return);
    ASSERT_TRUE(isTold(Text::NotWholeLots)) << "no whole lots";
    ASSERT_TRUE(Script::waits([&] { return platform::frontDialog() == dialog; }));
    press(Qt::Key_A, Qt::ControlModifier);
    type("1500");

    // Meanwhile a part is filled, somebody moves the price, and a newer order takes the first row.
    atMarket(order, [](OrderDesk& desk, Order& it) {
      desk.fill(it, 500, it.price);
      desk.change(it, {.quantity = 2000, .price = toPrice(40.5)});
    });
    const QString newer = place('B', "00728", 500, 40);
    ASSERT_TRUE(reads(order, "PEX 2,000 at 40.500"));
    EXPECT_TRUE(Script::waits([&] { return program->says(*dialog, program->text(Text::OrderHasChanged)); }));
    EXPECT_EQ(field(*dialog, "Price")->text(), "40.500") << "nobody has chosen another";
    press(Qt::Key_Return);
    press(Qt::Key_Return);
    EXPECT_TRUE(reads(order, "PEX 1,500 at 40.500"));
    EXPECT_TRUE(reads(newer, "QUEUED 500 at 40.000"));
    EXPECT_EQ(received(kModify).size(), 1);

    rest();
    clickCell(order, OrderColumn::PriceDown);
    ASSERT_TRUE(program->await<COrderModifyDlg>());
    press(Qt::Key_Return);
    EXPECT_TRUE(reads(order, "PEX 1,500 at 40.450")) << "a step is proposed, and Enter takes it";
  });
}

TEST_F(OrderBookJourney, OneOrderIsChangedAfterTheOtherWithoutWaitingForAnyAnswer) {
  run([&] {
    const QString third = place('B', "00728", 2000, 41), second = place('B', "00728", 2000, 41),
                  first = place('B', "00728", 2000, 41);
    market.run([](PracticeMarket& m) {
      m.faults.answers.push_back({.request = QLatin1String(kModify), .times = 3, .delayMs = 1500});
    });
    const auto change = [&](const char* quantity) {
      press(Qt::Key_F4);
      ASSERT_TRUE(program->await<COrderModifyDlg>());
      type(quantity);
    };
    select({first});
    change("1500\n\n");
    press(Qt::Key_Down);
    change("1000\n\n");
    clickCell(third, OrderColumn::Symbol);
    change("500\n\n");
    EXPECT_TRUE(isAsked(kModify, 2));
    EXPECT_TRUE(reads(first, "QUEUED 1,500 at 41.000"));
    EXPECT_TRUE(reads(second, "QUEUED 1,000 at 41.000"));
    EXPECT_TRUE(reads(third, "QUEUED 500 at 41.000"));
  });
}

TEST_F(OrderBookJourney, CancelsOneSeveralAndAll) {
  run([&] {
    QStringList orders;
    for (int i = 0; i < 6; ++i) orders << place('B', "00728", 500, 41);
    const char *queued = "QUEUED 500 at 41.000", *cancelled = "CANCELLED 500 at 41.000";

    clickCell(orders[0], OrderColumn::Cancel);
    ASSERT_TRUE(program->await<COrderModifyDlg>());
    press(Qt::Key_Tab);
    press(Qt::Key_Return);  // on "Cancel": the user has changed their mind
    clickCell(orders[1], OrderColumn::Cancel);
    ASSERT_TRUE(program->await<COrderModifyDlg>());
    press(Qt::Key_Return);
    EXPECT_TRUE(reads(orders[1], cancelled));
    EXPECT_TRUE(Script::waits([&] { return !button("Cancel")->isEnabled(); })) << "the selected order is done";

    select({orders[1], orders[2], orders[4]});
    clickButton("Cancel");
    EXPECT_TRUE(isTold(Text::ConfirmCancelSelected));
    for (const int i : {2, 4}) EXPECT_TRUE(reads(orders[i], cancelled));
    for (const int i : {0, 3, 5}) EXPECT_TRUE(reads(orders[i], queued));
    EXPECT_EQ(received(kCancel).size(), 3);

    press(Qt::Key_F9);
    EXPECT_TRUE(isTold(Text::ConfirmCancelAll));
    for (const QString& order : orders) EXPECT_TRUE(reads(order, cancelled));
  });
}

TEST_F(OrderBookJourney, ABigOrderIsSplitAndItsPartsAreMovedAndCancelledTogether) {
  run([&] {
    const QString alone = place('B', "08088", 10'000, 0.05);
    const QString first = market.run(
        [](PracticeMarket& m) { return m.orders.placeInParts(demoOrder(m, 'B', "08088", 16e6, 0.05)).number; });
    const QString second = QString::number(first.toInt() + 1);
    ASSERT_TRUE(reads(first, "QUEUED 15,000,000 at 0.050"));
    ASSERT_TRUE(reads(second, "QUEUED 1,000,000 at 0.050"));

    select({second});
    clickButton("Modify");
    auto* dialog = program->await<COrderModifyGroupDlg>();
    ASSERT_TRUE(dialog);
    press(Qt::Key_Up);
    program->press(*dialog, u"Confirm"_s);
    ASSERT_TRUE(reads(first, "QUEUED 15,000,000 at 0.051"));
    ASSERT_TRUE(reads(second, "QUEUED 1,000,000 at 0.051"));

    rest();
    clickCell(first, OrderColumn::Cancel);
    ASSERT_TRUE(program->await<COrderModifyGroupDlg>());
    press(Qt::Key_Return);
    EXPECT_TRUE(reads(first, "CANCELLED 15,000,000 at 0.051"));
    EXPECT_TRUE(reads(second, "CANCELLED 1,000,000 at 0.051"));
    EXPECT_TRUE(reads(alone, "QUEUED 10,000 at 0.050"));
  });
}

TEST_F(OrderBookJourney, ALostAnswerIsToldAndNothingIsSentTwice) {
  setSetting("HV_OPT_CONFIRM_FLAG", "NNN");
  run([&] {
    const QString first = place('B', "00728", 500, 41), second = place('B', "00728", 500, 41);
    loseTheNextAnswer(kCancel);
    clickCell(first, OrderColumn::Cancel);
    breakTheLinkAfter(kCancel, 1);
    EXPECT_TRUE(isTold(Text::OrderChangeInDoubt));
    reconnect();
    EXPECT_TRUE(reads(first, "CANCELLED 500 at 41.000"));

    select({second});
    press(Qt::Key_F3);
    auto* dialog = program->await<COrderModifyDlg>();
    ASSERT_TRUE(dialog);
    press(Qt::Key_Down);
    loseTheNextAnswer(kModify);
    program->press(*dialog, u"Confirm"_s);
    breakTheLinkAfter(kModify, 1);
    EXPECT_TRUE(isTold(Text::OrderChangeInDoubt));
    reconnect();
    EXPECT_TRUE(reads(second, "QUEUED 500 at 40.950"));

    select({second});
    loseTheNextAnswer("ORDERS_REQUEST_BULKCANCEL");
    press(Qt::Key_F9);
    breakTheLinkAfter("ORDERS_REQUEST_BULKCANCEL", 1);
    EXPECT_TRUE(isTold(Text::OrderChangeInDoubt));
    reconnect();
    EXPECT_TRUE(reads(second, "CANCELLED 500 at 40.950"));
    for (const char* request : {kCancel, kModify, "ORDERS_REQUEST_BULKCANCEL"}) EXPECT_EQ(received(request).size(), 1);
  });
}

TEST_F(OrderBookJourney, TabsAndFiltersSortOutTheDay) {
  run([&] {
    const QString queued = place('B', "00728", 500, 41), filled = place('S', "00941", 500, 72),
                  cancelled = place('B', "00941", 1000, 71), held = place('B', "00728", 1000, 40, true);
    atMarket(filled, [](OrderDesk& desk, Order& it) { desk.fill(it, 500, it.price); });
    atMarket(cancelled, [](OrderDesk& desk, Order& it) { desk.cancel(it); });
    clickTab("Executed");
    EXPECT_TRUE(lists({filled}));
    clickTab("Queue");
    EXPECT_TRUE(lists({queued}));

    clickTab("Custom");
    clickButton("Filter");
    auto* statuses = program->await<COrderStatusFilterDlg>();
    ASSERT_TRUE(statuses);
    for (const char* word : {"CANCELLED", "HELD", "Apply"}) program->press(*statuses, QLatin1String(word));
    EXPECT_TRUE(lists({held, cancelled}));
    select({held});
    clickButton("Release");
    EXPECT_TRUE(reads(held, "QUEUED 1,000 at 40.000")) << "it stays as long as it is selected";

    clickTab("Whole");
    select({cancelled});
    clickButton("Hidden");
    EXPECT_TRUE(lists({held, filled, queued}));
    clickTab("Hidden");
    EXPECT_TRUE(lists({cancelled}));
    select({cancelled});
    clickButton("Hidden");
    EXPECT_TRUE(lists({}));

    clickTab("Whole");
    book->findChild<CSymbolEdit*>()->parentWidget()->findChild<QComboBox*>()->setCurrentText("Symbol");
    book->findChild<CSymbolEdit*>()->setFocus();
    type("941");
    press(Qt::Key_Return);
    EXPECT_TRUE(lists({cancelled, filled}));
    market.run([](PracticeMarket& m) { m.orders.place(demoOrder(m, 'B', "00728", 500, 41)); });
    const QString later = place('B', "00941", 500, 71);
    EXPECT_TRUE(lists({later, cancelled, filled})) << "what comes in is filtered, too";

    clickButton("Avg. Price");
    auto* averages = program->await<CFillAvgView>();
    ASSERT_TRUE(averages);
    const QAbstractItemModel& sums = *averages->findChildren<GridView*>().last()->model();
    EXPECT_TRUE(Script::waits([&] { return sums.index(1, 3).data() == "36,000.00"; }));
    program->press(*averages, u"Close"_s);
  });
}

TEST_F(OrderBookJourney, RefusedOrdersAreListedBesideTheUsersWorkUntilTheyAreNoted) {
  setSetting("HV_OPT_POP_ALERT_ORDER", "Y");
  run([&] {
    const auto listOfRefused = [&] { return program->app().m_windows.find(WindowKind::OrderBookAlert); };
    const auto reject = [](OrderDesk& desk, Order& it) { desk.reject(it, "50202", u"Symbol Suspended"_s); };
    const QString first = place('B', "00728", 500, 41), second = place('B', "00728", 500, 41);
    const QString working = place('B', "00728", 500, 40);
    const QWidget* keyboard = QApplication::focusWidget();
    for (const QString& order : {first, second}) {
      atMarket(order, reject);
      ASSERT_TRUE(Script::waits(listOfRefused));
      EXPECT_FALSE(listOfRefused()->isActive());
      EXPECT_EQ(QApplication::focusWidget(), keyboard);
      Script::act(qApp, [&] { listOfRefused()->closeFrame(); });
      ASSERT_TRUE(Script::waits([&] { return !listOfRefused(); }));
    }
    atMarket(working, [](OrderDesk& desk, Order& it) { desk.fill(it, 500, it.price); });
    ASSERT_TRUE(reads(working, "FEX 500 at 40.000"));
    EXPECT_FALSE(listOfRefused()) << "nothing new was refused";

    const QString third = place('B', "00728", 500, 41);
    atMarket(third, reject);
    ASSERT_TRUE(Script::waits(listOfRefused));
    const QWidget& list = *listOfRefused();
    for (int i = 0; i < 3; ++i) program->press(const_cast<QWidget&>(list), button("Noted")->text());
    EXPECT_TRUE(Script::waits([&] { return !listOfRefused(); })) << "closes with the last";
    clickTab("Alert");
    EXPECT_TRUE(lists({}));
  });
}

TEST_F(OrderBookJourney, WhatTheUserHasNotedOutlivesTheLinkAndWhatWasRefusedMeanwhileIsTold) {
  const auto reject = [this](const QString& number) {
    atMarket(number, [](OrderDesk& desk, Order& order) { desk.reject(order, "EXCEEDPB", u"Exceed Buy Power"_s); });
  };
  const QString old = market.run([](PracticeMarket& m) {
    Order& order = m.orders.place(demoOrder(m, 'B', "00728", 500, 41));
    m.orders.reject(order, "EXCEEDPB", u"Exceed Buy Power"_s);
    return order.number;
  });
  run([&] {
    const QString noted = place('B', "00728", 500, 41), open = place('B', "00728", 1000, 41);
    const QString meanwhile = place('B', "00728", 1500, 41);
    reject(noted);
    reject(open);
    clickTab("Alert (2)");
    select({noted});
    clickButton("Noted");
    ASSERT_TRUE(lists({open}));
    cutLinks();
    program->await<CReConnectDlg>();
    reject(meanwhile);
    reconnect();
    EXPECT_TRUE(lists({meanwhile, open})) << "and not what the user knew at the logon: " << old.toStdString();
    clickTab("Alert (2)");
  });
}

TEST_F(OrderBookJourney, AConditionGuardsItsOrderUntilItIsTerminated) {
  market.run([](PracticeMarket& m) { m.accounts.find(kDemoAccount, u"M"_s)->businessNature[9] = u'Y'; });
  run([&] {
    const QString order = place('B', "00728", 500, 41);
    const auto hasCondition = [&] { return grid->record(0)->GetActiveAlgo(); };
    select({order});
    clickButton("Algo Modify");
    auto* dialog = program->await<COrderAlgoDlg>();
    ASSERT_TRUE(dialog);
    program->press(*dialog, u"Best Bid"_s);
    ASSERT_TRUE(Script::waits([&] { return field(*dialog, "Best Bid")->value() > 0; }));
    type("45");
    dialog->findChild<QComboBox*>()->setCurrentText("If price >=");
    field(*dialog, "Modify Price")->setFocus();
    press(Qt::Key_Up);
    program->press(*dialog, u"Apply Modify"_s);
    ASSERT_TRUE(Script::waits(hasCondition));
    EXPECT_TRUE(
        received("ORDERS_ALGO_INSERT").value(0).contains(R"(BestBid="45.0000" Comparator1="1" ActPx1="41.0500")"));

    clickButton("Modify");
    EXPECT_TRUE(isTold(Text::AlgoRunningNoModify));
    clickButton("Cancel");
    EXPECT_TRUE(isTold(Text::AlgoExistsNoCancel));
    clickButton("Algo Modify");
    ASSERT_TRUE(dialog = program->await<COrderAlgoDlg>());
    program->press(*dialog, u"Terminate"_s);
    EXPECT_TRUE(Script::waits([&] { return !hasCondition(); }));
  });
}

TEST_F(OrderBookJourney, AnOrderIsCopiedIntoThePad) {
  run([&] {
    clickCell(place('B', "00941", 1500, 71), OrderColumn::Copy);
    const auto holds = [&](double value) {
      return std::ranges::any_of(program->app().mainFrame().findChildren<CFloatEdit*>(),
                                 [=](const CFloatEdit* edit) { return edit->value() == value; });
    };
    EXPECT_TRUE(Script::waits([&] { return holds(1500) && holds(71); }));
    EXPECT_EQ(received("ORDERS_CREATE"), QStringList());
  });
}

TEST_F(OrderBookJourney, ColumnsComeBackAtTheNextLogon) {
  const auto place = [&](int column) { return book->FindColumn(column) - 1; };
  int left = 0;
  run([&] {
    grid->setColumnWidth(place(OrderColumn::SymbolName), 222);
    grid->setColumnShown(OrderColumn::Currency, false);
    grid->horizontalHeader()->moveSection(place(OrderColumn::OrderNo), 2);
    left = grid->columnViewportPosition(place(OrderColumn::OrderNo));
    program->app().Close();
    if (auto* question = program->await<CLogout>()) program->press(*question, program->text(Text::SaveLayoutButton));
    program->awaitEnd();
  });
  run([&] {
    EXPECT_EQ(grid->columnWidth(place(OrderColumn::SymbolName)), 222);
    EXPECT_TRUE(grid->isColumnHidden(place(OrderColumn::Currency)));
    EXPECT_EQ(grid->columnViewportPosition(place(OrderColumn::OrderNo)), left);
  });
}

TEST_F(OrderBookJourney, OnABusyDayTheBookSaysWhatTheMarketKnows) {
  run([&] {
    const auto line = [](const QString& number, double quantity, double price, double filled, int status) {
      return u"%1: %2 at %3, %4 filled, %5"_s.arg(number).arg(quantity).arg(price, 0, 'f', 3).arg(filled).arg(status);
    };
    const auto agree = [&] {
      QStringList here, there;
      for (int row = 0; row < grid->model()->rowCount(); ++row)
        if (const COrders* o = grid->record(row)) here << line(o->OrderNo, o->OrderQty, o->Price, o->CumQty, o->Status);
      market.run([&](PracticeMarket& m) {
        for (const Order& o : m.orders.all())
          if (o.account->id == kDemoAccount && !o.account->isGlobal)
            there << line(o.number, o.quantity, toDouble(o.price), o.filled, int(o.status));
      });
      return std::ranges::is_permutation(here, there);
    };
    const auto isSorted = [&] {
      for (int row = 1; row < grid->model()->rowCount(); ++row)
        if (grid->record(row - 1)->LeaveQty > grid->record(row)->LeaveQty) return false;
      return true;
    };
    grid->sortBy(OrderColumn::LeaveQuantity, Qt::AscendingOrder);  // so that rows move all the time
    market.run([](PracticeMarket& m) { m.busyClient.start(*m.accounts.find(kDemoAccount, u"M"_s), 300, 300); });
    ASSERT_TRUE(Script::waits([&] { return !market.run([](PracticeMarket& m) { return m.busyClient.isRunning(); }); }));
    EXPECT_TRUE(Script::waits(agree));
    EXPECT_TRUE(Script::waits(isSorted));
    EXPECT_GT(grid->model()->rowCount(), 100);
  });
}

}  // namespace
