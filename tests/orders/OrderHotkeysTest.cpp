// Hotkeys that act on orders without an order book, and what leaves for the server.
#include <QPushButton>

#include "orders/OrdersFixture.h"
#include "orders/change/OrderDialog.h"
#include "platform/windows/KeyboardPlace.h"
#include "resources/Text.h"
#include "shell/dialogs/MessageDialog.h"
#include "shell/requests/RequestWatch.h"
#include "support/AlertWatch.h"

using namespace std::chrono_literals;

namespace {

struct OrderHotkeyPresses : OrdersFixture {
  platform::TestClock clock;

  OrderHotkeyPresses() {
    app.mainFrame().SetZoneAccess(true, true, true);
    setOption("HV_KEYSTROKE_ORDERBOOK",
              "F8,CANCELLASTORDER;F9,CANCELFIRSTORDER;F10,CANCELALLBUYORDERS;F11,RELEASELASTORDER;");
    gate.requests.clear();
  }
  void press(Qt::Key key) {
    app.mainFrame().activateWindow();  // a question may have had the keyboard
    ASSERT_TRUE(QTest::qWaitForWindowActive(&app.mainFrame()));
    OrdersFixture::press(key);
    settle();
  }
  void loadOrders(const QStringList& rows) {
    file("ORDERS_LISTBYACCOUNTID", ("<ANSWERS>" + rows.join(QString()) + "</ANSWERS>").toUtf8());
  }
  // The number of the order that the key has cancelled. A confirmation gets the Enter that follows by habit.
  std::string cancelledBy(Qt::Key key) {
    QTimer habit;
    QObject::connect(&habit, &QTimer::timeout, [] {
      if (auto* question = dynamic_cast<OrderDialog*>(platform::frontDialog()))
        QTest::keyClick(question->focusWidget(), Qt::Key_Return);
    });
    habit.start(0);
    gate.requests.clear();
    press(key);
    const QString request = lastRequest("ORDERS_REQUEST_CANCEL");
    answerAll();
    return XmlNode::parse(request).attr("OrderNo").toStdString();
  }
  // The number of the order that a message has named, and that the key is for when it is pressed again.
  static std::string named(AlertWatch& alerts) {
    const QString told = alerts.take().join(u'|');
    if (!told.endsWith(textOf(Text::PressAgainForOrder))) return told.toStdString();
    return std::to_string(int(told.section(u'\n', 0, 0).section(u' ', -1).toDouble()));  // its price is its number
  }
  // From a pad. The server answers with its number when `answer` has one.
  void send(const char* answer = nullptr) {
    orders_.send(QStringLiteral("<ORDERS_CREATE />"));
    if (answer) gate.answers["ORDERS_CREATE"] = QByteArray("<ANSWER OrderNo='") + answer + "'/>";
    if (answer) answerAll();
  }
  // As it is now: newer than all before.
  QString order(int number, int status = 301, const char* side = "B") {
    const QString flags = QString(14, u'N') + u'H' + QString(45, u'N');
    return QStringLiteral(
               "<ROW OrderNo='%1' Price='%1' Exchange='HKG' Status='%2' Side='%3' StatusFlag='%4' VersionNo='%5'/>")
        .arg(number)
        .arg(status)
        .arg(side, flags)
        .arg(++version_);
  }

 private:
  struct : CApiProcessor {
  } pad_;
  WatchedRequests orders_{pad_, RequestSubject::NewOrder};
  int version_ = 0;
};

}  // namespace

TEST_F(OrderHotkeyPresses, AnImpatientSecondPressOfCancelAllSendsNothingMore) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  loadOrders({order(1), order(2)});
  gate.requests.clear();
  press(Qt::Key_F10);
  clock.advance(2s);
  press(Qt::Key_F10);
  EXPECT_EQ(gate.namesSent(), QStringList("ORDERS_REQUEST_BULKCANCEL"));
}

