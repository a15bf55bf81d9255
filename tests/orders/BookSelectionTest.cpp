// Which order the next key or click acts on.
#include <QComboBox>
#include <QDialog>
#include <QLabel>
#include <QLineEdit>
#include <QToolTip>

#include "controls/edit/CSymbolEdit.h"
#include "orders/BookFixture.h"
#include "orders/book/OrderColumns.h"
#include "orders/change/OrderDialog.h"
#include "orders/confirm/COrderConfirm.h"
#include "platform/UsersTurn.h"
#include "platform/windows/KeyboardPlace.h"
#include "resources/Text.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/requests/RequestWatch.h"
#include "shell/requests/WatchedRequests.h"
#include "support/AlertWatch.h"
#include "support/Dialogs.h"
#include "support/Listener.h"
#include "trading/OrderOpeners.h"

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
    addOrder(--marker_, 'S', 301);
    ASSERT_TRUE(waitFor([this] { return grid->rowOf(order(marker_)) >= 0; }));
  }
  // Presses the key that cancels, and answers a question as a hand does that is used to one. The number of the order
  // that is cancelled, or "kept" after a question.
  std::string cancelByKey(int answer = Qt::Key_Return) {
    bool isAsked = false;
    QTimer habit;
    QObject::connect(&habit, &QTimer::timeout, [&] {
      auto* question = dynamic_cast<OrderDialog*>(platform::frontDialog());
      if (!question || std::exchange(isAsked, true)) return;
      const auto asksWhich = [](const QLabel* one) {
        return one->isVisible() && one->text() == textOf(Text::IsThisMeant);
      };
      EXPECT_EQ(std::ranges::any_of(question->findChildren<QLabel*>(), asksWhich), !question->isChoiceCertain());
      QTest::keyClick(question->focusWidget(), Qt::Key(answer));
    });
    habit.start(0);
    app.mainFrame().activateWindow();  // a question may have had the keyboard
    EXPECT_TRUE(waitFor([this] { return app.mainFrame().isActiveWindow(); }));
    press(Qt::Key_F4);
    const std::string request = takeRequest("ORDERS_REQUEST_CANCEL");
    if (request.empty()) return isAsked ? "kept" : "";
    return XmlNode::parse(QByteArray::fromStdString(request)).attr("OrderNo").toStdString();
  }

 private:
  int marker_ = 0;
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
  ASSERT_TRUE(waitFor([&] { return !cancel.isEnabled(); }));
  send(QEvent::MouseButtonDblClick, Qt::LeftButton);
  send(QEvent::MouseButtonRelease, {});
  EXPECT_EQ(gate.namesSent(), QStringList("ORDERS_REQUEST_CANCEL"));
}

TEST_F(BookSelectionTest, AnOrderThatHasEndedStaysSelectedAndItsKeyHitsNoOther) {
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  openBook();
  showQueue();
  clickCell(2, OrderColumn::Symbol);
  pushOrder("PUSH_ORD_MOD_APP", 2, "Status='801'");
  awaitList();
  EXPECT_EQ(grid->selectedRecord(), &order(2));
  EXPECT_EQ(cancelByKey(), "");
  EXPECT_TRUE(QToolTip::text().contains(textOf(Text::OrderNotCancellable)));
  press(Qt::Key_Down);
  EXPECT_EQ(cancelByKey(), "1");

  pushOrder("PUSH_ORD_MOD_APP", 1, "Status='801'");
  awaitList();
  select({1, 2});
  AlertWatch alerts;
  EXPECT_EQ(cancelByKey(), "");
  EXPECT_EQ(alerts.take(), QStringList()) << "there is nothing to ask about";
}

