#include <QLabel>

#include "controls/tab/CTabWnd.h"
#include "core/AppMessages.h"
#include "orders/OrdersFixture.h"
#include "orders/detail/COrderDetailFrm.h"
#include "orders/detail/OrderConditions.h"
#include "support/ListReading.h"

namespace {

QString flagsWith(std::initializer_list<std::pair<int, char>> codes) {
  QString flags(60, u'N');
  for (const auto& [position, code] : codes) flags[position] = QLatin1Char(code);
  return flags;
}

class OrderDetail : public OrdersFixture {
 protected:
  enum Tab { General, Movement, Movement2, GoodTill };

  OrderDetail() {
    gate.answers["ORDERS_FEES_LISTSINGLE"] =
        "<ANSWER FeeID1='COM' Fee1='100' FeeID2='' Fee2='7' FeeID3='STA' Fee3='1032' TotalFees='1132'/>";
  }

  const COrders& store(const char* number, const char* attributes = "Exchange='HKG'") {
    file("ORDERS_LISTBYACCOUNTID",
         QByteArray("<ANSWERS><ROW OrderNo='") + number +
             "' Symbol='00728' Side='B' Price='10.6' OrderQty='9000' Status='601' VersionNo='1' " + attributes +
             "/></ANSWERS>");
    return *app.m_mainStorage.orders.GetOrder(number);
  }
  void fill(const char* order, int number, int quantity, const char* price) {
    push("PUSH_ORD_FIL_DET", QString("<ANSWER OrderNo='%1' SeqNo='%2' FillQty='%3' Price='%4'/>")
                                 .arg(order)
                                 .arg(number)
                                 .arg(quantity)
                                 .arg(price)
                                 .toUtf8());
  }
  COrderDetailFrm& frame(WindowKind kind = WindowKind::OrderDetailView) {
    return dynamic_cast<COrderDetailFrm&>(*app.m_windows.find(kind));
  }
  void openDetail(const COrders& order) {
    app.OpenOrderDetail(0, order);
    clock.advance(std::chrono::seconds(1));
  }
  QWidget& page(Tab tab) {
    frame().tabs().SetActiveTab(tab);
    settleAll();
    return *frame().GetActiveView();
  }

