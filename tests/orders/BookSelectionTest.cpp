// Which order the next key or click acts on.
#include <QComboBox>
#include <QDialog>
#include <QLineEdit>
#include <QToolTip>

#include "controls/edit/CSymbolEdit.h"
#include "orders/BookFixture.h"
#include "orders/book/OrderColumns.h"
#include "platform/UsersTurn.h"
#include "platform/windows/BlockedClicks.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/requests/RequestWatch.h"
#include "shell/requests/WatchedRequests.h"
#include "support/AlertWatch.h"
#include "support/Dialogs.h"

using namespace std::chrono_literals;

namespace {

struct TypingElsewhere : QLineEdit {
  explicit TypingElsewhere(QWidget& window) : QLineEdit(&window) {
    show();
    setFocus();
  }
};

class BookSelectionTest : public BookFixture {
 protected:
  BookSelectionTest() {
    app.m_mainStorage.accounts.SetSetting("HV_POS_OrdBkHK_0", "0,0,400,1200;0;S");
    for (int i = 1; i <= 3; ++i) addOrder(i, 'B', 301);
  }
  void showQueue() { clickTab(COrders::QueueTab); }
  void arrive(int number, int status) {
    placeOrder(number, 'B', status);
    awaitList();
  }
  // Until the book has seen all that has come so far.
  void awaitList() {
    addOrder(++marker_, 'S', 301);
    ASSERT_TRUE(waitFor([this] { return grid->rowOf(order(marker_)) >= 0; }));
  }
  // Pressed too early, the key does nothing, and the user is told; then they press it again.
  std::string cancelByKeyAfterAWarning(platform::TestClock& clock, int warning = Text::OrdersWereMoving) {
    AlertWatch alerts;
    press(Qt::Key_F4);
    EXPECT_EQ(takeRequest("ORDERS_REQUEST_CANCEL"), "");
    EXPECT_EQ(alerts.take(), QStringList(app.GetText(warning)));
    clock.advance(1s);
    app.mainFrame().activateWindow();
    EXPECT_TRUE(waitFor([this] { return app.mainFrame().isActiveWindow(); }));
    press(Qt::Key_F4);
    return takeRequest("ORDERS_REQUEST_CANCEL");
  }

 private:
  int marker_ = 100;
};

TEST_F(BookSelectionTest, ADoubleClickOnCancelEndsOneOrder) {
  openBook();
  showQueue();
  select({2});
  QPushButton& cancel = button("Cancel");
  const auto send = [&](QEvent::Type type, Qt::MouseButtons held) {
    QMouseEvent event(type, QPointF(5, 5), cancel.mapToGlobal(QPointF(5, 5)), Qt::LeftButton, held, {});
    QApplication::sendEvent(&cancel, &event);
  };
  send(QEvent::MouseButtonPress, Qt::LeftButton);
  send(QEvent::MouseButtonRelease, {});
  pushOrder("PUSH_ORD_MOD_APP", 2, "Status='402'");
  ASSERT_TRUE(waitFor([&] { return grid->rowOf(order(2)) < 0; }));
  send(QEvent::MouseButtonDblClick, Qt::LeftButton);
  send(QEvent::MouseButtonRelease, {});
  EXPECT_EQ(gate.namesSent(), QStringList("ORDERS_REQUEST_CANCEL"));
}

TEST_F(BookSelectionTest, APressForAnOrderThatHasJustGoneHitsNoOther) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  gate.answers["ORDERS_REQUEST_CANCEL"] = "<ANSWER/>";
  for (int i = 4; i <= 6; ++i) addOrder(i, 'B', 301);
  openBook();
  showQueue();
  const auto cancelled = [this](const std::function<void()>& press) {
    press();
    answerAll();
    return XmlNode::parse(QString::fromStdString(takeRequest("ORDERS_REQUEST_CANCEL"))).attr("OrderNo");
  };
  const auto end = [&](int number) {
    pushOrder("PUSH_ORD_MOD_APP", number, "Status='402'");
    const platform::Turn byItself(platform::Turn::Others);
    return waitFor([&] {
      clock.advance(40ms);
      return grid->rowOf(order(number)) < 0;
    });
  };
  const std::function<void()> ways[] = {[this] { press(Qt::Key_F4); }, [this] { clickButton("Cancel"); }};
  select({5});
  for (int meant = 5; const auto& cancel : ways) {
    EXPECT_EQ(cancelled(cancel), QString::number(meant));
    ASSERT_TRUE(end(meant));
    for (const auto pause : {0s, 1s, 10s}) {
      clock.advance(pause);
      EXPECT_EQ(cancelled(cancel), "") << "nobody has chosen another";
    }
    grid->setFocus();
    press(Qt::Key_Down);
    EXPECT_EQ(grid->selectedRecord(), &order(--meant)) << "the arrow goes on from there";
  }
  ASSERT_TRUE(end(3));
  press(Qt::Key_Up);
  EXPECT_EQ(grid->selectedRecord(), &order(6));
  ASSERT_TRUE(end(6));
  press(Qt::Key_Up);
  AlertWatch alerts;
  EXPECT_EQ(cancelled(ways[0]), "") << "past the end there is no other";
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::OrderHasEnded)));
  app.mainFrame().activateWindow();
  EXPECT_TRUE(waitFor([this] { return app.mainFrame().isActiveWindow(); }));
  press(Qt::Key_Down);
  EXPECT_EQ(grid->selectedRecord(), &order(2));
}