TEST_F(BookSelectionTest, OnAnotherTabNoOrderTakesThePlaceOfTheSelectedOne) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  for (int i = 4; i <= 6; ++i) addOrder(i, 'B', 301);
  for (const int number : {6, 4}) {  // the first is selected from the beginning
    openBook();
    showQueue();
    clickTab(BookTab::Whole);
    clickCell(number, OrderColumn::Symbol);
    pushOrder("PUSH_ORD_MOD_APP", number, "Status='801'");
    awaitList();
    showQueue();
    EXPECT_EQ(grid->selectedRecord(), nullptr);
    EXPECT_EQ(cancelByKey(), "");
    clickTab(BookTab::Whole);
    EXPECT_EQ(grid->selectedRecord(), &order(number));
  }
}

TEST_F(BookSelectionTest, AnOrderOfAnEarlierVisitToATabIsCancelledOnlyWhenTheUserSaysSo) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  for (int i = 4; i <= 6; ++i) addOrder(i, 'B', 301);
  openBook();
  showQueue();
  clickCell(5, OrderColumn::Symbol);
  clickTab(BookTab::Whole);
  clickCell(6, OrderColumn::Symbol);
  pushOrder("PUSH_ORD_MOD_APP", 6, "Status='801'");
  awaitList();
  const auto* tabs = book->findChild<CEnTabCtrl*>();
  hands::click(tabs->mapToGlobal(tabs->tabRect(COrders::QueueTab).center()));
  EXPECT_EQ(grid->selectedRecord(), &order(5));
  EXPECT_EQ(cancelByKey(), "kept");
  awaitList();
  EXPECT_EQ(cancelByKey(), "kept") << "new orders make it no surer";
  clickCell(5, OrderColumn::Symbol);
  for (int thereAndBack = 0; thereAndBack < 2; ++thereAndBack) app.mainFrame().SwitchZone();
  settle();
  EXPECT_EQ(cancelByKey(), "5") << "they have selected it, and still see it";
}

// The row that they have aimed at may have gone from there.
TEST_F(BookSelectionTest, AfterAClickBelowAllRowsAnOrderThatTheBookSelectsAgainIsAskedAbout) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  openBook();
  showQueue();
  clickCell(2, OrderColumn::Symbol);
  hands::click(grid->viewport()->mapToGlobal(grid->viewport()->rect().bottomLeft() + QPoint(50, -5)));
  EXPECT_TRUE(grid->selectedRows().empty());
  awaitList();
  EXPECT_EQ(grid->selectedRecord(), &order(2));
  EXPECT_EQ(cancelByKey(), "kept");
}

// The user may think of the order that they have selected in the book of the other zone.
TEST_F(BookSelectionTest, AfterAChangeOfTheZoneARowThatTheBookHasSelectedByItselfIsAskedAbout) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  addOrder(4, 'B', 301);
  openBook();
  ASSERT_EQ(grid->selectedRecord(), &order(4));
  for (int thereAndBack = 0; thereAndBack < 2; ++thereAndBack) app.mainFrame().SwitchZone();
  settle();
  EXPECT_EQ(cancelByKey(), "kept");
  clickCell(4, OrderColumn::Symbol);
  EXPECT_EQ(cancelByKey(), "4");
}

TEST_F(BookSelectionTest, WhereTheKeyForTheBookSelectsAnotherOrderThanTheUserHasTheNextActionAsks) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  openBook();
  clickCell(1, OrderColumn::Symbol);
  for (int i = 0; i < 2; ++i) {
    book->SelectLatestWorkingOrder();
    ASSERT_EQ(grid->selectedRecord(), &order(3));
    EXPECT_EQ(cancelByKey(), "kept");
  }
  clickCell(3, OrderColumn::Symbol);
  EXPECT_EQ(cancelByKey(), "3");
  pushOrder("PUSH_ORD_MOD_APP", 3, "Status='402'");
  clock.advance(1s);
  book->SelectLatestWorkingOrder();
  EXPECT_EQ(cancelByKey(), "2") << "the user's own order has ended";
}

