// Hotkeys that act on orders without an order book, and what leaves for the server.
#include <QPushButton>
#include <QToolTip>

#include "orders/OrdersFixture.h"
#include "resources/Text.h"
#include "shell/dialogs/CInformationDlg.h"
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
  // As it is now: newer than all before.
  QString order(int number, int status = 301, const char* side = "B") {
    const QString flags = QString(14, u'N') + u'H' + QString(45, u'N');
    return QStringLiteral("<ROW OrderNo='%1' Exchange='HKG' Status='%2' Side='%3' StatusFlag='%4' VersionNo='%5'/>")
        .arg(number)
        .arg(status)
        .arg(side, flags)
        .arg(++version_);
  }

 private:
  int version_ = 0;
};

}  // namespace

TEST_F(OrderHotkeyPresses, TheNewestAndTheOldestOrderThatCanBeCancelled) {
  loadOrders({order(1000), order(999), order(1001, 402)});
  press(Qt::Key_F8);
  press(Qt::Key_F9);
  ASSERT_EQ(gate.requests.size(), 2);
  EXPECT_EQ(gate.requests[0], R"(<ORDERS_REQUEST_CANCEL OrderNo="1000" Channel="1" Skill="N" Priority="5" />)");
  EXPECT_TRUE(gate.requests[1].contains("\"999\""));
}

// By number, others are newer: an automatic sale, and what was placed elsewhere.
TEST_F(OrderHotkeyPresses, TheLastOrderIsTheLastThatTheUserHasPlacedFromThisProgram) {
  struct : CApiProcessor {
  } pad;
  WatchedRequests orders(pad, RequestSubject::NewOrder), sales(pad, RequestSubject::AutomaticOrder);
  const auto place = [&](WatchedRequests& by, const char* answer) {
    gate.answers["ORDERS_CREATE"] = answer;
    by.send(QStringLiteral("<ORDERS_CREATE />"));
  };
  gate.answers["ORDERS_REQUEST_CANCEL"] = "<ANSWER/>";
  loadOrders({order(1000), order(1001), order(1002)});
  place(orders, "<ANSWER OrderNo='1000'/>");
  answerAll();
  place(orders, "<ANSWER OrderNo='1001'/>");
  answerAll();
  place(sales, "<ANSWER OrderNo='1002'/>");
  answerAll();
  press(Qt::Key_F8);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_CANCEL").contains("\"1001\"")) << "not one of the others";
  answerAll();
  clock.advance(1s);

  AlertWatch alerts;
  gate.requests.clear();
  loadOrders({order(1000, 801), order(1001, 801)});
  clock.advance(8s);  // nobody waits for a fill, and so they see it late
  for (const int told : {Text::OrderHasEnded, Text::OrderFromElsewhere}) {
    press(Qt::Key_F8);
    EXPECT_EQ(alerts.take(), QStringList(textOf(told)));
    EXPECT_TRUE(gate.requests.isEmpty()) << "theirs are done, and the others may not be meant";
    clock.advance(1s);
  }
  press(Qt::Key_F8);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_CANCEL").contains("\"1002\"")) << "they have looked";
  answerAll();

  place(orders, "<ANSWER OrderNo='1003'/>");
  loadOrders({order(1003)});
  press(Qt::Key_F8);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_CANCEL").contains("\"1003\"")) << "it is in the list before its answer";
}

// The server places it when the first half is filled, which may be long after the user's last order.
TEST_F(OrderHotkeyPresses, TheOtherHalfOfAPairMayBeTheLastOrderToo) {
  struct : CApiProcessor {
  } pad;
  WatchedRequests orders(pad, RequestSubject::NewOrder);
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1000'/>";
  orders.send(QStringLiteral("<ORDERS_CREATE />"));
  const QString flags = QString(24, u'N') + u'S' + QString(5, u'N') + u'Y' + QString(29, u'N');
  loadOrders({order(1000), QStringLiteral("<ROW OrderNo='1001' BSOrderRef='1' Exchange='HKG' Status='301' Side='S' "
                                          "StatusFlag='%1' VersionNo='9'/>")
                               .arg(flags)});
  answerAll();
  clock.advance(20s);
  AlertWatch alerts;
  gate.answers["ORDERS_REQUEST_CANCEL"] = "<ANSWER/>";
  press(Qt::Key_F8);
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::OrderFromElsewhere)));
  EXPECT_EQ(lastRequest("ORDERS_REQUEST_CANCEL"), "");
  press(Qt::Key_F8);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_CANCEL").contains("\"1000\"")) << "they have looked";
}