TEST_F(BookSelectionTest, WhoReachesForAnOrderWhileTheRowsMoveHitsNoOther) {
  platform::TestClock clock;
  AlertWatch alerts;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  for (int i = 4; i <= 9; ++i) addOrder(i, 'B', 301);
  openBook();
  showQueue();  // 9 8 7 6 5 4 3 2 1
  const auto end = [&](int number) {
    pushOrder("PUSH_ORD_MOD_APP", number, "Status='402'");
    const platform::Turn byItself(platform::Turn::Others);
    ASSERT_TRUE(waitFor([&] {
      clock.advance(40ms);
      return grid->rowOf(order(number)) < 0;
    }));
  };
  const auto placeOf = [&](int number) {
    return grid->visualRect(grid->model()->index(grid->rowOf(order(number)), 3));
  };
  const auto cancelled = [&] {
    app.mainFrame().activateWindow();
    EXPECT_TRUE(waitFor([&] { return app.mainFrame().isActiveWindow(); }));
    press(Qt::Key_F4);
    return XmlNode::parse(QString::fromStdString(takeRequest("ORDERS_REQUEST_CANCEL"))).attr("OrderNo");
  };
  const QPoint sixth = placeOf(6).center();
  end(8);
  QTest::mouseClick(grid->viewport(), Qt::LeftButton, {}, sixth);
  EXPECT_EQ(cancelled(), "") << "5 has come up under the mouse";
  EXPECT_EQ(alerts.take(), QStringList(app.GetText(Text::OrdersWereMoving)));
  QTest::mouseClick(grid->viewport(), Qt::LeftButton, Qt::ControlModifier, placeOf(9).center());
  EXPECT_EQ(cancelled(), "") << "one of the two was not meant";
  clock.advance(1s);
  QTest::mouseClick(grid->viewport(), Qt::LeftButton, {}, placeOf(5).center());
  EXPECT_EQ(cancelled(), "5") << "they have seen by now which one is selected";

  grid->setFocus();
  end(4);
  press(Qt::Key_Down);
  EXPECT_EQ(cancelled(), "") << "4 was the next";
  clock.advance(1s);
  press(Qt::Key_Up);
  end(9);
  press(Qt::Key_Up);
  EXPECT_EQ(cancelled(), "6") << "rows that move together are still next to each other";
}

TEST_F(BookSelectionTest, AQuickKeyOnAnotherTabLeavesItsSelectionAloneWhileAnotherOrderMayBeMeant) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  for (int i = 4; i <= 6; ++i) addOrder(i, 'B', 301);
  openBook();
  const QModelIndex fifth = grid->model()->index(grid->rowOf(order(5)), 3);
  QTest::mouseClick(grid->viewport(), Qt::LeftButton, {}, grid->visualRect(fifth).center());
  clock.advance(1s);
  showQueue();
  const std::string cancel = cancelByKeyAfterAWarning(clock);
  EXPECT_EQ(XmlNode::parse(QString::fromStdString(cancel)).attr("OrderNo"), "6");
}

TEST_F(BookSelectionTest, WhoCancelsOneOrderAfterTheOtherByTheirButtonsFindsEachWhereItWas) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "NYN");
  gate.answers["ORDERS_REQUEST_CANCEL"] = "<ANSWER/>";
  openBook();
  showQueue();
  const auto pass = [&] {
    for (int i = 0; i < 4; ++i) {
      clock.advance(100ms);
      settle();
    }
  };
  for (const auto& [staysUnsorted, answersByMouse, latest, rows] :
       {std::tuple("N", false, 3, "3 2 1"), std::tuple("Y", false, 6, "6 5 4"), std::tuple("N", true, 9, "9 8 7")}) {
    SCOPED_TRACE(rows);
    setOption("HV_OPT_NO_AUTO_SORT_ORDERBOOK", staysUnsorted);
    for (int i = latest - 2; i <= latest; ++i) addOrder(i, 'B', 301);
    pass();
    for (int row = 0; row < 3; ++row) {
      const QModelIndex cell = grid->model()->index(row, book->FindColumn(OrderColumn::Cancel) - 1);
      const QPoint place = grid->visualRect(cell).center();
      QCursor::setPos(grid->viewport()->mapToGlobal(place));
      inNextDialog([&, answersByMouse](QWidget& question) {
        if (answersByMouse) QCursor::setPos(grid->viewport()->mapToGlobal(QPoint(place.x(), -100)));
        QApplication::processEvents();
        clock.advance(4900ms);
        QTest::keyClick(question.focusWidget(), Qt::Key_Return);
      });
      QTest::mouseClick(grid->viewport(), Qt::LeftButton, {}, place);
      answerAll();
      EXPECT_NE(takeRequest("ORDERS_REQUEST_CANCEL"), "");
      pushOrder("PUSH_ORD_MOD_APP", latest - row, "Status='402'");
      pass();
      EXPECT_EQ(shown(), rows);
    }
    clock.advance(10s);
    EXPECT_EQ(shown(), "");
  }
}