TEST_F(OrderHotkeyPresses, TheNewestAndTheOldestOrderThatCanBeCancelled) {
  loadOrders({order(1000), order(999), order(1001, 402)});
  press(Qt::Key_F8);
  press(Qt::Key_F9);
  ASSERT_EQ(gate.requests.size(), 2);
  EXPECT_EQ(gate.requests[0], R"(<ORDERS_REQUEST_CANCEL OrderNo="1000" Channel="1" Skill="N" Priority="5" />)");
  EXPECT_TRUE(gate.requests[1].contains("\"999\""));
}

// By number, the automatic sale is newer.
TEST_F(OrderHotkeyPresses, TheLastOrderIsTheLastThatTheUserHasSentFromThisProgram) {
  loadOrders({order(1000), order(1001), order(1002)});
  for (const char* number : {"1000", "1001"}) send(number);
  struct : CApiProcessor {
  } seller;
  WatchedRequests sales(seller, RequestSubject::AutomaticOrder);
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1002'/>";
  sales.send(QStringLiteral("<ORDERS_CREATE />"));
  answerAll();
  for (const char* number : {"1001", "1000", "1002"}) {
    EXPECT_EQ(cancelledBy(Qt::Key_F8), number);
    loadOrders({order(QByteArray(number).toInt(), 402)});
    clock.advance(1s);
  }
}

// The order before it would be cancelled in its place. What the user has pressed since is no sign that they know.
TEST_F(OrderHotkeyPresses, WhenTheLastOrderHasEndedByItselfTheKeyNamesTheOneBeforeItAndIsForThatWhenPressedAgain) {
  AlertWatch alerts;
  const std::pair<const char*, std::function<void(int)>> fates[] = {
      {"filled, and the user has gone on",
       [this](int number) {
         send(QByteArray::number(number));
         loadOrders({order(number)});
         for (int i = 0; i < 2; ++i) press(Qt::Key_Down);
         loadOrders({order(number, 801)});
       }},
      {"filled before its answer",
       [this](int number) {
         send();
         gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='" + QByteArray::number(number) + "'/>";
         loadOrders({order(number)});
         loadOrders({order(number, 801)});
       }},
      {"refused",
       [this](int) {
         send();
         gate.answers["ORDERS_CREATE"] = "<ERROR ErrNo='50365' ErrDesc='Exceed price range'/>";
         answerAll();
       }},
      {"lost with the link", [this](int) { send(), app.mainFrame().requestWatch().onLinkLost(), gate.takeAnswer(); }},
  };
  int number = 10;
  for (const auto& [fate, happen] : fates) {
    for (const bool confirms : {false, true}) {
      SCOPED_TRACE(testing::Message() << fate << (confirms ? ", confirms" : ""));
      setOption("HV_OPT_CONFIRM_FLAG", confirms ? "NYN" : "NNN");
      loadOrders({order(9), order(10)});
      happen(++number);
      clock.advance(5s);
      alerts.take();
      alerts.stoppedUser = false;
      EXPECT_EQ(cancelledBy(Qt::Key_F8), "");
      EXPECT_EQ(named(alerts), "10");
      EXPECT_FALSE(alerts.stoppedUser) << "the next order may be typed at once";
      clock.advance(500ms);
      EXPECT_EQ(cancelledBy(Qt::Key_F8), "") << "they can't have read it";
      clock.advance(200ms);
      EXPECT_EQ(cancelledBy(Qt::Key_F8), "10");
      loadOrders({order(10, 402)});
      clock.advance(1s);
      EXPECT_EQ(cancelledBy(Qt::Key_F8), "9") << "they know by now";
      loadOrders({order(9, 402)});
      clock.advance(1s);
    }
  }
}

TEST_F(OrderHotkeyPresses, TheKeyForTheFirstOrderTellsNothingAboutTheLast) {
  AlertWatch alerts;
  loadOrders({order(8), order(9), order(10)});
  send("11");
  loadOrders({order(11)});
  loadOrders({order(11, 801)});
  clock.advance(1s);
  EXPECT_EQ(cancelledBy(Qt::Key_F9), "8");
  clock.advance(1s);
  EXPECT_EQ(cancelledBy(Qt::Key_F8), "");
  EXPECT_EQ(named(alerts), "10");
}