TEST_F(OrderHotkeyPresses, APressThatComesTooSoonAfterTheLastOneSaysThatItDoesNothing) {
  gate.answers["ORDERS_REQUEST_CANCEL"] = "<ANSWER/>";
  loadOrders({order(1000), order(1001)});
  press(Qt::Key_F8);
  answerAll();
  loadOrders({order(1001, 402)});
  gate.requests.clear();
  clock.advance(300ms);
  press(Qt::Key_F8);
  EXPECT_TRUE(gate.requests.isEmpty());
  EXPECT_TRUE(QToolTip::text().contains(textOf(Text::OrderBeforeUnderWay)));
  clock.advance(1s);
  press(Qt::Key_F8);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_CANCEL").contains("\"1000\""));
  EXPECT_TRUE(waitFor([] { return !QToolTip::isVisible(); }));
}

TEST_F(OrderHotkeyPresses, TheOrderBeforeOneThatWasLostWithTheLinkIsNotTheLast) {
  AlertWatch alerts;
  loadOrders({order(1000)});
  struct : CApiProcessor {
  } pad;
  WatchedRequests orders(pad, RequestSubject::NewOrder);
  orders.send(QStringLiteral("<ORDERS_CREATE Symbol='00728' BuySell='B' />"));
  app.mainFrame().requestWatch().onLinkLost();
  alerts.take();
  gate.requests.clear();
  press(Qt::Key_F8);
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::LastOrderUnanswered)));
  EXPECT_TRUE(gate.requests.isEmpty());
  press(Qt::Key_F8);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_CANCEL").contains("\"1000\"")) << "they have looked";
}

TEST_F(OrderHotkeyPresses, AnOrderFromElsewhereIsNotTheLastOneWhileTheUsersOwnIsUnanswered) {
  struct : CApiProcessor {
  } pad;
  WatchedRequests orders(pad, RequestSubject::NewOrder);
  orders.send(QStringLiteral("<ORDERS_CREATE Symbol='00728' BuySell='B' />"));
  loadOrders({order(1000).replace("Exchange", "Symbol='00728' Exchange"),
              order(1001).replace("Exchange", "Symbol='00941' Exchange")});
  press(Qt::Key_F8);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_CANCEL").contains("\"1000\""));
}

// Nothing has been placed from here yet.
TEST_F(OrderHotkeyPresses, AnOrderThatHasJustComeFromElsewhereIsNotCancelledUnseen) {
  AlertWatch alerts;
  const_cast<std::vector<CEAccount>&>(app.GetEAccountList())
      .push_back(CEAccount::CreateFromXml(XmlNode::parse(QByteArray("<ROW AccountID='H1' AccountType='M'/>"))));
  loadOrders({order(1000)});
  push("PUSH_ORD_NEW", order(1001).replace("<ROW", "<ANSWER AccountID='H1' AccountType='M'").toUtf8());
  press(Qt::Key_F8);
  EXPECT_EQ(alerts.take(), QStringList(app.GetText(Text::OrderFromElsewhere)));
  EXPECT_FALSE(gate.namesSent().contains("ORDERS_REQUEST_CANCEL"));
  clock.advance(1s);
  press(Qt::Key_F8);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_CANCEL").contains("\"1001\""));
}

// The hand was on its way when the last or first order was filled.
TEST_F(OrderHotkeyPresses, AnOrderThatHasJustEndedIsStillTheOneThatIsMeant) {
  AlertWatch alerts;
  gate.answers["ORDERS_REQUEST_CANCEL"] = "<ANSWER/>";
  const std::pair<Qt::Key, int> cases[] = {{Qt::Key_F8, 801}, {Qt::Key_F8, 402}, {Qt::Key_F9, 801}};
  for (const auto& [key, status] : cases) {
    SCOPED_TRACE(status);
    loadOrders({order(1), order(2), order(3)});
    loadOrders({order(key == Qt::Key_F8 ? 3 : 1, status)});  // the exchange cancels some by itself
    clock.advance(500ms);
    gate.requests.clear();
    press(key);
    EXPECT_EQ(alerts.take(), QStringList(textOf(Text::OrderHasEnded)));
    EXPECT_TRUE(gate.requests.isEmpty());
    clock.advance(1s);
    press(key);
    EXPECT_TRUE(lastRequest("ORDERS_REQUEST_CANCEL").contains("\"2\""));
    answerAll();
    clock.advance(1s);
  }
}

// It was cancelled or filled before the pad has said that it was placed.
TEST_F(OrderHotkeyPresses, OnASlowLineAnOrderThatHasEndedBeforeItsAnswerIsStillMeant) {
  AlertWatch alerts;
  struct : CApiProcessor {
  } pad;
  WatchedRequests orders(pad, RequestSubject::NewOrder);
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='2'/>";
  loadOrders({order(1)});
  orders.send(QStringLiteral("<ORDERS_CREATE />"));
  loadOrders({order(2)});
  loadOrders({order(2, 402)});
  clock.advance(2s);
  answerAll();
  clock.advance(500ms);
  press(Qt::Key_F8);
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::OrderHasEnded)));
  EXPECT_FALSE(gate.namesSent().contains("ORDERS_REQUEST_CANCEL"));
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
  EXPECT_TRUE(gate.requests.isEmpty());
  app.m_mainStorage.AllLoaded = true;
  press(Qt::Key_F8);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_CANCEL").contains("\"5\""));
}