TEST_F(BookSelectionTest, WhileTheLatestOrderIsOnItsWayAQuickKeyHitsNotTheOneBefore) {
  platform::TestClock clock;
  AlertWatch alerts;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  openBook();
  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  pad.send("<APIREQ API='ORDERS_CREATE'/>");
  select({3});
  book->SelectLatestWorkingOrder();
  EXPECT_EQ(alerts.take(), QStringList()) << "they may only look at the list";
  clock.advance(900ms);
  press(Qt::Key_F4);
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::LastOrderOnItsWay)));
  EXPECT_EQ(takeRequest("ORDERS_REQUEST_CANCEL"), "");
  app.mainFrame().requestWatch().onLinkLost();  // nothing is on its way any more
  alerts.take();
  placeOrder(9, 'B', 301);
  EXPECT_TRUE(waitFor([this] { return grid->selectedRecord() == &order(9); }))
      << "that was asked for, and none that was selected before";
}

TEST_F(BookSelectionTest, AnOrderWhoseAnswerWasLostIsTheUsersLatest) {
  platform::TestClock clock;
  AlertWatch alerts;
  openBook();
  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='3'/>";
  pad.send(QStringLiteral("<ORDERS_CREATE />"));
  answerAll();
  pad.send(QStringLiteral("<ORDERS_CREATE />"));
  arrive(9, 301);
  clock.advance(11s);
  ASSERT_TRUE(waitFor([&] { return !alerts.take().isEmpty(); }));
  clock.advance(1s);
  addOrder(200, 'B', 301);  // by another device
  clock.advance(1s);
  ASSERT_TRUE(waitFor([this] { return grid->rowOf(order(200)) >= 0; }));
  book->SelectLatestWorkingOrder();
  EXPECT_EQ(grid->selectedRecord(), &order(9));
}

// Whether it has reached the market or not: the keys that follow are meant for it, and not for the one before.
TEST_F(BookSelectionTest, AfterALostLinkAKeyForTheLostOrderHitsNoOther) {
  platform::TestClock clock;
  AlertWatch alerts;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  openBook();
  struct Case {
    const char* name;
    bool arrives, selectsLatest, clicks, isTold;
  };
  const Case cases[] = {
      {"the reload has brought it, but another is selected", true, false, false, true},
      {"it never arrived", false, true, false, true},
      {"the key that selects the latest finds it", true, true, false, false},
      {"the user has chosen one with the mouse", true, false, true, false},
  };
  const auto cancel = [this] {
    app.mainFrame().activateWindow();
    EXPECT_TRUE(waitFor([this] { return app.mainFrame().isActiveWindow(); }));
    press(Qt::Key_F4);
    return !takeRequest("ORDERS_REQUEST_CANCEL").empty();
  };
  for (int number = 10; const auto& [name, arrives, selectsLatest, clicks, isTold] : cases) {
    select({3});
    WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
    pad.send(QStringLiteral("<ORDERS_CREATE BuySell='B' Symbol='%1'/>").arg(order(3).Symbol));
    app.mainFrame().requestWatch().onLinkLost();
    alerts.take();
    if (arrives) addOrder(++number, 'B', 301);
    ASSERT_TRUE(waitFor([&] { return !arrives || grid->rowOf(order(number)) >= 0; }));
    if (selectsLatest) book->SelectLatestWorkingOrder();
    if (clicks) clickCell(2, OrderColumn::Symbol);
    clock.advance(2s);
    EXPECT_EQ(cancel(), !isTold) << name;
    EXPECT_EQ(alerts.take(), isTold ? QStringList(textOf(Text::LastOrderUnanswered)) : QStringList()) << name;
    EXPECT_TRUE(!isTold || cancel()) << name;
  }
}

TEST_F(BookSelectionTest, ABookThatIsOpenedWhileAnOrderIsOnItsWaySelectsThatOne) {
  AlertWatch alerts;
  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  pad.send("<APIREQ API='ORDERS_CREATE'/>");
  openBook();
  EXPECT_EQ(grid->selectedRecord(), nullptr);
  app.mainFrame().requestWatch().onLinkLost();  // nothing is on its way any more
  placeOrder(9, 'B', 301);
  EXPECT_TRUE(waitFor([this] { return grid->selectedRecord() == &order(9); }));
}

TEST_F(BookSelectionTest, WhoPressesCancelAsABoxComesUpIsToldThatTheOrderStands) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;Delete,CANCEL;");
  openBook();
  select({2});
  grid->setFocus();
  hands::hold(Qt::Key_F3, 0);  // else nobody is at work yet
  AlertWatch alerts;
  for (const auto& [key, isBound] : {std::pair(Qt::Key_F4, true), {Qt::Key_Delete, true}, {Qt::Key_F3, false}}) {
    alerts.answers = false;
    inNextDialog([&](QWidget& box) {
      box.activateWindow();
      ASSERT_TRUE(waitFor([&] { return QGuiApplication::focusWindow() == box.windowHandle(); }));
      hands::hold(key, 0);
      static_cast<QDialog&>(box).reject();
    });
    const platform::Turn byItself(platform::Turn::Others);
    CAlertDlg::Show(Text::ConnectionBrokenAdvice);
    alerts.answers = true;
    EXPECT_EQ(alerts.take().contains(app.GetText(Text::KeyWasLost)), isBound);
    EXPECT_EQ(takeRequest("ORDERS_REQUEST_CANCEL"), "");
  }
}