TEST_F(OrderHotkeyPresses, WhatWasNamedBeforeAnotherOrderWasSentIsNamedAgain) {
  AlertWatch alerts;
  loadOrders({order(10)});
  for (const char* number : {"11", "12"}) {
    send(number);
    loadOrders({order(QByteArray(number).toInt(), 801)});
    clock.advance(1s);
    EXPECT_EQ(cancelledBy(Qt::Key_F8), "");
    EXPECT_EQ(named(alerts), "10");
    clock.advance(1s);
  }
  EXPECT_EQ(cancelledBy(Qt::Key_F8), "10");
}

// It would go into the order pad, and be a code there.
TEST_F(OrderHotkeyPresses, WhereThePriceForTheLastOrderWouldBeTypedNextADialogTakesIt) {
  setOption("HV_KEYSTROKE_ORDERBOOK", "F8,MODIFYLASTORDERPRICE;");
  loadOrders({order(10), order(11)});
  const std::pair<int, std::function<void()>> reasons[] = {
      {Text::PressAgainForOrder, [this] { loadOrders({order(11, 801)}); }},
      {Text::LastOrderOnItsWay, [this] { send(); }},
      {Text::OrdersStillLoading, [this] { app.m_mainStorage.orders.Clear(); }}};
  for (const auto& [reason, happen] : reasons) {
    AlertWatch alerts;
    happen();
    press(Qt::Key_F8);
    EXPECT_TRUE(alerts.take().join(u'|').endsWith(textOf(reason)));
    EXPECT_TRUE(alerts.stoppedUser);
    clock.advance(1s);
  }
}

TEST_F(OrderHotkeyPresses, WhileTheLastOrderIsOnItsWayItsKeyIsForNoOther) {
  AlertWatch alerts;
  loadOrders({order(10)});
  send();
  for (int i = 0; i < 3; ++i) {
    clock.advance(1s);
    press(Qt::Key_F8);
    EXPECT_EQ(alerts.take(), QStringList(textOf(Text::LastOrderOnItsWay)));
  }
  EXPECT_EQ(lastRequest("ORDERS_REQUEST_CANCEL"), "");
  loadOrders({order(11)});
  EXPECT_EQ(cancelledBy(Qt::Key_F8), "11");
}

TEST_F(OrderHotkeyPresses, AnOrderWithoutAnAnswerIsKnownByItsSymbolAndSideAndOneOfTwoAlikeByItsAnswer) {
  const QString request = QStringLiteral("<ORDERS_CREATE Symbol='00728' BuySell='B' />");
  const auto list = [this](int number, const char* symbol) {
    loadOrders({order(number).replace("Exchange", QStringLiteral("Symbol='%1' Exchange").arg(QLatin1String(symbol)))});
  };
  struct : CApiProcessor {
  } pad;
  WatchedRequests orders(pad, RequestSubject::NewOrder);
  orders.send(request);
  list(1000, "00728");
  list(1001, "00941");
  EXPECT_EQ(cancelledBy(Qt::Key_F8), "1000") << "the other one comes from elsewhere";
  list(1000, "00728");
  clock.advance(1s);

  for (int i = 0; i < 2; ++i) orders.send(request);
  list(1003, "00728");
  list(1002, "00728");
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1002'/>";
  app.m_router.OnApiReplyMessage(gate.takeAnswer());
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1003'/>";
  EXPECT_EQ(cancelledBy(Qt::Key_F8), "1003");
}