TEST_F(BookSelectionTest, WhoHasReadWhichOrderIsSelectedIsNotAskedAgain) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;F9,MODIFYPRICE;");
  openBook();
  showQueue();  // 3 2 1
  restHands();
  clock.advance(2s);
  const std::function<void()> doubts[] = {
      [&] {  // another row comes under the mouse
        const QPoint place = grid->visualRect(grid->model()->index(grid->rowOf(order(2)), 3)).center();
        pushOrder("PUSH_ORD_MOD_APP", 3, "Status='402'");
        ASSERT_TRUE(waitFor([&] { return clock.advance(40ms), grid->rowOf(order(3)) < 0; }));
        QTest::mouseClick(grid->viewport(), Qt::LeftButton, {}, place);
        ASSERT_EQ(grid->selectedRecord(), &order(1));
      },
      [&] {
        clock.advance(1s);
        book->SelectLatestWorkingOrder();
        ASSERT_EQ(grid->selectedRecord(), &order(2));
      }};
  for (const auto& raise : doubts) {
    raise();
    for (const auto& [looksFor, isCertain] : {std::pair(100ms, false), {700ms, false}, {0ms, true}}) {
      clock.advance(1s);
      std::optional<bool> wasCertain;
      inNextDialog([&, looksFor](QWidget& question) {
        wasCertain = dynamic_cast<OrderDialog&>(question).isChoiceCertain();
        clock.advance(looksFor);
        static_cast<QDialog&>(question).reject();
      });
      app.mainFrame().activateWindow();  // the question before has had the keyboard
      ASSERT_TRUE(waitFor([this] { return app.mainFrame().isActiveWindow(); }));
      press(Qt::Key_F9);
      EXPECT_EQ(wasCertain, isCertain) << looksFor.count();
    }
  }
}

// Rows move under a hand that is on its way from another window.
TEST_F(BookSelectionTest, WhoReachesForAnOrderWhereAnotherHasJustStoodIsAskedWhateverTheOptionsSay) {
  platform::TestClock clock;
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  for (int i = 4; i <= 9; ++i) addOrder(i, 'B', 301);
  openBook();
  showQueue();  // 9 8 7 6 5 4 3 2 1
  for (const auto& [options, gone, meant] : {std::tuple("NNN", 9, 7), {"YYY", 8, 6}}) {
    SCOPED_TRACE(options);
    setOption("HV_OPT_CONFIRM_FLAG", options);
    grid->clearSelection();
    restHands();
    clock.advance(2s);
    const QPoint place = grid->visualRect(grid->model()->index(grid->rowOf(order(meant)), 3)).center();
    pushOrder("PUSH_ORD_MOD_APP", gone, "Status='402'");
    ASSERT_TRUE(waitFor([&] { return clock.advance(40ms), grid->rowOf(order(gone)) < 0; }));
    QTest::mouseClick(grid->viewport(), Qt::LeftButton, {}, place);
    ASSERT_EQ(grid->selectedRecord(), &order(meant - 1));
    for (int i = 0; i < 2; ++i) EXPECT_EQ(cancelByKey(), "kept");
    clickCell(meant, OrderColumn::Symbol);
    clock.advance(platform::kTimeToReach);
    clickCell(meant - 1, OrderColumn::Symbol);
    EXPECT_EQ(cancelByKey(), std::to_string(meant - 1)) << "they have seen which it is";
  }
}

// F5 follows at once.
TEST_F(BookSelectionTest, ACopyOfAnOrderWhereAnotherHasJustStoodIsShownBeforeItLeaves) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  bindKey("F5", "ORDERBUY");
  orderOpeners().onSessionStart();
  openBook();
  showQueue();  // 3 2 1
  restHands();
  clock.advance(2s);
  for (const bool hasMoved : {false, true}) {
    SCOPED_TRACE(hasMoved);
    const int copy = book->FindColumn(OrderColumn::Copy) - 1;
    const QPoint place = grid->visualRect(grid->model()->index(1, copy)).center();
    if (hasMoved) {
      pushOrder("PUSH_ORD_MOD_APP", 3, "Status='402'");
      ASSERT_TRUE(waitFor([&] { return clock.advance(40ms), grid->rowOf(order(3)) < 0; }));
    }
    QTest::mouseClick(grid->viewport(), Qt::LeftButton, {}, place);
    settleAll();
    bool isShown = false;
    inNextDialog([&](QWidget& confirmation) {
      isShown = dynamic_cast<COrderConfirm*>(&confirmation);
      static_cast<QDialog&>(confirmation).reject();
    });
    press(Qt::Key_F5);
    EXPECT_EQ(isShown, hasMoved);
    EXPECT_EQ(takeRequest("ORDERS_CREATE").empty(), hasMoved);
    settleAll();
    restHands();
    clock.advance(5s);
  }
}