TEST_F(BookSelectionTest, AClickOnAButtonThatABoxHasTakenIsNamed) {
  openBook();
  select({2});
  hands::hold(Qt::Key_F3, 0);  // else nobody is at work yet
  AlertWatch alerts;
  const QPushButton& cancel = button("Cancel");
  const QRect row = grid->visualRect(grid->model()->index(1, book->FindColumn(OrderColumn::Cancel) - 1));
  const std::pair<QPoint, bool> places[] = {{cancel.mapToGlobal(cancel.rect().center()), true},
                                            {grid->viewport()->mapToGlobal(row.center()), true},
                                            {grid->viewport()->mapToGlobal(row.center() + QPoint(0, 300)), false}};
  for (const auto& [place, isButton] : places) {
    alerts.answers = false;
    inNextDialog([&place](QWidget& box) {
      QCursor::setPos(place);
      QEvent blocked(platform::BlockedClicks::eventType());
      QCoreApplication::sendEvent(&box, &blocked);
      static_cast<QDialog&>(box).reject();
    });
    const platform::Turn byItself(platform::Turn::Others);
    CAlertDlg::Show(Text::ConnectionBrokenAdvice);
    alerts.answers = true;
    EXPECT_EQ(alerts.take().contains(textOf(Text::KeyWasLost)), isButton);
  }
}

// When the first time takes long. Who has seen its end at once means the next order.
TEST_F(BookSelectionTest, WhoSelectsAndCancelsTheLatestOrderTwiceInARowCancelsNoOther) {
  platform::TestClock clock;
  AlertWatch alerts;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  addOrder(4, 'B', 301);
  openBook();
  const auto cancelled = [this] {
    return XmlNode::parse(QString::fromStdString(takeRequest("ORDERS_REQUEST_CANCEL")));
  };
  const auto cancel = [&](std::chrono::milliseconds look) {
    book->SelectLatestWorkingOrder();
    clock.advance(look);
    press(Qt::Key_F4);
    return cancelled().attr("OrderNo");
  };
  const auto end = [&](int number, std::chrono::milliseconds after) {
    clock.advance(after);
    pushOrder("PUSH_ORD_MOD_APP", number, "Status='402'");
    clock.advance(200ms);
  };
  EXPECT_EQ(cancel(0ms), u"4");
  EXPECT_EQ(cancel(300ms), QString());
  EXPECT_TRUE(QToolTip::text().contains(textOf(Text::OrderIsBeingCancelled)));
  end(4, 0ms);
  EXPECT_EQ(cancel(0ms), u"3");
  end(3, 900ms);
  EXPECT_EQ(cancel(300ms), u"2") << "they have seen which one is selected";
  EXPECT_EQ(alerts.take(), QStringList());
  end(2, 900ms);
  EXPECT_EQ(cancel(0ms), QString());
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::OrderHasEnded)));
}

TEST_F(BookSelectionTest, AKeyForAnOrderThatHasEndedSinceItWasSelectedSaysSo) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;F9,MODIFYINCSPD;");
  openBook();
  book->SelectLatestWorkingOrder();
  ASSERT_EQ(grid->selectedRecord(), &order(3));
  pushOrder("PUSH_ORD_MOD_APP", 3, "Status='402'");
  for (const auto& [key, text] :
       {std::pair(Qt::Key_F4, Text::OrderNotCancellable), {Qt::Key_F9, Text::OrderNoLongerAllows}}) {
    press(key);
    EXPECT_TRUE(QToolTip::text().contains(textOf(text))) << QToolTip::text().toStdString();
  }
}

// Another tab is open, or a filter is set.
TEST_F(BookSelectionTest, WhoSelectsTheLatestWhereItIsNotListedCancelsNoOlderOrderWithoutAWord) {
  platform::TestClock clock;
  AlertWatch alerts;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  openBook();
  showQueue();
  const auto cancel = [&](std::chrono::milliseconds look) {
    book->SelectLatestWorkingOrder();
    clock.advance(look);
    app.mainFrame().activateWindow();  // an alert may have had the keyboard
    EXPECT_TRUE(waitFor([this] { return app.mainFrame().isActiveWindow(); }));
    press(Qt::Key_F4);
    return XmlNode::parse(QString::fromStdString(takeRequest("ORDERS_REQUEST_CANCEL"))).attr("OrderNo");
  };
  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  const auto place = [&](int number) {
    gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='" + QByteArray::number(number) + "'/>";
    pad.send("<ORDERS_CREATE />");
    addOrder(number, 'B', 101);
    answerAll();
  };
  place(4);
  clock.advance(1s);
  EXPECT_EQ(cancel(3s), QString());
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::LastOrderNotInList)));
  EXPECT_EQ(cancel(0s), u"3") << "they know";
  pushOrder("PUSH_ORD_MOD_APP", 3, "Status='402'");
  place(5);
  clock.advance(20s);
  EXPECT_EQ(cancel(400ms), u"2");
  EXPECT_EQ(alerts.take(), QStringList());
}