// Without an order of their own, the newest and the oldest are meant: nobody can have seen yet which these are.
TEST_F(OrderHotkeyPresses, WhereAnOrderHasJustComeOrEndedTheKeyForTheLastOrFirstNamesIt) {
  AlertWatch alerts;
  const_cast<std::vector<CEAccount>&>(app.GetEAccountList())
      .push_back(CEAccount::CreateFromXml(XmlNode::parse(QByteArray("<ROW AccountID='H1' AccountType='M'/>"))));
  const auto come = [this] {
    push("PUSH_ORD_NEW", order(9).replace("<ROW", "<ANSWER AccountID='H1' AccountType='M'").toUtf8());
  };
  const std::tuple<Qt::Key, std::function<void()>, const char*, int> cases[] = {
      {Qt::Key_F8, [this] { loadOrders({order(4, 801)}); }, "3", 1},
      {Qt::Key_F9, [this] { loadOrders({order(1, 402)}); }, "2", 4},
      {Qt::Key_F8, come, "9", 1},
  };
  for (const auto& [key, happen, reached, other] : cases) {
    loadOrders({order(1), order(2), order(3), order(4)});
    clock.advance(1s);
    happen();
    clock.advance(500ms);
    EXPECT_EQ(cancelledBy(key), "");
    EXPECT_EQ(named(alerts), reached);
    clock.advance(1s);
    loadOrders({order(other, 402)});
    EXPECT_EQ(cancelledBy(key), reached) << "though the list has changed again";
  }
}

TEST_F(OrderHotkeyPresses, TheSecondPressIsForNoOrderThatHasComeSinceTheMessage) {
  AlertWatch alerts;
  loadOrders({order(1), order(2)});
  clock.advance(1s);
  loadOrders({order(2, 801)});
  EXPECT_EQ(cancelledBy(Qt::Key_F8), "");
  EXPECT_EQ(named(alerts), "1");
  loadOrders({order(3)});
  clock.advance(1s);
  EXPECT_EQ(cancelledBy(Qt::Key_F8), "");
  EXPECT_EQ(named(alerts), "3");
  clock.advance(1s);
  EXPECT_EQ(cancelledBy(Qt::Key_F8), "3");
}

TEST_F(OrderHotkeyPresses, AnImpatientSecondPressIsTheSame) {
  loadOrders({order(1), order(2), order(3)});
  EXPECT_EQ(cancelledBy(Qt::Key_F8), "3");
  loadOrders({order(3, 402)});
  clock.advance(500ms);
  EXPECT_EQ(cancelledBy(Qt::Key_F8), "");
  clock.advance(200ms);
  EXPECT_EQ(cancelledBy(Qt::Key_F8), "2");
}

// They would believe that the order before it is being cancelled.
TEST_F(OrderHotkeyPresses, WhoCancelsTheLastOrderAgainOnASlowLineIsToldThatItIsBeingCancelled) {
  loadOrders({order(1), order(2)});
  for (int i = 0; i < 2; ++i) {
    press(Qt::Key_F8);
    clock.advance(2s);
  }
  EXPECT_EQ(gate.requests.size(), 1);
  EXPECT_TRUE(MessageDialog::saying(textOf(Text::OrderIsBeingCancelled)));
}

TEST_F(OrderHotkeyPresses, WhatIsOnItsWayWhenAllAreCancelledIsTold) {
  AlertWatch alerts;
  loadOrders({order(1000)});
  for (int i = 0; i < 2; ++i) send();
  loadOrders({order(1001)});  // the first of them is there before its answer
  press(Qt::Key_F10);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_BULKCANCEL").contains("\"1000,1001,\"")) << "what is there goes at once";
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::LastOrderOnItsWay)));
}

TEST_F(OrderHotkeyPresses, UntilAllOrdersHaveComeNoneIsTheLastOrTheFirst) {
  AlertWatch alerts;
  app.m_mainStorage.orders.Clear();
  loadOrders({order(5)});
  gate.requests.clear();
  for (const Qt::Key key : {Qt::Key_F8, Qt::Key_F9, Qt::Key_F10, Qt::Key_F11}) {
    press(key);
    EXPECT_EQ(alerts.take(), QStringList(textOf(Text::OrdersStillLoading)));
  }
  EXPECT_FALSE(alerts.stoppedUser);
  EXPECT_TRUE(gate.requests.isEmpty());
  app.m_mainStorage.AllLoaded = true;
  press(Qt::Key_F8);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_CANCEL").contains("\"5\""));
}