TEST_F(BookSelectionTest, AQuestionAboutSeveralOrdersSaysFirstWhatBecomesOfThem) {
  platform::TestClock clock;
  AlertWatch alerts;
  alerts.confirms = false;
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  openBook();
  showQueue();  // 3 2 1
  grid->clearSelection();
  restHands();
  clock.advance(2s);
  const auto placeOf = [this](int row) { return grid->visualRect(grid->model()->index(row, 3)).center(); };
  pushOrder("PUSH_ORD_MOD_APP", 3, "Status='402'");
  ASSERT_TRUE(waitFor([&] { return clock.advance(40ms), grid->rowOf(order(3)) < 0; }));
  QTest::mouseClick(grid->viewport(), Qt::LeftButton, {}, placeOf(0));
  QTest::mouseClick(grid->viewport(), Qt::LeftButton, Qt::ShiftModifier, placeOf(1));
  press(Qt::Key_F4);
  const QStringList lines = alerts.take().join(u'\n').split(u'\n');
  EXPECT_EQ(lines.size(), 3) << "and names them";
  EXPECT_EQ(lines[0], textOf(Text::ConfirmCancelSelected));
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
    clock.advance(platform::kTimeToReach);  // they see which ones have come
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
    restHands();
    pass();
    EXPECT_EQ(shown(), "");
  }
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
  settle();
  EXPECT_TRUE(alerts.take().isEmpty()) << "the book shows it";
  clock.advance(1s);
  addOrder(200, 'B', 301);  // by another device
  clock.advance(1s);
  ASSERT_TRUE(waitFor([this] { return grid->rowOf(order(200)) >= 0; }));
  book->SelectLatestWorkingOrder();
  EXPECT_EQ(grid->selectedRecord(), &order(9));
}

TEST_F(BookSelectionTest, AKeyForAnOrderThatHasEndedSinceItWasSelectedSaysSo) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;F7,RELEASE;F9,MODIFYINCSPD;");
  openBook();
  book->SelectLatestWorkingOrder();
  ASSERT_EQ(grid->selectedRecord(), &order(3));
  pushOrder("PUSH_ORD_MOD_APP", 3, "Status='402'");
  const Listener reader;
  for (const auto& [key, text] : {std::pair(Qt::Key_F7, Text::OrderNoLongerAllows),
                                  {Qt::Key_F4, Text::OrderNotCancellable},
                                  {Qt::Key_F9, Text::OrderNoLongerAllows}}) {
    press(key);
    EXPECT_TRUE(QToolTip::text().contains(textOf(text))) << QToolTip::text().toStdString();
    EXPECT_EQ(reader.heard.value(reader.heard.size() - 1), textOf(text));
  }
  grid->choice().loseClick();
  press(Qt::Key_F4);
  EXPECT_TRUE(QToolTip::text().contains(orderAndPrice(order(3)))) << "they may have clicked on another order";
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
  select({3});
  clickButton("Cancel");
  EXPECT_TRUE(QToolTip::text().contains(textOf(Text::OrderIsBeingCancelled))) << qPrintable(QToolTip::text());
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