// As after a cancel, its row is gone.
TEST_F(BookSelectionTest, AKeyForAnOrderThatHasLeftTheListByAFillSaysSo) {
  AlertWatch alerts;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  openBook();
  showQueue();
  clickCell(2, OrderColumn::Symbol);
  pushOrder("PUSH_ORD_MOD_APP", 2, "Status='801'");
  ASSERT_TRUE(waitFor([this] { return grid->rowOf(order(2)) < 0; }));
  press(Qt::Key_F4);
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::OrderHasEnded)));
  EXPECT_EQ(takeRequest("ORDERS_REQUEST_CANCEL"), "");
}

// Nobody waits for a fill.
TEST_F(BookSelectionTest, AfterAFillOnlyALongerLookTellsWhichOrderIsSelected) {
  platform::TestClock clock;
  AlertWatch alerts;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F3,MODIFYPRICE;F4,CANCEL;");
  openBook();
  const struct {
    int filled;
    std::chrono::milliseconds look;
    Qt::Key key;
    bool isTold;
  } cases[] = {{200, 700ms, Qt::Key_F4, false},
               {201, 400ms, Qt::Key_F4, true},
               {202, 2s, Qt::Key_F3, true}};  // what is typed next would be another stock's price
  for (const auto& [filled, look, key, isTold] : cases) {
    arrive(filled, 301);
    pushOrder("PUSH_ORD_MOD_APP", filled, "Status='801'");
    clock.advance(200ms);
    book->SelectLatestWorkingOrder();
    clock.advance(look);
    app.mainFrame().activateWindow();  // an alert may have had the keyboard
    EXPECT_TRUE(waitFor([this] { return app.mainFrame().isActiveWindow(); }));
    press(key);
    EXPECT_EQ(alerts.take(), isTold ? QStringList(textOf(Text::OrderHasEnded)) : QStringList());
    EXPECT_EQ(takeRequest("ORDERS_REQUEST_CANCEL").empty(), isTold);
  }
}

// Without a question, the same keys may be an impatient second press.
TEST_F(BookSelectionTest, WhoHasConfirmedACancelSelectsTheOrderBeforeNext) {
  openBook();
  WatchedRequests changes(app.mainFrame(), RequestSubject::OrderChange);
  changes.send("<ORDERS_REQUEST_CANCEL OrderNo='3' />");
  for (const auto& [confirms, number] : {std::pair("YYY", 2), {"NNN", 3}}) {
    setOption("HV_OPT_CONFIRM_FLAG", confirms);
    book->SelectLatestWorkingOrder();
    EXPECT_EQ(grid->selectedRecord(), &order(number)) << confirms;
  }
}

TEST_F(BookSelectionTest, AnOrderThatIsSelectedByAKeyCanBeRead) {
  for (int i = 10; i < 50; ++i) addOrder(i, 'B', 301);
  openBook();
  CChildFrame& frame = *book->GetParentFrame();
  const int rowHeight = grid->rowHeight(0);
  frame.setPlace(frame.place().adjusted(0, 0, 0, 5 - grid->viewport()->height() % rowHeight));
  const int lowest = grid->rowAt(grid->viewport()->height() - 1);
  grid->choose(lowest);
  EXPECT_LE(grid->rowViewportPosition(lowest) + rowHeight, grid->viewport()->height());
}

TEST_F(BookSelectionTest, AfterAClickOnAButtonTheArrowsGoOnInTheList) {
  openBook();
  select({3});
  grid->setFocus();
  clickButton("Refresh");
  press(Qt::Key_Down);
  EXPECT_EQ(grid->selectedRecord(), &order(2));
}

TEST_F(BookSelectionTest, TheKeyboardOfAButtonThatRestsGoesToTheListAndToNoFilter) {
  openBook();
  select({2});
  button("Cancel").setFocus();
  pushOrder("PUSH_ORD_MOD_APP", 2, "Status='402'");
  ASSERT_TRUE(waitFor([&] { return !button("Cancel").isEnabled(); }));
  EXPECT_EQ(grid->window()->focusWidget(), grid);
}

TEST_F(BookSelectionTest, APriceMovesOneStepForOneOrderAndAtOnceForTheNext) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,MODIFYDECSPD;");
  openBook();
  for (const int number : {2, 2, 3}) {
    select({number});
    press(Qt::Key_F4);
    clock.advance(100ms);
  }
  EXPECT_EQ(gate.namesSent(), QStringList(2, "ORDERS_REQUEST_MODIFY"));
}

TEST_F(BookSelectionTest, WhatEndsAnOrderIsSentOnceUntilItIsAnswered) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  openBook();
  select({2, 3});
  for (int i = 0; i < 3; ++i) {
    clickButton("Cancel");
    clock.advance(2s);
  }
  EXPECT_EQ(gate.namesSent(), QStringList(2, "ORDERS_REQUEST_CANCEL"));
}

TEST_F(BookSelectionTest, AClickThatLeavesTheFilterActsOnNoOrderThatItBringsUp) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  addOrder(4, 'B', 301, "Symbol='00005'");
  openBook();
  select({4});
  for (QComboBox* box : book->findChildren<QComboBox*>()) box->setCurrentText("Symbol");
  auto* code = book->findChild<CSymbolEdit*>();
  code->setFocus();
  type("728");
  clickButton("Cancel");
  EXPECT_EQ(grid->selectedRecord(), nullptr);
  EXPECT_EQ(gate.namesSent(), QStringList());
}