TEST_F(OrderHotkeyPresses, WhoHasConfirmedTheEndOfTheLastOrderMeansTheOneBeforeItNext) {
  setOption("HV_OPT_CONFIRM_FLAG", "NYN");
  gate.answers["ORDERS_REQUEST_CANCEL"] = "<ANSWER/>";
  loadOrders({order(1), order(2), order(3)});
  const auto cancelled = [&] {
    gate.requests.clear();
    inNextDialog([](QWidget& question) {
      QTest::keyClick(&question, Qt::Key_Return);
      static_cast<QDialog&>(question).reject();  // has ended already, unless nothing was sent
    });
    press(Qt::Key_F8);
    return XmlNode::parse(lastRequest("ORDERS_REQUEST_CANCEL")).attr("OrderNo");
  };
  EXPECT_EQ(cancelled(), "3");
  EXPECT_EQ(cancelled(), "2") << "the first has no answer yet";
  answerAll();
  gate.answers["ORDERS_REQUEST_CANCEL"] = "<ERRORS><ROW ErrNo='1' ErrDesc='Too late'/></ERRORS>";
  EXPECT_EQ(cancelled(), "1") << "the list does not show the others cancelled yet";
  AlertWatch alerts;
  answerAll();
  settle();
  EXPECT_TRUE(alerts.take().join(u' ').contains(u"Too late"));
  clock.advance(5s);
  EXPECT_EQ(cancelled(), "1") << "was refused, and is the last one still";
  push("PUSH_ORD_MOD_REJ", "<ANSWER OrderNo='3' VersionNo='9' Status='313'/>");
  EXPECT_EQ(cancelled(), "3") << "the exchange has refused what the server had granted";
}

TEST_F(OrderHotkeyPresses, TheQuestionNamesTheOrderThatWouldBeReleased) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNY");
  const QString stop = order(8, 501);  // waits for its price: released, it would trade at once
  loadOrders({order(7, 101).replace("Exchange", "Symbol='00728' OrderQty='1500' Exchange"), stop});
  gate.requests.clear();
  QString asked;
  inNextDialog([&](QWidget& question) {
    asked = static_cast<MessageDialog&>(question).GetPlainText();
    static_cast<QDialog&>(question).reject();
  });
  press(Qt::Key_F11);
  EXPECT_EQ(asked, "Buy 00728 1,500\nConfirm to release one order ?");
  EXPECT_TRUE(gate.requests.isEmpty());
}

// A dialog would take the keys of the next order.
TEST_F(OrderHotkeyPresses, ARefusalIsANoteThatNamesItsOrder) {
  const struct {
    Qt::Key key;
    const char *request, *told;
  } cases[] = {{Qt::Key_F8, "ORDERS_REQUEST_CANCEL", "Cancel Order: Buy 00728 1,500\nToo late"},
               {Qt::Key_F10, "ORDERS_REQUEST_BULKCANCEL", "Cancel Order: Buy 00728 1,500, Buy 00005 400\nToo late"},
               {Qt::Key_F11, "ORDERS_HELD_TO_NEW_SINGLE", "Buy 00728 1,500\nToo late"}};
  AlertWatch alerts;
  for (const auto& [key, request, told] : cases) {
    const int status = key == Qt::Key_F11 ? 101 : 301;
    QStringList orders{order(7, status).replace("Exchange", "Symbol='00728' OrderQty='1500' Exchange")};
    if (key == Qt::Key_F10) orders << order(8).replace("Exchange", "Symbol='00005' OrderQty='400' Exchange");
    loadOrders(orders);
    clock.advance(1s);
    gate.answers[request] = "<ERRORS><ROW ErrNo='1' ErrDesc='Too late'/></ERRORS>";
    press(key);
    answerAll();
    settle();
    EXPECT_EQ(alerts.take().join(u'|').toStdString(), told);
    EXPECT_FALSE(alerts.stoppedUser);
  }
}