TEST_F(OrderHotkeyPresses, WhileTheLastOrderIsOnItsWayTheOneBeforeIsNotMeant) {
  AlertWatch alerts;
  const QStringList told{app.GetText(Text::LastOrderOnItsWay)};
  struct : CApiProcessor {
  } pad;
  WatchedRequests orders(pad, RequestSubject::NewOrder);
  loadOrders({order(1000)});
  for (int i = 0; i < 2; ++i) orders.send(QStringLiteral("<ORDERS_CREATE />"));
  loadOrders({order(1001)});  // the first of them is there before its answer
  for (const Qt::Key key : {Qt::Key_F8, Qt::Key_F11}) {
    press(key);
    EXPECT_EQ(alerts.take(), told);
  }
  EXPECT_FALSE(gate.namesSent().contains("ORDERS_REQUEST_CANCEL"));
  press(Qt::Key_F10);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_BULKCANCEL").contains("\"1000,1001,\"")) << "what is there goes at once";
  EXPECT_EQ(alerts.take(), told) << "and what is not is told";

  loadOrders({order(1002)});
  press(Qt::Key_F8);
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_CANCEL").contains("\"1002\""));
  EXPECT_TRUE(alerts.take().isEmpty());
}

// The server hangs: in place of the question comes a message, and the habitual Enter closes it.
TEST_F(OrderHotkeyPresses, WhoIsAskedBeforeACancelReadsThatItWasNoneAlsoAfterAnEarlyEnter) {
  setOption("HV_OPT_CONFIRM_FLAG", "YYY");
  struct : CApiProcessor {
  } pad;
  WatchedRequests orders(pad, RequestSubject::NewOrder);
  loadOrders({order(1000)});
  orders.send(QStringLiteral("<ORDERS_CREATE />"));
  AlertWatch alerts;
  alerts.answers = false;
  QTimer::singleShot(50, [this] {
    clock.advance(600ms);
    if (auto* box = qobject_cast<QDialog*>(QApplication::activeModalWidget())) box->accept();
  });
  press(Qt::Key_F8);
  EXPECT_EQ(alerts.take().size(), 2);
  EXPECT_TRUE(MessageDialog::saying(textOf(Text::LastOrderOnItsWay))) << "a note stays";
  CInformationDlg::EndAside(textOf(Text::LastOrderOnItsWay));
}

TEST_F(OrderHotkeyPresses, ASecondPressGoesOnToTheNextOrderOnceTheFirstCanBeSeenToHaveGone) {
  gate.answers["ORDERS_REQUEST_CANCEL"] = "<ANSWER/>";
  loadOrders({order(1), order(2), order(3)});
  const auto cancelledAfter = [&](std::chrono::milliseconds rest) {
    clock.advance(rest);
    gate.requests.clear();
    press(Qt::Key_F8);
    return XmlNode::parse(lastRequest("ORDERS_REQUEST_CANCEL")).attr("OrderNo");
  };
  EXPECT_EQ(cancelledAfter(0s), "3");
  EXPECT_EQ(cancelledAfter(2s), "") << "it has no answer yet";
  loadOrders({order(3, 402)});
  answerAll();
  EXPECT_EQ(cancelledAfter(300ms), "") << "still meant for the same";
  loadOrders({order(4)});
  EXPECT_EQ(cancelledAfter(0ms), "4") << "has been placed since";
  loadOrders({order(4, 402)});
  answerAll();
  EXPECT_EQ(cancelledAfter(700ms), "2");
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
  loadOrders({order(7, 101).replace("Exchange", "Symbol='00728' OrderQty='1500' Exchange")});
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
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::CancelKeyIsForOrderBook)));
}

TEST_F(OrderHotkeyPresses, AKeyHeldDownCancelsOnce) {
  loadOrders({order(1)});
  for (const bool again : {false, true, true}) {
    clock.advance(std::chrono::seconds(2));
    QKeyEvent event(QEvent::KeyPress, Qt::Key_F8, Qt::NoModifier, QString(), again);
    QCoreApplication::sendEvent(app.mainFrame().windowHandle(), &event);
  }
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
  QString told;
  inNextDialog([&](QWidget& question) {
    app.m_mainStorage.orders.Clear();
    inNextDialog([&](QWidget& alert) {
      told = static_cast<MessageDialog&>(alert).GetPlainText();
      static_cast<QDialog&>(alert).accept();
    });
    question.findChild<QPushButton*>()->click();
  });
  press(Qt::Key_F10);
  EXPECT_EQ(told, textOf(Text::OrdersStillLoading));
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