TEST_F(BookSelectionTest, ANewOrderIsSelectedWhenItReachesTheQueueUnlessTheUserHasMovedOn) {
  setOption("HV_OPT_ORD_BOOK_NEW_ORDER_HIGHLIGHT", "Y");
  openBook();
  showQueue();
  const auto queue = [this](int number) {
    pushOrder("PUSH_ORD_QUE", number, "Status='301'");
    awaitList();
  };
  const TypingElsewhere elsewhere(app.mainFrame());
  arrive(7, 201);
  queue(7);
  EXPECT_NE(grid->selectedRecord(), &order(7)) << "it came from another device";

  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  pad.send("<APIREQ API='ORDERS_CREATE'/>");
  arrive(4, 201);
  queue(4);
  EXPECT_EQ(grid->selectedRecord(), &order(4));

  arrive(5, 201);
  select({1});
  queue(5);
  EXPECT_EQ(grid->selectedRecord(), &order(1));

  arrive(6, 101);
  queue(6);
  EXPECT_EQ(grid->selectedRecord(), &order(1)) << "it was held, and may have been released an hour later";
}

// The server places it long after the order that the user has typed last.
TEST_F(BookSelectionTest, TheOtherHalfOfAPairMayBeTheLatestOrderToo) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  openBook();
  showQueue();
  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='4'/>";
  pad.send("<ORDERS_CREATE />");
  addOrder(4, 'B', 301);
  answerAll();
  QByteArray flags(60, 'N');
  flags[24] = 'S';
  flags[30] = 'Y';
  addOrder(5, 'S', 301, "StatusFlag='" + flags + "'");
  ASSERT_TRUE(waitFor([this] { return grid->rowOf(order(5)) >= 0; }));
  clock.advance(20s);
  book->SelectLatestWorkingOrder();
  clock.advance(200ms);
  EXPECT_NE(cancelByKeyAfterAWarning(clock, Text::OrderFromElsewhere).find("\"4\""), std::string::npos);
}

// F10 from the pad means the order that was just placed.
TEST_F(BookSelectionTest, AKeyFromElsewhereHitsNoOlderOrderWhileTheNewOneIsOnAnotherTab) {
  AlertWatch alerts;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_OPT_ORD_BOOK_NEW_ORDER_HIGHLIGHT", "Y");
  openBook();
  showQueue();
  select({2});
  const TypingElsewhere elsewhere(app.mainFrame());
  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  pad.send("<APIREQ API='ORDERS_CREATE'/>");
  arrive(4, 801);
  takeRequest("ORDERS_REQUEST_CANCEL");
  book->InvokeShortCutKey("CANCEL");
  EXPECT_EQ(takeRequest("ORDERS_REQUEST_CANCEL"), "");
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::LastOrderNotInList)));
  clickCell(2, OrderColumn::Symbol);
  book->InvokeShortCutKey("CANCEL");
  EXPECT_NE(takeRequest("ORDERS_REQUEST_CANCEL").find("\"2\""), std::string::npos) << "they have shown it";
}

TEST_F(BookSelectionTest, AKeyFromElsewhereActsInTheBookThatHasSelectedTheNewOrder) {
  app.m_nUserLevel = 2;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_OPT_ORD_BOOK_NEW_ORDER_HIGHLIGHT", "Y");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  addOrder(4, 'B', 601);
  openBook();
  CChildFrame& other = *app.m_orderBooksHK.OpenWindow();
  other.setPlace(book->GetParentFrame()->place().translated(0, 400));
  grid = other.GetActiveView()->findChild<CGridOrderBook*>();
  book = dynamic_cast<OrderBookView*>(other.GetActiveView());
  clickTab(COrders::ExecutedTab);
  EXPECT_EQ(shown(), "4");
  const TypingElsewhere elsewhere(app.mainFrame());
  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  pad.send("<APIREQ API='ORDERS_CREATE'/>");
  placeOrder(5, 'B', 301);
  ASSERT_TRUE(waitFor([&] { return book->newOrder() == OrderChoice::NewOrder::Elsewhere; }));
  settle();
  press(Qt::Key_F4);
  EXPECT_NE(takeRequest("ORDERS_REQUEST_CANCEL").find("\"5\""), std::string::npos);
}

TEST_F(BookSelectionTest, AnOrderFromElsewhereIsNotTakenForTheOneThatIsStillUnanswered) {
  setOption("HV_OPT_ORD_BOOK_NEW_ORDER_HIGHLIGHT", "Y");
  openBook();
  const TypingElsewhere elsewhere(app.mainFrame());
  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  pad.send("<ORDERS_CREATE BuySell='B' Symbol='00728'/>");
  placeOrder(4, 'B', 301);
  placeOrder(5, 'B', 301, "Symbol='00941'");  // at once: the book sees both together
  awaitList();
  EXPECT_EQ(grid->selectedRecord(), &order(4));
  placeOrder(6, 'S', 301);
  awaitList();
  EXPECT_EQ(grid->selectedRecord(), &order(4));
}