TEST_F(OrderHotkeyPresses, InAWindowThatShowsOrdersItselfCancelMeansNoneOfTheOrderBook) {
  AlertWatch alerts;
  app.m_nUserLevel = 2;
  setOption("HV_KEYSTROKE_ORDERBOOK", "F8,CANCEL;");
  loadOrders({order(1), order(2), order(3)});
  app.m_orderBooksHK.CreateSlotSet(1, WindowKind::OrderBookHKG);
  app.m_orderBooksHK.OpenWindow();
  app.OpenOrderDetail(0, *app.m_mainStorage.orders.GetOrder("2"));
  settleAll();
  gate.requests.clear();
  press(Qt::Key_F8);
  EXPECT_EQ(XmlNode::parse(lastRequest("ORDERS_REQUEST_CANCEL")).attr("OrderNo"), "2");
  gate.requests.clear();
  app.m_windows.open(WindowKind::AIOrdersController)->activate();
  press(Qt::Key_F8);
  EXPECT_EQ(lastRequest("ORDERS_REQUEST_CANCEL"), "");
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::KeyIsForOrderBook)));
}

TEST_F(OrderHotkeyPresses, AKeyHeldDownCancelsOnce) {
  loadOrders({order(1), order(2)});
  for (const bool again : {false, true, true}) {
    clock.advance(std::chrono::seconds(2));
    QKeyEvent event(QEvent::KeyPress, Qt::Key_F8, Qt::NoModifier, QString(), again);
    QCoreApplication::sendEvent(app.mainFrame().windowHandle(), &event);
    loadOrders({order(2, 402)});  // now the other one is the last
  }
  EXPECT_EQ(gate.requests.size(), 1);
}

// xrdp releases a held key before each repeat.
TEST_F(OrderHotkeyPresses, AKeyThatARemoteDesktopHoldsCancelsOnce) {
  loadOrders({order(1), order(2)});
  hands::send(QEvent::KeyPress, Qt::Key_F8, {});
  loadOrders({order(2, 402)});  // now the other one is the last
  for (int repeat = 0; repeat < 50; ++repeat) {
    clock.advance(std::chrono::milliseconds(repeat ? 33 : 500));
    hands::send(QEvent::KeyRelease, Qt::Key_F8, {});
    hands::send(QEvent::KeyPress, Qt::Key_F8, {});
  }
  hands::send(QEvent::KeyRelease, Qt::Key_F8, {});
  EXPECT_EQ(gate.requests.size(), 1);
}

TEST_F(OrderHotkeyPresses, ManyAreCancelledAtOnceAfterAQuestion) {
  loadOrders({order(11), order(12, 301, "S"), order(13, 402), order(14)});
  setOption("HV_OPT_CONFIRM_FLAG", "YYY");
  inNextDialog([](QWidget& question) { static_cast<QDialog&>(question).reject(); });
  press(Qt::Key_F10);
  EXPECT_TRUE(gate.requests.isEmpty());
  inNextDialog([](QWidget& question) { question.findChild<QPushButton*>()->click(); });
  press(Qt::Key_F10);
  EXPECT_EQ(gate.requests, QStringList{R"(<ORDERS_REQUEST_BULKCANCEL OrderNoList="11,14," Channel="1" Skill="N" />)"});
}

TEST_F(OrderHotkeyPresses, WhoConfirmsWhileTheListIsReloadedIsToldThatNothingWasCancelled) {
  loadOrders({order(11), order(12)});
  setOption("HV_OPT_CONFIRM_FLAG", "YYY");
  inNextDialog([&](QWidget& question) {
    app.m_mainStorage.orders.Clear();
    question.findChild<QPushButton*>()->click();
  });
  press(Qt::Key_F10);
  EXPECT_TRUE(MessageDialog::saying(textOf(Text::OrdersStillLoading)));
  EXPECT_FALSE(platform::frontDialog()) << "the next order may be typed at once";
  EXPECT_TRUE(gate.requests.isEmpty());
}

TEST_F(OrderHotkeyPresses, WhatCanNotBeSentIsTold) {
  loadOrders({order(1)});
  gate.connected = false;
  QString told;
  inNextDialog([&](QWidget& alert) {
    for (const QLabel* label : alert.findChildren<QLabel*>()) told += label->text();
    static_cast<QDialog&>(alert).accept();
  });
  press(Qt::Key_F8);
  EXPECT_TRUE(told.contains("Nothing was sent")) << told.toStdString();
}
