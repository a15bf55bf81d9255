#include <QLabel>

#include "controls/grid/orders/CGridAIOrdersController.h"
#include "controls/tab/CEnTabCtrl.h"
#include "orders/AIOrderFixture.h"
#include "orders/ai/AIOrderColumns.h"
#include "orders/ai/CAIOrderProcessor.h"

namespace {

class AIOrderBook : public AIOrderFixture {
 protected:
  void click(int row, int column) {
    const QModelIndex cell = list.model()->index(row, column);
    QTest::mouseClick(list.viewport(), Qt::LeftButton, {}, list.visualRect(cell).center());
  }
  void pressButton(const char* caption) { QTest::mouseClick(&controlNamed(book, caption), Qt::LeftButton); }
  void chooseTab(int tab) { QTest::mouseClick(&tabs, Qt::LeftButton, {}, tabs.tabRect(tab).center()); }
  void setStatus(int number, const char* status) {
    push("PUSH_AIORDERS_UPDATESTATUS", QString("<ANSWER AIRefNo='%1' Status='%2'/>").arg(number).arg(status).toUtf8());
  }
  void placed(const char* orderNo, const char* side, int aiRefNo) {
    const QString row =
        QString("<ROW OrderNo='%1' Exchange='HKG' Side='%2' AIRefNo='%3'/>").arg(orderNo, side).arg(aiRefNo);
    file("ORDERS_LISTBYACCOUNTID", "<ANSWERS>" + row.toUtf8() + "</ANSWERS>");
    push("PUSH_ORD_QUE", QByteArray("<ANSWER OrderNo='") + orderNo + "'/>");
  }
  void filled(const char* orderNo, int number, int quantity) {
    push("PUSH_ORD_FIL_DET",
         QString("<ANSWER OrderNo='%1' SeqNo='%2' FillQty='%3'/>").arg(orderNo).arg(number).arg(quantity).toUtf8());
  }
  std::string numbers() const { return rowsOfList(list, {AIOrderColumn::RefNo}); }
  void waitOutTheLock() { clock.advance(std::chrono::milliseconds(200)); }