TEST_F(BookSelectionTest, ABigOrderThatTheServerHasSplitIsSelectedAsNew) {
  setOption("HV_OPT_ORD_BOOK_NEW_ORDER_HIGHLIGHT", "Y");
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='8'/>";
  openBook();
  const TypingElsewhere elsewhere(app.mainFrame());
  struct : CApiProcessor {
  } pad;
  WatchedRequests orders(pad, RequestSubject::NewOrder);
  orders.send(QStringLiteral("<ORDERS_CREATE />"));
  answerAll();
  for (int part = 8; part <= 10; ++part) placeOrder(part, 'B', 301, "ROrderNo='8'");
  awaitList();
  EXPECT_EQ(grid->selectedRecord(), &order(10));
}

TEST_F(BookSelectionTest, ANewOrderIsNotSelectedBehindADialogThatStandsOverTheBook) {
  setOption("HV_OPT_ORD_BOOK_NEW_ORDER_HIGHLIGHT", "Y");
  openBook();
  select({1});
  grid->setFocus();
  QDialog question(&app.mainFrame());
  question.show();
  ASSERT_TRUE(waitFor([&] { return question.isActiveWindow(); }));
  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  pad.send("<APIREQ API='ORDERS_CREATE'/>");
  arrive(4, 301);
  EXPECT_EQ(grid->selectedRecord(), &order(1)) << "the next key is meant for it";
}

TEST_F(BookSelectionTest, AKeyActsOnNoOrderThatIsOutOfSight) {
  platform::TestClock clock;
  AlertWatch alerts;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  openBook();
  select({2});
  CChildFrame& frame = *book->GetParentFrame();
  const QRect place = frame.place();
  const std::function<void()> hidings[] = {
      [&] { frame.setState(platform::MdiFrame::State::Minimised); }, [&] { frame.setPlace(place.translated(0, 5000)); },
      [&] { frame.setPlace(place.translated(20 - place.right(), 0)); },  // but for a strip
  };
  for (const auto& hide : hidings) {
    hide();
    book->InvokeShortCutKey("CANCEL");
    EXPECT_EQ(gate.namesSent(), QStringList());
    EXPECT_EQ(alerts.take(), QStringList(textOf(Text::OrderWasOutOfSight)));
    EXPECT_TRUE(frame.isActive() && frame.state() == platform::MdiFrame::State::Normal);
    frame.setPlace(place);
    clock.advance(1s);
  }
  book->InvokeShortCutKey("CANCEL");
  EXPECT_EQ(gate.namesSent(), QStringList("ORDERS_REQUEST_CANCEL"));
}

TEST_F(BookSelectionTest, TheNoteThatAnOrderIsShownNowLeavesItInSight) {
  platform::TestClock clock;
  AlertWatch alerts;
  alerts.answers = false;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  app.mainFrame().resize(1280, 720);
  for (int i = 10; i < 50; ++i) addOrder(i, 'B', 301);
  openBook();
  book->GetParentFrame()->setPlace({820, 400, 460, 240});
  select({10});
  grid->scrollToTop();
  CChildFrame& pad = *app.m_windows.open(WindowKind::OrderInputHKG);
  pad.setPlace({QPoint(), pad.place().size()});
  pad.activate();
  settleAll();
  gate.requests.clear();
  book->InvokeShortCutKey("CANCEL");
  EXPECT_EQ(takeRequest("ORDERS_REQUEST_CANCEL"), "");
  clock.advance(1s);
  book->InvokeShortCutKey("CANCEL");
  EXPECT_NE(takeRequest("ORDERS_REQUEST_CANCEL").find("\"10\""), std::string::npos);
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::OrderWasOutOfSight)));
}

TEST_F(BookSelectionTest, WhoGoesOnTypingElsewhereIsToldThatTheirKeyHasOnlyShownTheOrder) {
  platform::TestClock clock;
  AlertWatch alerts;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  for (int i = 10; i < 50; ++i) addOrder(i, 'B', 301);
  openBook();
  select({10});
  grid->scrollToTop();
  CChildFrame& pad = *app.m_windows.open(WindowKind::OrderInputHKG);
  pad.setPlace(pad.place().translated(book->GetParentFrame()->place().bottomLeft()));
  pad.activate();
  settleAll();
  gate.requests.clear();
  book->InvokeShortCutKey("CANCEL");
  EXPECT_TRUE(pad.isActive());
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::OrderWasOutOfSight)));
  EXPECT_FALSE(alerts.stoppedUser);
  EXPECT_EQ(takeRequest("ORDERS_REQUEST_CANCEL"), "");
  clock.advance(1s);
  book->InvokeShortCutKey("CANCEL");
  EXPECT_NE(takeRequest("ORDERS_REQUEST_CANCEL").find("\"10\""), std::string::npos);
  EXPECT_TRUE(pad.isActive());
}

TEST_F(BookSelectionTest, TheNoteThatAsksForAKeyAgainGoesWithThatKey) {
  platform::TestClock clock;
  AlertWatch alerts;
  alerts.answers = false;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  openBook();
  select({2});
  const auto notes = [] {
    return std::ranges::count_if(QApplication::topLevelWidgets(), [](QWidget* window) {
      return window->isVisible() && qobject_cast<MessageDialog*>(window);
    });
  };
  for (int i = 0; i < 2; ++i) {
    book->GetParentFrame()->setState(platform::MdiFrame::State::Minimised);
    book->InvokeShortCutKey("CANCEL");
    EXPECT_EQ(notes(), 1);
    clock.advance(1s);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
  }
  book->InvokeShortCutKey("CANCEL");
  EXPECT_EQ(gate.namesSent(), QStringList("ORDERS_REQUEST_CANCEL"));
  EXPECT_EQ(notes(), 0);
}