  platform::TestClock clock;
};

TEST_F(OrderDetail, FillsAreSummedByPriceAndFeesListedByName) {
  const COrders& order = store("1");
  openDetail(order);
  EXPECT_EQ(rowsOfList(listNamed(frame(), "Execution", 1), {0, 1, 2}), "0.00000|0|0.00");
  EXPECT_EQ(valueBeside(frame(), "Total Fees"), "N/A") << "the server has not told them yet";
  EXPECT_EQ(valueBeside(page(General), "Total Fees"), "1,132.00");
  EXPECT_EQ(rowsOfList(listNamed(frame(), "Fee"), {1}), "100.00; 1,032.00; 1,132.00");
  EXPECT_EQ(valueBeside(frame(), "Consideration"), "95,400.00");

  fill("1", 1, 1000, "10.5");
  fill("1", 2, 2000, "10.6");
  fill("1", 3, 500, "10.5");
  clock.advance(std::chrono::seconds(1));
  EXPECT_EQ(rowsOfList(listNamed(frame(), "Execution"), {0, 1, 2}), "10.500|1,500|15,750.00; 10.600|2,000|21,200.00");
  EXPECT_EQ(rowsOfList(listNamed(frame(), "Execution", 1), {0, 1, 2}), "10.55714|3,500|36,950.00");
}

TEST_F(OrderDetail, TheFeesOfBeforeAFillAreNotThoseOfNow) {
  openDetail(store("1"));
  page(General);
  const auto fees = [this] { return valueBeside(frame(), "Total Fees") + rowsOfList(listNamed(frame(), "Fee"), {1}); };
  const std::string before = fees();
  fill("1", 1, 1000, "10.5");
  clock.advance(std::chrono::milliseconds(100));
  EXPECT_EQ(fees(), before) << "an answer that comes at once needs no flicker";
  const CApiReplyData late = gate.takeAnswer();
  clock.advance(std::chrono::milliseconds(300));
  EXPECT_EQ(fees(), "N/A");
  fill("1", 2, 1000, "10.5");
  clock.advance(std::chrono::milliseconds(300));
  app.m_router.OnApiReplyMessage(late);
  EXPECT_EQ(fees(), "N/A") << "that is without the second fill";
  settleAll();
  EXPECT_EQ(fees(), before);
}

TEST_F(OrderDetail, AListThatComesLateIsShown) {
  openDetail(store("1"));
  file("ORDERS_FILL_LISTBYACCOUNTID", "<ANSWERS><ROW OrderNo='1' SeqNo='1' FillQty='1000' Price='10.5'/></ANSWERS>");
  clock.advance(std::chrono::milliseconds(5));
  EXPECT_EQ(rowsOfList(listNamed(frame(), "Execution"), {0, 1}), "10.500|1,000");
}

TEST_F(OrderDetail, AListThatTheServerRefusesIsNotJustEmpty) {
  gate.answers["ORDERS_MODIFY_LISTBYORDERS"] = "<ERROR ErrDesc='Out of order'/>";
  openDetail(store("1"));
  const auto labels = page(Movement).findChildren<QLabel*>();
  EXPECT_TRUE(std::ranges::any_of(labels, [](const QLabel* label) { return label->text() == u"Out of order"; }));
}

TEST_F(OrderDetail, AListThatNeverComesIsNotJustEmpty) {
  openDetail(store("1"));
  const auto saysSo = [&] {
    return std::ranges::any_of(page(Movement).findChildren<QLabel*>(),
                               [](const QLabel* label) { return label->text() == u"The server doesn't answer."; });
  };
  EXPECT_FALSE(saysSo());
  push("PUSH_ORD_MOD_APP", "<ANSWER OrderNo='1'/>");
  clock.advance(std::chrono::seconds(1));
  while (gate.hasAnswer()) gate.takeAnswer();
  clock.advance(std::chrono::seconds(30));
  EXPECT_TRUE(saysSo());
}

TEST_F(OrderDetail, ItAsksOnceForAnOrderAndSeldomWhileItFills) {
  openDetail(store("1"));
  const QStringList all = {"ORDERS_FEES_LISTSINGLE",
                           "ORDERS_MODIFY_LISTBYORDERS",
                           "ORDERS_MODIFY_LISTBYORDERS",
                           "ORDERS_HITPRICE_LISTBYORDERS",
                           "ORDERS_AUTO_ALGO_MODIFY_HIST_LISTBY_ORDERNO",
                           "ORDERSGT_FILL_LISTBYORDERS",
                           "ORDERSGT_MODIFY_LISTBYORDERS"};
  EXPECT_EQ(sent(), all);
  for (const Tab tab : {Movement, GoodTill, Movement2, General}) page(tab);
  openDetail(*app.m_mainStorage.orders.GetOrder("1"));
  fill("2", 1, 100, "10.5");
  EXPECT_EQ(sent(), QStringList());

  for (int i = 1; i <= 50; ++i) {
    fill("1", i, 100, "10.5");
    clock.advance(std::chrono::milliseconds(5));
  }
  clock.advance(std::chrono::seconds(5));
  EXPECT_EQ(sent(), QStringList(2, "ORDERS_FEES_LISTSINGLE"));
}

TEST_F(OrderDetail, AnotherOrderKeepsTheTabAndNothingOfTheFirst) {
  gate.answers["ORDERS_MODIFY_LISTBYORDERS"] =
      "<ANSWERS><ROW SeqNo='1' OrderQty='500' NewOCOPx='' NewTriggerPx='1234.5'/></ANSWERS>";
  openDetail(store("1"));
  const GridView& changes = listNamed(page(Movement), "Modify Detail");
  EXPECT_EQ(rowsOfList(changes, {2, 9, 11}), "500|1,234.500|");

  push("PUSH_ORD_MOD_REQ", "<ANSWER OrderNo='1' VersionNo='2'/>");
  clock.advance(std::chrono::milliseconds(5));  // its answer is late
  gate.connected = false;
  frame().setState(platform::MdiFrame::State::Minimised);
  app.OpenOrderDetail(2, store("2"));
  settleAll();
  EXPECT_EQ(frame().state(), platform::MdiFrame::State::Normal);
  EXPECT_TRUE(changes.isVisible());
  EXPECT_TRUE(changes.isEmpty());
  EXPECT_EQ(changes.zoom(), 0);

  gate.connected = true;
  app.mainFrame().RefreshLanguage();  // as after a reconnection
  settleAll();
  EXPECT_FALSE(changes.isEmpty());
}

TEST_F(OrderDetail, AConditionShowsOnlyTheValuesOfItsChosenParts) {
  openDetail(store("1"));
  const GridView& conditions = listNamed(page(Movement), "Algo Detail");
  push("PUSH_ORD_ALG_NEW",
       "<ANSWER OrderNo='1' SeqNo='1' StatusFlag='YNNNNNN' BestBid='10.4' Comparator1='1' ActPx1='10.5' BestAsk='9' "
       "ActPx2='9'/>");
  clock.advance(std::chrono::milliseconds(5));
  EXPECT_EQ(conditions.model()->columnCount(), 34);
  EXPECT_EQ(rowsOfList(conditions, {1, 2, 3, 4, 5, 6, 8}), "Yes|10.400|>=|10.500|No||");
}

TEST_F(OrderDetail, PricesOfAutomatedOrdersAreListedOnlyWithTheirSwitch) {
  for (const auto& [isOn, columns] : {std::pair(false, 11), std::pair(true, 15)}) {
    app.m_bAllowAlgoModify = isOn;
    openDetail(store("1"));
    const QAbstractItemModel& list = *listNamed(page(Movement2), "Modify Parm").model();
    EXPECT_EQ(list.columnCount(), columns);
    EXPECT_EQ(list.headerData(columns - 1, Qt::Horizontal), "Modify Date Time");
    frame().closeFrame();
  }
}

TEST_F(OrderDetail, WhatAnOrderWithoutAPriceIsWorthIsNotKnown) {
  openDetail(store("7", "Exchange='HKG' OrdType='MO' Price='0'"));
  EXPECT_EQ(valueBeside(frame(), "Consideration"), "N/A");
}

TEST_F(OrderDetail, AGlobalOrderHasItsOwnFieldsAndTheDecimalsOfItsExchange) {
  file("EXCHANGE_LISTALL", "<ANSWERS><ROW Exchange='USEX' Zone='ZoneB' PrxPrecision='2'/></ANSWERS>");
  const QByteArray terms = "Exchange='USEX' OrdType='SLO' TriggerPx='11' CashOrderQty='250' StatusFlag='" +
                           flagsWith({{46, 'Y'}}).toLatin1() + "'";
  app.OpenOrderDetailGlobal(0, store("7", terms.constData()));
  clock.advance(std::chrono::seconds(1));
  const COrderDetailFrm& global = frame(WindowKind::OrderDetailGlobalView);
  EXPECT_EQ(global.GetPages().size(), 3u);
  EXPECT_EQ(sent().mid(0, 3),
            (QStringList{"ORDERS_FEES_LISTSINGLE", "ORDERS_FILL_LISTBYORDERS", "ORDERS_MODIFY_LISTBYORDERS"}));
  const std::pair<const char*, const char*> fields[] = {{"Price", "10.60"},    {"Stop Price", "11.00"},
                                                        {"Amount", "250.00"},  {"Order Type", "SLO"},
                                                        {"Consideration", ""}, {"Trigger Condition", ""}};
  for (const auto& [label, value] : fields) EXPECT_EQ(valueBeside(global, label), value) << label;
}

TEST_F(OrderDetail, AnOrderThatHasLeftTheStorageIsStillShownAndSaysSo) {
  app.m_mainStorage.AllLoaded = true;
  openDetail(store("1"));
  fill("1", 1, 1000, "10.5");
  const auto says = [&](const char* words) {
    return std::ranges::any_of(frame().findChildren<QLabel*>(), [=](const QLabel* label) {
      return label->isVisible() && label->text().contains(QLatin1String(words));
    });
  };
  page(Movement);
  page(General);
  EXPECT_FALSE(says("no longer"));
  sent();
  app.m_mainStorage.orders.ClearZone("ZoneA");
  platform::send(frame().targetId(), WM_APP_API_DISCONNECTED);
  for (const Tab tab : {Movement, GoodTill, Movement2, General}) page(tab);
  EXPECT_EQ(valueBeside(frame(), "Order Qty"), "9,000");
  EXPECT_EQ(rowsOfList(listNamed(frame(), "Execution"), {0, 1}), "10.500|1,000");
  EXPECT_EQ(listNamed(page(Movement), "Execution Detail").model()->rowCount(), 1);
  page(General);
  EXPECT_TRUE(says("no longer"));
  EXPECT_EQ(sent(), QStringList());

  app.m_mainStorage.AllLoaded = false;  // the order may be in the list that is still to come
  for (const Tab tab : {Movement, General}) page(tab);
  EXPECT_FALSE(says("no longer"));
  EXPECT_TRUE(says("has not been loaded"));
  app.m_mainStorage.AllLoaded = true;
  clock.advance(std::chrono::seconds(1));
  EXPECT_TRUE(says("no longer")) << "it was empty";
}

TEST_F(OrderDetail, APageThatIsFirstSeenAfterTheDaysEndHasTheExecutions) {
  openDetail(store("1"));
  fill("1", 1, 1000, "10.5");
  push("PUSH_ORD_MOD_APP", "<ANSWER OrderNo='1' VersionNo='99' Price='10.4'/>");
  app.m_mainStorage.orders.ClearZone("ZoneA");
  EXPECT_EQ(listNamed(page(Movement), "Execution Detail").model()->rowCount(), 1);
  EXPECT_EQ(static_cast<GridView&>(listNamed(page(Movement), "Modify Detail")).whyEmpty(),
            app.GetText(Text::ListNotLoaded));
}

TEST_F(OrderDetail, WhatAnOrderWaitsForIsToldAsFarAsItMakesSense) {
  const QString none = flagsWith({});
  const struct {
    QString instruction, flags;
    const char* sentence;
  } cases[] = {
      {"", "", "Send Now"},
      {R"({"name":"timeorder","time":"093005"})", none, "Time To Send 09:30:05"},
      {R"({"name":"timeorder","time":"9"})", none, "Time To Send 9"},
      {R"({"name":"timeorder","time":{"a":1}})", none, "Send Now"},
      {R"({"name":"iceberg","totalqty":10000,"eachqty":"1000"})", none,
       "Iceberg order 10,000 shares, 1,000 each, 0 filled before (First order)"},
      {R"({"name":"iceberg","totalqty":[],"totalfilledqty":500,"headorderno":"%s%1"})", none,
       "Iceberg order 0 shares, 0 each, 500 filled before (First order no %s%1)"},
      {R"({"name":"vwap"})", none, "Other trigger condition, please upgrade application"},
      {R"({"name":null})", none, "Send Now"},
      {"[1,2]", none, "Send Now"},
      {"{\"name\":", none, "Send Now"},
      {QString(5000, u'['), none, "Send Now"},
      {"", flagsWith({{3, '1'}, {15, '1'}, {6, 'Y'}}),
       "if %s price >= 1,234.500 [include auction session, update balances on triggered]"},
      {R"({"name":"timeorder","time":"150000"})", flagsWith({{3, '2'}}),
       "Time To Send 15:00:00, if %s price <= 1,234.500 [update balances immediate]"},
  };
  for (const auto& one : cases) {
    COrders order;
    order.InstructionPre = one.instruction;
    order.StatusFlag = one.flags;
    order.TriggerSymbol = "%s";
    order.TriggerPx = 1234.5;
    EXPECT_EQ(triggerConditionText(order).toStdString(), one.sentence);
  }
}

TEST_F(OrderDetail, TheSecondLegReadsRightInEachLanguage) {
  COrders order;
  EXPECT_EQ(ocoParametersText(order), "N/A");
  order.StatusFlag = flagsWith({{47, 'S'}, {33, '2'}});
  order.OCOPx = 9.5;
  order.OCOTrigPx = 9.6;
  EXPECT_EQ(ocoParametersText(order).toStdString(),
            "Modify order price to 9.5000 if price <= 9.6000  (Waiting Trigger)");
  order.Status = 801;
  EXPECT_TRUE(ocoParametersText(order).endsWith("(Cancelled)")) << "the first leg was filled";
  app.m_pLogonInfo->Language = 1;
  EXPECT_TRUE(ocoParametersText(order).contains("<= 9.6000 更改指示價格至 9.5000"));
}

TEST_F(OrderDetail, WhyAnOrderWasRejectedIsToldInTheUsersLanguage) {
  const struct {
    const char *reason, *code, *english, *chinese;
  } cases[] = {{"Symbol Suspended today", "50202", "Symbol Suspended today", "證券已停牌"},
               {"Only on Mondays", "no such code", "Only on Mondays", "Only on Mondays"},
               {"", "50202", "", ""}};
  for (const auto& one : cases) {
    COrders order;
    order.RejectReason = one.reason;
    order.RejectCode = one.code;
    for (const int language : {0, 1}) {
      app.m_pLogonInfo->Language = language;
      EXPECT_EQ(rejectReasonOf(order).toStdString(), language == 0 ? one.english : one.chinese);
    }
  }
}

}  // namespace