// Leaving the filter's field applies the filter, and so moves the rows under the very click that has left it.
TEST_F(BookSelectionTest, AClickThatBringsUpAnotherOrderByTheFilterAsksBeforeItActs) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  for (const int number : {4, 5, 6}) addOrder(number, 'B', 301, "Symbol='00005'");
  openBook();
  showQueue();  // 6 5 4 3 2 1
  for (QComboBox* box : book->findChildren<QComboBox*>()) box->setCurrentText("Symbol");
  book->findChild<CSymbolEdit*>()->setFocus();
  type("728");
  const int cancel = book->FindColumn(OrderColumn::Cancel) - 1;
  const QPoint at =
      grid->viewport()->mapTo(&app.mainFrame(), grid->visualRect(grid->model()->index(1, cancel)).center());
  QCursor::setPos(app.mainFrame().mapToGlobal(at));
  QTest::mouseMove(app.mainFrame().windowHandle(), at);
  bool isAsked = false;
  inNextDialog([&](QWidget& question) {
    isAsked = dynamic_cast<OrderDialog*>(&question);
    QTest::keyClick(question.focusWidget(), Qt::Key_Return);
  });
  QTest::mouseClick(app.mainFrame().windowHandle(), Qt::LeftButton, {}, at);
  EXPECT_TRUE(isAsked);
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
  TypingElsewhere elsewhere(app.mainFrame().desktop());
  arrive(4, 201);
  queue(4);
  EXPECT_NE(grid->selectedRecord(), &order(4)) << "it came from another device";

  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  pad.send("<APIREQ API='ORDERS_CREATE'/>");
  arrive(5, 201);
  queue(5);
  EXPECT_EQ(grid->selectedRecord(), &order(5));

  arrive(6, 201);
  select({1});
  queue(6);
  EXPECT_EQ(grid->selectedRecord(), &order(1));

  arrive(7, 101);
  queue(7);
  EXPECT_EQ(grid->selectedRecord(), &order(1)) << "it was held, and may have been released an hour later";

  const AlertWatch alerts;
  gate.answers["ORDERS_CREATE"] = "<ERRORS><ROW ErrNo='1' ErrDesc='No'/></ERRORS>";
  pad.send("<ORDERS_CREATE />");
  clickCell(2, OrderColumn::Symbol);
  elsewhere.setFocus();
  answerAll();
  awaitList();
  EXPECT_EQ(grid->selectedRecord(), &order(2)) << "the one before is not new again";
}

TEST_F(BookSelectionTest, AKeyForTheNewOrderHitsNoOlderOne) {
  setOption("HV_OPT_ORD_BOOK_NEW_ORDER_HIGHLIGHT", "Y");
  openBook();
  showQueue();
  select({2});
  const TypingElsewhere elsewhere(app.mainFrame().desktop());
  const auto cancel = [this] {
    AlertWatch alerts;
    QTimer::singleShot(0, [] {
      if (auto* question = qobject_cast<QDialog*>(platform::frontDialog())) question->reject();
    });
    book->InvokeShortCutKey("CANCEL");
    return XmlNode::parse(QByteArray::fromStdString(takeRequest("ORDERS_REQUEST_CANCEL"))).attr("OrderNo");
  };
  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  for (const auto& [number, status] : {std::pair(4, 301), {5, 801}}) {
    pad.send("<APIREQ API='ORDERS_CREATE'/>");
    EXPECT_EQ(cancel(), "") << "it is on its way";
    arrive(number, status);
    EXPECT_EQ(cancel(), status == 301 ? "4" : "") << "or on another tab";
  }
  platform::TestClock clock;
  clock.advance(platform::kTimeToReach);  // the new order has moved the others
  clickCell(2, OrderColumn::Symbol);
  pad.send("<ORDERS_CREATE />");
  gate.answers["ORDERS_CREATE"] = "<ERROR ErrNo='1' ErrDesc='no credit'/>";
  answerAll();
  EXPECT_EQ(cancel(), "") << "nobody can have seen that it was refused";
  clock.advance(platform::kTimeToReach);
  EXPECT_EQ(cancel(), "2");
}

// The new order takes the selection a moment later: "can no longer be cancelled" would be read as if it were about
// that.
TEST_F(BookSelectionTest, AKeyForTheNewOrderThatFindsOneThatHasEndedSaysThatTheNewOneHasNotCome) {
  setOption("HV_OPT_ORD_BOOK_NEW_ORDER_HIGHLIGHT", "Y");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  addOrder(4, 'B', 402);
  openBook();
  select({4});
  const TypingElsewhere elsewhere(app.mainFrame().desktop());
  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  pad.send("<APIREQ API='ORDERS_CREATE'/>");
  book->InvokeShortCutKey("CANCEL");
  EXPECT_TRUE(QToolTip::text().contains(textOf(Text::LastOrderOnItsWay))) << qPrintable(QToolTip::text());
}