TEST_F(BookSelectionTest, NewOrdersStayInSightUntilTheUserHasSelectedOne) {
  openBook();
  const auto isInSight = [&](int number) {
    const int y = grid->rowViewportPosition(grid->rowOf(order(number)));
    return y >= 0 && y < grid->viewport()->height();
  };
  for (int i = 10; i < 50; ++i) addOrder(i, 'B', 301);
  awaitList();
  EXPECT_TRUE(isInSight(49));
  EXPECT_FALSE(isInSight(3));
  clickCell(49, OrderColumn::Symbol);
  for (int i = 50; i < 90; ++i) addOrder(i, 'B', 301);
  awaitList();
  EXPECT_TRUE(isInSight(49));
}

TEST_F(BookSelectionTest, TheOrderThatTheUserHasJustSentIsInSightThoughAnotherIsSelected) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  openBook();
  for (int i = 10; i < 50; ++i) addOrder(i, 'B', 301);
  awaitList();
  const auto isInSight = [&](int number) {
    const int y = grid->rowViewportPosition(grid->rowOf(order(number)));
    return y >= 0 && y < grid->viewport()->height();
  };
  const int lowest = grid->rowAt(grid->viewport()->height() - 1);
  grid->choose(lowest);
  const COrders* selected = grid->selectedRecord();
  const TypingElsewhere elsewhere(app.mainFrame());
  arrive(60, 301);
  EXPECT_FALSE(isInSight(60)) << "it came from another device, and the selected one stays";

  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  pad.send("<APIREQ API='ORDERS_CREATE'/>");
  placeOrder(200, 'B', 301);
  ASSERT_TRUE(waitFor([&] { return grid->rowOf(order(200)) >= 0; }));
  EXPECT_TRUE(isInSight(200));
  EXPECT_EQ(grid->selectedRecord(), selected);

  // Nobody means orders that they can't see, one or several.
  for (const std::initializer_list<int>& orders : {std::initializer_list<int>{10}, {10, 11}}) {
    select(orders);
    grid->scrollToTop();
    gate.requests.clear();
    clickButton("Cancel");
    EXPECT_EQ(gate.namesSent(), QStringList());
    EXPECT_TRUE(isInSight(*std::prev(orders.end())));
    clickButton("Cancel");
    EXPECT_EQ(gate.namesSent().size(), orders.size());
    answerAll();
  }
}

TEST_F(BookSelectionTest, DuringAReloadNoOtherOrderIsSelected) {
  openBook();
  select({2});
  app.m_mainStorage.orders.Clear();
  awaitList();
  ASSERT_TRUE(waitFor([&] { return grid->model()->rowCount() == 1; })) << "old rows go when the list is painted";
  EXPECT_EQ(grid->selectedRecord(), nullptr) << "before the orders are back";
  addOrder(1, 'B', 301);
  awaitList();
  EXPECT_EQ(grid->selectedRecord(), nullptr) << "before that one is";
  addOrder(2, 'B', 301);
  EXPECT_TRUE(waitFor([&] { return grid->selectedRecord() == &order(2); }));
}

TEST_F(BookSelectionTest, OrdersThatWereSelectedTogetherAreSoAfterAReload) {
  openBook();
  select({1, 2});
  app.m_mainStorage.orders.Clear();
  for (const int number : {1, 2, 3}) addOrder(number, 'B', 301);
  const platform::Turn byItself(platform::Turn::Others);
  awaitList();
  EXPECT_TRUE(waitFor([&] { return grid->selectedRecords().size() == 2; }));
}

TEST_F(BookSelectionTest, AProfessionalDeletesADigitOfTheFilterAndNoOrder) {
  app.m_nUserLevel = 2;
  setOption("HV_KEYSTROKE_ORDERBOOK", "Delete,CANCEL;Ctrl+Delete,CANCEL;");
  openBook();
  for (QComboBox* box : book->findChildren<QComboBox*>()) box->setCurrentText("Symbol");
  auto* code = book->findChild<CSymbolEdit*>();
  code->setFocus();
  type("728");
  code->setCursorPosition(0);
  press(Qt::Key_Delete);
  EXPECT_EQ(code->text(), "28");
  press(Qt::Key_Delete, Qt::ControlModifier);
  EXPECT_EQ(code->text(), "");
  EXPECT_TRUE(gate.requests.isEmpty());
}

TEST_F(BookSelectionTest, TheColumnThatCancelsHasRoomToSaySoAndTheStatusToBeRead) {
  app.m_mainStorage.orders.SetGroupingEnabled(true);
  for (int i = 8; i <= 9; ++i) addOrder(i, 'B', 402, "ROrderNo='8' StatusFlag='NNN0" + QByteArray(19, 'N') + "Y'");
  openBook();
  grid->grab();
  for (const int id : {OrderColumn::Cancel, OrderColumn::Status}) {
    const int column = book->FindColumn(id) - 1;
    const int width = grid->columnWidth(column);
    grid->fitColumns();
    EXPECT_GE(width, grid->columnWidth(column)) << id;
  }
}

}  // namespace