  CChildFrame& book = *app.m_windows.openOrRaise(WindowKind::AIOrdersController);
  CGridAIOrdersController& list = static_cast<CGridAIOrdersController&>(*book.findChild<GridView*>());
  CEnTabCtrl& tabs = *book.findChild<CEnTabCtrl*>();
};

TEST_F(AIOrderBook, TabsCountTheirOrdersAndRememberWhichWasSelected) {
  EXPECT_EQ(tabs.tabText(1), "Waiting/Stopped");
  EXPECT_FALSE(controlNamed(book, "Run").isEnabled());
  int number = 7;
  for (const char* status : {"0", "0", "2", "1", "3"}) insert(++number, status);
  insert(20, "4", {{"AccountID", "another"}});
  EXPECT_EQ(numbers(), "12; 11; 10; 9; 8");
  EXPECT_EQ(tabs.tabText(1), "Waiting/Stopped (3)");
  EXPECT_EQ(tabs.tabText(2), "Running (1)");

  chooseTab(1);
  click(1, AIOrderColumn::Symbol);
  chooseTab(3);
  EXPECT_EQ(numbers(), "12");
  EXPECT_EQ(list.selectedRecord(), nullptr) << "no other takes the place of the selected one";
  for (const int tab : {1, 0}) {
    chooseTab(tab);
    EXPECT_EQ(list.selectedRecord()->AIRefNo, "9");
  }
  chooseTab(1);
  setStatus(9, "1");
  EXPECT_EQ(list.selectedRecord()->AIRefNo, "9") << "as long as the user is here";
  platform::Application::hand().forget();
  settle();
  EXPECT_EQ(numbers(), "10; 8");
  EXPECT_EQ(list.selectedRecord(), nullptr) << "the user has chosen none of these";
}

TEST_F(AIOrderBook, AfterAReloadTheListStaysUnderTheHandAndATabShowsWhatIsSelected) {
  const auto load = [this] {
    QByteArray rows;
    for (int number = 1; number <= 60; ++number)
      rows += "<ROW AIRefNo='" + QByteArray::number(number) + "' Status='0' AccountID='U1' AccountType='M'/>";
    const platform::Turn byItself(platform::Turn::Others);
    app.m_mainStorage.orders.Clear();
    list.dropUnlinked();
    file("AIORDERS_LISTBYACCOUNTID", "<ANSWERS>" + rows + "</ANSWERS>");
    settleAll();
  };
  load();
  click(0, AIOrderColumn::Symbol);
  list.scrollToBottom();
  const auto top = [this] { return list.rowAt(0); };
  const int before = top();
  load();
  EXPECT_EQ(list.selectedRecord()->AIRefNo, "60");
  EXPECT_EQ(top(), before);
  chooseTab(1);
  chooseTab(0);
  EXPECT_EQ(list.selectedRecord()->AIRefNo, "60");
  EXPECT_EQ(top(), 0);
}

TEST_F(AIOrderBook, AnInstrumentThatIsNotKnownYetGetsItsNameEverywhere) {
  app.OpenAIOrderDetail(insert(1, "0", {{"ActionSymbol", "00914"}}), 0);
  const QWidget& detail = *app.m_windows.find(WindowKind::AIOrdersDetailView);
  EXPECT_EQ(rowsOfList(list, {AIOrderColumn::ActionSymbolName}), "00914");
  EXPECT_EQ(sent(), QStringList{"SYMBOL_LISTSINGLE"});
  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='00914' Exchange='HKG' SymbolShortName='CEMENT'/>";
  settleAll();
  EXPECT_EQ(rowsOfList(list, {AIOrderColumn::ActionSymbolName}), "CEMENT");
  EXPECT_EQ(valueBeside(detail, "Action Symbol"), "00914 CEMENT");
}

TEST_F(AIOrderBook, WithoutAutomaticSortingRowsStayAndNewOnesComeFirst) {
  setOption("HV_OPT_NO_AUTO_SORT_ORDERBOOK", "Y");
  for (const int number : {5, 9, 7}) insert(number, "0");
  setStatus(5, "1");
  EXPECT_EQ(numbers(), "7; 9; 5");
  chooseTab(2);
  chooseTab(0);
  EXPECT_EQ(numbers(), "9; 7; 5") << "from whichever tab";
}

TEST_F(AIOrderBook, EachButtonSendsItsRequestOnceAndOnlyWhereTheStatusAllows) {
  const auto status = [](const char* code) {
    return std::string(R"(<AIORDERS_UPDATESTATUS AIRefNo="1" Type="0" Status=")") + code + R"(" ActionedBy="" />)";
  };
  const struct {
    const char *button, *allowedIn;
    std::string request;
  } cases[] = {
      {"Run", "02", status("1")},
      {"Stop", "1", status("2")},
      {"Cancel", "02", status("4")},
      {"Price Up", "012",
       R"(<AIORDERS_UPDATE AIRefNo="1" Type="0" BidPx="10.0200" AskPx="10.0400" ActionPx="41.2000" />)"},
      {"Price Down", "012",
       R"(<AIORDERS_UPDATE AIRefNo="1" Type="0" BidPx="9.9900" AskPx="10.0000" ActionPx="41.2000" />)"},
      {"Act Px Up", "012",
       R"(<AIORDERS_UPDATE AIRefNo="1" Type="1" BidPx="10.0000" AskPx="10.0200" ActionPx="41.2500" />)"},
      {"Act Px Down", "012",
       R"(<AIORDERS_UPDATE AIRefNo="1" Type="1" BidPx="10.0000" AskPx="10.0200" ActionPx="41.1500" />)"},
  };
  insert(1, "0");
  for (const auto& one : cases) {
    for (const char* code : {"0", "1", "2", "3", "4"}) {
      setStatus(1, code);
      sent();
      pressButton(one.button);
      pressButton(one.button);
      const bool isAllowed = QByteArray(one.allowedIn).contains(code);
      ASSERT_EQ(sent().size(), isAllowed ? 1 : 0) << one.button << code;
      if (isAllowed) {
        EXPECT_EQ(gate.requests.last().toStdString(), one.request);
      }
      answerAll();
      waitOutTheLock();
    }
  }
}

TEST_F(AIOrderBook, AChangeTakesBackNothingOfTheOneThatHasNoAnswerYet) {
  for (const int number : {1, 2}) insert(number, "0");
  clock.advance(platform::kTimeToReach);
  const auto changeTo = [&](int row, const char* button) {
    click(row, AIOrderColumn::Symbol);
    pressButton(button);
    waitOutTheLock();
    return lastSent("AIORDERS_UPDATE", {"AIRefNo", "BidPx", "AskPx", "ActionPx"});
  };
  EXPECT_EQ(changeTo(1, "Price Up"), "1 10.0200 10.0400 41.2000");
  EXPECT_EQ(changeTo(0, "Act Px Up"), "2 10.0000 10.0200 41.2500");
  EXPECT_EQ(changeTo(1, "Act Px Down"), "1 10.0200 10.0400 41.1500");
  EXPECT_EQ(changeTo(1, "Act Px Down"), "1 10.0200 10.0400 41.1000") << "each click is a step";
  EXPECT_EQ(changeTo(1, "Act Px Up"), "1 10.0200 10.0400 41.1500") << "back to what was asked for before";
  gate.answers["AIORDERS_UPDATE"] = "<ERRORS><ROW ErrNo='1' ErrDesc='no'/></ERRORS>";
  settleAll();
  EXPECT_EQ(changeTo(1, "Act Px Up"), "1 10.0000 10.0200 41.2500") << "the list says what holds";
}

TEST_F(AIOrderBook, AfterAClickOnAButtonTheArrowsGoOnAmongTheOrders) {
  for (const int number : {1, 2, 3}) insert(number, "0");
  click(0, AIOrderColumn::Symbol);
  pressButton("Run");
  answerAll();
  press(Qt::Key_Down);
  EXPECT_EQ(list.selectedRecord()->AIRefNoValue, 2);
}

TEST_F(AIOrderBook, AButtonAsksBeforeItReachesAnOrderThatHasJustComeUnderTheHand) {
  for (const int number : {1, 2}) insert(number, "0");
  clock.advance(platform::kTimeToReach);
  insert(3, "0");
  sent();
  click(0, AIOrderColumn::Symbol);
  for (const bool isMeant : {false, true}) {
    alerts.confirms = isMeant;
    pressButton("Run");
    EXPECT_TRUE(alerts.take().join(u' ').contains(textOf(Text::IsThisMeant))) << "2 was there";
    EXPECT_EQ(sent().size(), isMeant);
    waitOutTheLock();
  }
}

// Who has entered an order presses "Run" next.
TEST_F(AIOrderBook, AButtonAsksBeforeItReachesAnOlderOrderThatTheUserHasNotSelected) {
  insert(1, "0");
  insert(2, "0");
  sent();
  for (const bool isMeant : {false, true}) {
    alerts.confirms = isMeant;
    pressButton("Run");
    EXPECT_TRUE(alerts.take().join(u' ').contains(textOf(Text::IsThisMeant)));
    waitOutTheLock();
  }
  EXPECT_EQ(lastSent("AIORDERS_UPDATESTATUS", {"AIRefNo"}), "1");
  pressButton("Act Px Up");
  EXPECT_TRUE(alerts.take().isEmpty()) << "they have said so";
}

TEST_F(AIOrderBook, AClickOnACommandForACoveredOrderSaysThatNothingWasSent) {
  insert(1, "0");
  CChildFrame& above = *app.m_windows.open(WindowKind::OrderBookHKG);
  above.setPlace(book.place());
  above.activate();
  sent();
  for (const bool isCovered : {true, false}) {
    pressButton("Run");
    EXPECT_EQ(alerts.take(), isCovered ? QStringList(textOf(Text::PadWasCovered)) : QStringList());
    EXPECT_EQ(sent().size(), !isCovered);
  }
}

TEST_F(AIOrderBook, RedoStartsACopyWithAllItsTerms) {
  insert(1, "4",
         {{"StatusFlag", "NYY"}, {"ActionGainPx", "42"}, {"StopBidQueueRatio", "1.5"}, {"StopControl", "YYYYY"}});
  pressButton("Re-do");
  EXPECT_EQ(lastSent("AIORDERS_INSERT", {"AccountID", "Status", "BidFilledQty", "ActionGainPx", "StopBidQueueRatio",
                                         "StopControl", "RunNow", "GainProfit", "StopLoss"}),
            "U1 1 3000 42.0000 1.50 NNNNN N Y Y");
  EXPECT_EQ(lastRequest("AIORDERS_INSERT").count(u'='), 43);
}

TEST_F(AIOrderBook, AnImpatientHandStartsNothingMore) {
  insert(1, "4");
  for (int i = 0; i < 3; ++i) {
    pressButton("Re-do");
    waitOutTheLock();
  }
  EXPECT_EQ(sent(), QStringList{"AIORDERS_INSERT"}) << "the server has yet to answer";
  answerAll();
  clock.advance(std::chrono::milliseconds(500));
  pressButton("Re-do");
  EXPECT_EQ(sent(), QStringList()) << "nobody has seen the first one yet";
  clock.advance(std::chrono::milliseconds(200));
  pressButton("Re-do");
  EXPECT_EQ(sent(), QStringList{"AIORDERS_INSERT"});

  for (const int number : {5, 6, 7}) insert(number, "0");
  chooseTab(1);
  waitOutTheLock();
  sent();
  pressButton("Run");
  QCoreApplication::processEvents();  // the server's answer is an event of its own
  setStatus(7, "1");
  for (int i = 0; i < 3; ++i) {
    waitOutTheLock();
    pressButton("Run");
  }
  EXPECT_EQ(sent(), QStringList{"AIORDERS_UPDATESTATUS"}) << "the next one was not meant";
}

TEST_F(AIOrderBook, TheDetailTellsWhenAndWhyItWasTriggered) {
  app.OpenAIOrderDetail(insert(1, "1"), 0);
  const QWidget& detail = *app.m_windows.find(WindowKind::AIOrdersDetailView);
  push("PUSH_AIORDERS_UPDATESTATUS", "<ANSWER AIRefNo='1' Status='3' ActionedBy='1' CompleteTime='20260504102030'/>");
  EXPECT_EQ(valueBeside(detail, "Trigger Action By"), "Filled");
  EXPECT_EQ(valueBeside(detail, "Complete Date Time"), "2026/05/04 10:20:30");
}

TEST_F(AIOrderBook, WhatTheFormWouldRefuseIsNotSetToWorkEither) {
  const struct {
    const char *term, *value, *status, *said;
    QStringList refused;  // buttons; the others only end an order
  } cases[] = {
      {"BidPx", "0", "2", "Trigger Price", {"Run", "Price Up", "Price Down", "Act Px Up", "Act Px Down"}},
      {"BidPx", "10.007", "4", "Trigger Price", {"Re-do"}},
      {"ActionPx", "0", "4", "Price", {"Re-do"}},
      {"ActionPx", "0", "2", "Price", {"Run", "Price Up"}},
      {"ActionSymbol", "00914", "4", "looked up", {"Re-do"}},
  };
  const auto saysWhy = [&](const char* said) {
    return std::ranges::any_of(book.findChildren<QLabel*>(), [&](const QLabel* label) {
      return label->isVisible() && label->text().contains(QLatin1String(said));
    });
  };
  int number = 0;
  for (const auto& c : cases) {
    insert(++number, c.status, {{c.term, c.value}});
    click(0, AIOrderColumn::Symbol);
    clock.advance(2 * platform::kTimeToReach);
    sent();
    for (const QString& button : c.refused) {
      pressButton(button.toLatin1());
      EXPECT_EQ(sent(), QStringList()) << c.term << c.value << button.toStdString();
      EXPECT_TRUE(saysWhy(c.said)) << c.term << c.value << button.toStdString();
      waitOutTheLock();
    }
  }
  insert(++number, "2", {{"ActionPx", "0"}});
  clock.advance(platform::kTimeToReach);
  click(0, AIOrderColumn::Release);
  EXPECT_EQ(sent(), QStringList());
  EXPECT_TRUE(saysWhy("Price"));
  const auto topOfRows = [&] {
    settle();
    return list.viewport()->mapTo(&book, QPoint()).y();
  };
  const int top = topOfRows();
  pressButton("Cancel");
  EXPECT_EQ(sent(), QStringList{"AIORDERS_UPDATESTATUS"});
  EXPECT_EQ(topOfRows(), top) << "a second click must not meet another order";
}

TEST_F(AIOrderBook, APriceThatIsNotWatchedStaysEmpty) {
  insert(1, "1", {{"AskPx", "0"}});
  pressButton("Price Up");
  EXPECT_EQ(lastSent("AIORDERS_UPDATE", {"BidPx", "AskPx"}), "10.0200 0.0000");
}

TEST_F(AIOrderBook, ARefusedCommandIsTold) {
  gate.answers["AIORDERS_UPDATESTATUS"] = "<ERRORS><ROW ErrNo='1' ErrDesc='Too late'/></ERRORS>";
  insert(1, "1");
  pressButton("Stop");
  settleAll();
  EXPECT_EQ(alerts.take(), QStringList("Buy 00728 2,000\nToo late"));
}

TEST_F(AIOrderBook, ReleasePlacesOneOrderHoweverOftenItIsClicked) {
  const AIOrderRecord& order = insert(1, "1", {{"ActionSide", "S"}});
  click(0, AIOrderColumn::Release);
  click(0, AIOrderColumn::Release);
  EXPECT_EQ(sent(), (QStringList{"ORDERS_CREATE", "AIORDERS_UPDATESTATUS"}));
  EXPECT_EQ(lastSent("ORDERS_CREATE",
                     {"Symbol", "BuySell", "Qty", "Price", "OrderType", "ConfirmBox", "AIRefNo", "AIOrderType"}),
            "00728 S 2000 41.2000 EL N 1 N");
  EXPECT_EQ(lastSent("AIORDERS_UPDATESTATUS", {"Type", "Status", "ActionedBy"}), "1 3 999");

  pressButton("Detail");
  const QWidget& detail = *app.m_windows.find(WindowKind::AIOrdersDetailView);
  EXPECT_EQ(valueBeside(detail, "Status"), "Completed");
  EXPECT_EQ(valueBeside(detail, "Trigger Action By"), "Force Trigger");
  app.OpenAIOrderDetail(insert(2, "4", {{"ActionSymbol", "09999"}}), 0);
  EXPECT_EQ(valueBeside(detail, "Status"), "Cancelled");
  EXPECT_EQ(valueBeside(detail, "Action Symbol"), "09999");
  EXPECT_FALSE(order.IsWorking);
}

TEST_F(AIOrderBook, AReleaseThatFailsIsNeverTakenForDone) {
  const AIOrderRecord& order = insert(1, "1");
  gate.connected = false;
  click(0, AIOrderColumn::Release);
  EXPECT_EQ(order.Status, "1");
  EXPECT_TRUE(alerts.take().value(0).contains("sent"));

  gate.connected = true;
  gate.answers["ORDERS_CREATE"] = "<ERRORS><ROW ErrNo='1' ErrDesc='Not enough'/></ERRORS>";
  click(0, AIOrderColumn::Release);
  settleAll();
  EXPECT_TRUE(alerts.take().value(0).contains("Not enough"));
}

TEST_F(AIOrderBook, EachFillOfAnOrderThatTakesItsGainIsSoldOnce) {
  const QMap<QString, QString> gain = {{"StatusFlag", "NYN"}, {"ActionGainPx", "42"}};
  insert(1, "5", gain);
  filled("11", 1, 1500);  // before its order
  placed("11", "B", 1);
  EXPECT_EQ(sent(), QStringList{"ORDERS_CREATE"});
  EXPECT_EQ(lastSent("ORDERS_CREATE", {"Symbol", "BuySell", "Qty", "Price", "OrderType", "AIRefNo", "AIOrderType"}),
            "00728 S 1500 42.0000 EL 1 P");
  filled("11", 2, 500);
  EXPECT_EQ(sent(), QStringList{"ORDERS_CREATE"});

  filled("11", 2, 500);  // told again
  placed("12", "S", 1);  // the sale itself
  filled("12", 1, 1500);
  insert(2, "3", gain);
  insert(3, "5");
  insert(4, "5", {{"StatusFlag", "NYN"}, {"ActionSide", "S"}});
  for (const int number : {2, 3, 4}) {
    const QByteArray orderNo = QByteArray::number(20 + number);
    placed(orderNo, "B", number);
    filled(orderNo, 1, 500);
  }
  EXPECT_EQ(sent(), QStringList());
}

TEST(AIOrderProcessor, ASymbolIsSubscribedAsLongAsAnOrderWatchesIt) {
  QStringList told;
  CAIOrderProcessor engine([&](const QString& symbol, bool isWanted) { told << (isWanted ? "+" : "-") + symbol; });
  engine.AddOrder("5", 1, true);
  engine.AddOrder("5", 1, true);
  engine.AddOrder("7", 2, false);
  engine.RemoveOrder("5", 9);
  engine.SubscribeAllSymbols();
  engine.RemoveOrder("5", 1);
  EXPECT_EQ(told, (QStringList{"+5", "+5", "+7", "-5"}));
  engine.OnQuoteRecord("000002101");
  engine.OnQuoteRecord("000002112");
  EXPECT_EQ(engine.takeQuotes().size(), 1u);
}

}  // namespace