TEST_F(BookSelectionTest, WhoSelectsTheLatestWhereItIsNotListedHasNoneSelected) {
  AlertWatch alerts;
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  openBook();
  showQueue();
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='4'/>";
  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  pad.send("<ORDERS_CREATE />");
  addOrder(4, 'B', 101);
  answerAll();
  book->SelectLatestWorkingOrder();
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(cancelByKey(), "");
    EXPECT_EQ(alerts.take(), QStringList(textOf(Text::NoOrderSelected)));
    awaitList();
  }
}

TEST_F(BookSelectionTest, AKeyFromElsewhereActsInTheBookThatHasSelectedTheNewOrder) {
  app.m_nUserLevel = 2;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_OPT_ORD_BOOK_NEW_ORDER_HIGHLIGHT", "Y");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,CANCEL;");
  addOrder(4, 'B', 601);
  const OrderBookView* first = openBook();
  CChildFrame& other = *app.m_orderBooksHK.OpenWindow();
  other.setPlace(book->GetParentFrame()->place().translated(0, 400));
  grid = other.GetActiveView()->findChild<CGridOrderBook*>();
  book = dynamic_cast<OrderBookView*>(other.GetActiveView());
  clickTab(COrders::ExecutedTab);
  EXPECT_EQ(shown(), "4");
  const TypingElsewhere elsewhere(app.mainFrame().desktop());
  WatchedRequests pad(app.mainFrame(), RequestSubject::NewOrder);
  pad.send("<APIREQ API='ORDERS_CREATE'/>");
  placeOrder(5, 'B', 301);
  ASSERT_TRUE(waitFor([&] { return !first->awaitsNewOrder(); }));
  press(Qt::Key_F4);
  EXPECT_NE(takeRequest("ORDERS_REQUEST_CANCEL").find("\"5\""), std::string::npos);
}

TEST_F(BookSelectionTest, AnOrderFromElsewhereIsNotTakenForTheOneThatIsStillUnanswered) {
  setOption("HV_OPT_ORD_BOOK_NEW_ORDER_HIGHLIGHT", "Y");
  openBook();
  const TypingElsewhere elsewhere(app.mainFrame().desktop());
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
  const TypingElsewhere elsewhere(app.mainFrame().desktop());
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

  // Only its title lies on the desktop: what the first press has shown, the second reaches.
  frame.setPlace({QPoint(0, app.mainFrame().desktop().sight().bottom() - 40), place.size()});
  settleAll();
  book->InvokeShortCutKey("CANCEL");
  EXPECT_EQ(gate.namesSent(), QStringList());
  clock.advance(1s);
  book->InvokeShortCutKey("CANCEL");
  EXPECT_EQ(gate.namesSent(), QStringList("ORDERS_REQUEST_CANCEL"));
}

TEST_F(BookSelectionTest, AnOrderThatTheWindowInUseCoversIsShownByTheFirstPress) {
  platform::TestClock clock;
  AlertWatch alerts;
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  openBook();
  select({2});
  CChildFrame& inUse = *app.m_windows.openOrRaise(WindowKind::AIOrdersController);
  inUse.setPlace(book->GetParentFrame()->place());
  inUse.activate();
  settleAll();
  gate.requests.clear();
  book->InvokeShortCutKey("CANCEL");
  EXPECT_EQ(gate.namesSent(), QStringList());
  EXPECT_EQ(alerts.take(), QStringList(textOf(Text::OrderWasOutOfSight)));
  clock.advance(1s);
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
    return std::ranges::count_if(QApplication::allWidgets(), [](QWidget* window) {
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
  const TypingElsewhere elsewhere(app.mainFrame().desktop());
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
