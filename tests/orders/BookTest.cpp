#include <QLineEdit>
#include <QMenu>
#include <QScrollBar>
#include <QToolTip>

#include <set>

#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "controls/tab/CEnTabCtrl.h"
#include "core/AppMessages.h"
#include "orders/BookFixture.h"
#include "orders/book/OrderColumns.h"
#include "orders/change/ChangeRequests.h"
#include "resources/Text.h"
#include "shell/frame/CMainFrame.h"
#include "shell/requests/WatchedRequests.h"
#include "shell/windows/Broadcast.h"
#include "support/AlertWatch.h"
#include "support/Listener.h"
#include "trading/OrderOpeners.h"

using namespace std::chrono_literals;

namespace {

enum { Whole, Queue, Executed, Hidden, Custom, Alert, Member };

class BookTest : public BookFixture {
 protected:
  std::string textOf(int number, int column) {
    return book->GetCellText(order(number), book->FindColumn(column)).toStdString();
  }
  // What was sent, with the order that it is about: "REQUEST_CANCEL 1".
  QStringList actions() const {
    QStringList list;
    for (const QString& request : gate.requests)
      if (request.startsWith(u"<ORDERS_"))
        list << request.section(u' ', 0, 0).section(u'_', 1) + u' ' + request.section(u'"', 1, 1);
    return list;
  }
  std::string alertTab() const { return book->findChild<CEnTabCtrl*>()->tabText(Alert).toStdString(); }
  void showButtons(bool shown = true) {
    for (QAbstractButton* button : book->findChildren<QAbstractButton*>())
      if (button->accessibleName() == (shown ? u"Show Buttons" : u"Hide Buttons")) return button->click();
  }
};

TEST_F(BookTest, TabsShowWhatTheyAreNamedAfter) {
  app.m_mainStorage.accounts.SetSetting("HV_ORDER_BOOK_STAUTS_FILTER", "NNNNYNNNNY");  // cancelled and next open
  addOrder(1, 'B', 301);
  addOrder(2, 'S', 301, "ControlFlag='NNNY'");
  addOrder(3, 'B', 601);
  addOrder(4, 'S', 801);
  addOrder(5, 'B', 402);
  addOrder(6, 'B', 101);
  addOrder(7, 'B', 101, "StatusFlag='NNNNNNNNNNNNNNH'");  // held
  addOrder(8, 'B', 999);                                  // a status that this version does not know
  addOrder(9, 'B', 301, "Exchange='USEX'");
  openBook();
  const std::pair<int, const char*> tabs[] = {
      {Whole, "8 7 6 5 4 3 1"}, {Queue, "8 3 2 1"}, {Executed, "8 4 3"}, {Hidden, "2"}, {Custom, "8 6 5"}, {Alert, ""}};
  for (const auto& [tab, numbers] : tabs) {
    clickTab(tab);
    EXPECT_EQ(shown(), numbers) << tab;
  }
}

TEST_F(BookTest, InSimplifiedChineseItCancelsByTheWordOfItsDialogs) {
  app.m_pLogonInfo->Language = 2;
  addOrder(1, 'B', 402);
  openBook();
  QStringList words{QString::fromStdString(textOf(1, OrderColumn::Status))};
  for (const QPushButton* button : book->findChildren<QPushButton*>()) words << button->text();
  for (int column = 0; column < grid->model()->columnCount(); ++column)
    words << grid->model()->headerData(column, Qt::Horizontal).toString();
  EXPECT_EQ(words.filter(QStringLiteral("取消")), QStringList());
  EXPECT_EQ(words.filter(QStringLiteral("撤单")).size(), 3) << words.join(u' ').toStdString();
}

TEST_F(BookTest, WhatIsSelectedStaysSoOnAnotherTabThatHasItAndElseEachRemembersItsOwn) {
  for (int i = 1; i <= 4; ++i) addOrder(i, 'B', 301);
  addOrder(5, 'B', 801);
  openBook();
  EXPECT_EQ(grid->selectedRecord(), &order(5));
  clickTab(Queue);
  EXPECT_EQ(grid->selectedRecord(), &order(4));
  select({3});
  clickTab(Whole);
  EXPECT_EQ(grid->selectedRecord(), &order(3));
  select({2});
  clickTab(Queue);
  EXPECT_EQ(grid->selectedRecord(), &order(2));
  clickTab(Whole);
  select({5});
  clickTab(Queue);
  EXPECT_EQ(grid->selectedRecord(), &order(2));
}

TEST_F(BookTest, AFilterThatIsChosenByKeysTakesTheValueThatIsTypedNext) {
  addOrder(1, 'B', 301, "Symbol='00005' Price='60' OrderQty='400'");
  addOrder(2, 'S', 301, "Symbol='00728' Price='41.25'");
  openBook();
  showButtons();
  const auto boxes = book->findChildren<QComboBox*>();
  for (const auto& [list, downs, value, left] : {std::tuple(0, 2, "728", "2"), {4, 1, "41.25", "2"}}) {
    boxes[list]->setFocus();
    boxes[list]->showPopup();
    for (int i = 0; i < downs; ++i) hands::hold(Qt::Key_Down, 0);
    hands::hold(Qt::Key_Return, 0, "\r");
    type(value);
    press(Qt::Key_Return);
    EXPECT_EQ(shown(), left) << value;
    clickButton("");  // the one with the cross clears
    EXPECT_EQ(shown(), "2 1");
  }
}

TEST_F(BookTest, TheFilterNarrowsTheListDown) {
  setOption("HV_OPT_NO_AUTO_SORT_ORDERBOOK", "Y");  // the rows of one filter keep no places under the next
  addOrder(1, 'B', 301, "Symbol='00005' Price='0' OrderQty='400'");
  addOrder(2, 'S', 301, "Symbol='00728' Price='41.25'");
  addOrder(3, 'B', 301, "Symbol='600519' Exchange='SSE' Price='1700'");
  openBook();
  showButtons();
  const auto boxes = book->findChildren<QComboBox*>();
  auto* subject = boxes[0];
  auto* sign = boxes[1];
  auto* figure = boxes[4];
  auto* comparison = boxes[5];
  auto* code = book->findChild<CSymbolEdit*>();
  auto* value = book->findChild<CFloatEdit*>();

  subject->setCurrentText("Symbol");
  code->setFocus();
  type("5x");
  press(Qt::Key_Return);
  EXPECT_EQ(shown(), "1");
  EXPECT_EQ(code->text(), "00005");
  EXPECT_FALSE(code->hasFocus()) << "Enter moves on";
  sign->setCurrentText("<>");
  EXPECT_EQ(shown(), "3 2");
  subject->setCurrentText("Buy/Sell");
  boxes[2]->setCurrentText("Buy");
  EXPECT_EQ(shown(), "3 1");
  subject->setCurrentText("Exchange");
  boxes[3]->setCurrentText("SSE");
  EXPECT_EQ(shown(), "3");

  clickButton("");  // the one with the cross clears
  EXPECT_EQ(shown(), "3 2 1");
  figure->setCurrentText("Price");
  EXPECT_EQ(shown(), "3 2 1");
  comparison->setCurrentText(">");
  EXPECT_EQ(shown(), "3 2");
  comparison->setCurrentText("=");
  value->setFocus();
  type("41.25");
  press(Qt::Key_Return);
  EXPECT_EQ(shown(), "2");
  value->setFocus();
  type("41.3");
  press(Qt::Key_Return);
  EXPECT_EQ(shown(), "");
  app.m_mainStorage.AllLoaded = true;
  EXPECT_EQ(grid->whyEmpty(), "No order passes the filter.");
  showButtons(false);
  EXPECT_EQ(shown(), "3 2 1") << "nothing says that there is a filter";
  showButtons();
  EXPECT_EQ(shown(), "");
}

TEST_F(BookTest, OrdersAreFollowedWithoutLosingTheUsersPlace) {
  for (int i = 1; i <= 3; ++i) addOrder(i, 'B', 301);
  openBook();
  select({1, 2});
  placeOrder(4, 'S', 201);
  pushOrder("PUSH_ORD_FIL", 3, "Status='601' CumQty='1500' LeaveQty='500' OrderQty='2000' Price='41.25'");
  EXPECT_TRUE(waitFor([&] { return shown() == "4 3 2 1"; }));
  EXPECT_EQ(textOf(3, OrderColumn::FillQuantity), "1,500");
  EXPECT_EQ(grid->selectedRecords(), (std::vector{&order(2), &order(1)})) << "what the next key acts on";

  clickTab(Queue);
  select({3});
  pushOrder("PUSH_ORD_FIL", 3, "Status='801' CumQty='2000' LeaveQty='0' OrderQty='2000' Price='41.25'");
  EXPECT_TRUE(waitFor([&] { return textOf(3, OrderColumn::FillQuantity) == "2,000"; }));
  EXPECT_EQ(shown(), "3 2 1") << "as long as they are here";
  restHands();
  EXPECT_TRUE(waitFor([&] { return shown() == "2 1"; }));

  setOption("HV_OPT_ORD_BOOK_NEW_ORDER_HIGHLIGHT", "Y");
  placeOrder(5, 'S', 301);
  EXPECT_TRUE(waitFor([&] { return grid->rowOf(order(5)) >= 0; }));
  EXPECT_NE(grid->selectedRecord(), &order(5)) << "the user is at work in this list";
}

TEST_F(BookTest, AScreenReaderHearsWhatBecomesOfAnOrder) {
  addOrder(1, 'B', 301);
  openBook();
  app.m_orderBooksHK.OpenWindow();  // another book, which gets the same changes
  const Listener reader;
  const auto hears = [&](const char* words) {
    return waitFor([&] { return !reader.heard.isEmpty() && reader.heard.back() == QLatin1String(words); });
  };
  placeOrder(2, 'S', 301);
  EXPECT_TRUE(hears("QUEUED Sell 00728 2,000 @ 41.250")) << qPrintable(reader.heard.join(u'|'));
  clickTab(Queue);  // which an order leaves when it is filled
  const struct {
    const char *push, *attributes, *heard;
  } changes[] = {
      {"PUSH_ORD_FIL", "Status='601' CumQty='500' LeaveQty='1500' OrderQty='2000' Price='41.25' ExecutedPrice='41.3'",
       "PEX Sell 00728 500 @ 41.300, Leave Qty 1,500 @ 41.250"},
      {"PUSH_ORD_MOD_APP", "Status='622' CumQty='500' LeaveQty='1500' OrderQty='2000' Price='41.2'",
       "PEX Sell 00728 500 @ 41.300, Leave Qty 1,500 @ 41.200"},
      // The rest is cancelled: the server then says that the order is filled, and had this quantity.
      {"PUSH_ORD_MOD_APP", "Status='801' CumQty='500' LeaveQty='0' OrderQty='500' Price='41.2'",
       "CANCELLED Sell 00728 1,500 @ 41.200, Fill Qty 500 @ 41.300"},
  };
  for (const auto& [push, attributes, heard] : changes) {
    pushOrder(push, 2, attributes);
    EXPECT_TRUE(hears(heard)) << qPrintable(reader.heard.join(u'|'));
  }
  pushOrder("PUSH_ORD_FIL", 1,
            "Status='801' CumQty='2000' LeaveQty='0' OrderQty='2000' Price='41.25' ExecutedPrice='41.2'");
  EXPECT_TRUE(hears("FEX Buy 00728 2,000 @ 41.200")) << qPrintable(reader.heard.join(u'|'));
  settle();
  EXPECT_EQ(reader.heard.size(), 5) << "each change once";
}

TEST_F(BookTest, ANewOrderLeavesTheViewWhereTheUserHasPutIt) {
  for (int i = 100; i < 160; ++i) addOrder(i, 'B', 301);
  openBook();
  grid->choose(50);
  grid->verticalScrollBar()->setValue(0);
  grid->horizontalScrollBar()->setValue(300);
  placeOrder(160, 'S', 201);
  ASSERT_TRUE(waitFor([&] { return grid->rowOf(order(160)) == 0; }));
  settle();
  EXPECT_EQ(grid->verticalScrollBar()->value(), 0);
  EXPECT_EQ(grid->horizontalScrollBar()->value(), 300);
}

TEST_F(BookTest, ButtonsFollowTheSelectedOrder) {
  for (int i = 1; i <= 2; ++i) addOrder(i, 'B', 301);
  openBook();
  select({1});
  EXPECT_TRUE(button("Modify").isEnabled());
  pushOrder("PUSH_ORD_FIL", 1, "Status='801' CumQty='2000' OrderQty='2000'");
  EXPECT_TRUE(waitFor([&] { return !button("Modify").isEnabled() && !button("Cancel").isEnabled(); }));
  EXPECT_TRUE(button("Hidden").isEnabled());

  select({1, 2});
  EXPECT_TRUE(button("Cancel").isEnabled()) << "one of them can be";
  EXPECT_FALSE(button("Release").isEnabled()) << "none is held";
}

TEST_F(BookTest, TheMenuOfAnOrderGoesWithIt) {
  for (int i = 1; i <= 3; ++i) addOrder(i, 'B', 301);
  openBook();
  clickTab(Queue);
  select({2});
  emit grid->menuRequested(grid->rowOf(order(2)), OrderColumn::Symbol, {});
  const QPointer<QMenu> menu = grid->findChild<QMenu*>();
  restHands();
  pushOrder("PUSH_ORD_FIL", 3, "Status='801' CumQty='2000' OrderQty='2000'");
  ASSERT_TRUE(waitFor([&] { return shown() == "2 1"; }));
  ASSERT_TRUE(menu && menu->isVisible());
  pushOrder("PUSH_ORD_FIL", 2, "Status='801' CumQty='2000' OrderQty='2000'");
  ASSERT_TRUE(waitFor([&] { return shown() == "1"; }));
  EXPECT_FALSE(menu && menu->isVisible()) << "its Cancel would hit another order";
}

TEST_F(BookTest, RowsStayWhereTheyAreWhenTheUserWantsThat) {
  setOption("HV_OPT_NO_AUTO_SORT_ORDERBOOK", "Y");
  for (int i = 1; i <= 3; ++i) addOrder(i, 'B', 301, "Price='" + QByteArray::number(10 - i) + "'");
  openBook();
  EXPECT_EQ(shown(), "3 2 1");
  grid->sortBy(OrderColumn::Price, Qt::DescendingOrder);
  for (const int tab : {Queue, Whole}) {
    clickTab(tab);
    EXPECT_EQ(shown(), "1 2 3");
  }
  placeOrder(4, 'B', 301, "Price='8.5'");
  EXPECT_TRUE(waitFor([&] { return shown() == "4 1 2 3"; }));
  clickCell(2, OrderColumn::Symbol);
  for (const auto& [number, rows] : {std::pair(5, "4 1 2 3 5"), {6, "4 1 2 3 5 6"}}) {
    placeOrder(number, 'B', 301);
    EXPECT_TRUE(waitFor([&, rows] { return shown() == rows; })) << "new ones come last as long as a hand is there";
  }
  restHands();
  EXPECT_TRUE(waitFor([&] { return shown() == "6 5 4 1 2 3"; })) << shown();
}

TEST_F(BookTest, TheOrderOfATabDoesNotDependOnTheOneBefore) {
  setOption("HV_OPT_NO_AUTO_SORT_ORDERBOOK", "Y");
  for (int i = 1; i <= 5; ++i) addOrder(i, 'B', i % 2 ? 801 : 301);
  openBook();
  for (const auto& [tab, rows] : {std::pair(Queue, "4 2"), {Whole, "5 4 3 2 1"}, {Executed, "5 3 1"}}) {
    clickTab(tab);
    EXPECT_EQ(shown(), rows);
  }
  clickTab(Whole);
  EXPECT_EQ(shown(), "5 4 3 2 1");
}

TEST_F(BookTest, ALongListStaysWhereItIsWhenRowsShallKeepTheirPlaces) {
  for (int i = 10; i <= 60; ++i) addOrder(i, 'B', 301);
  openBook();
  placeOrder(61, 'B', 301);
  ASSERT_TRUE(waitFor([&] { return grid->rowOf(order(61)) == 0; }));
  grid->choose(1);
  setOption("HV_OPT_NO_AUTO_SORT_ORDERBOOK", "Y");
  ASSERT_TRUE(waitFor([&] { return grid->sortId() < 0; }));
  EXPECT_EQ(grid->rowAt(0), grid->rowOf(order(61)));
}

TEST_F(BookTest, ButtonsInTheRowStepThePriceOnceInAWhile) {
  platform::TestClock clock;
  addOrder(1, 'B', 301);
  addOrder(2, 'S', 801);
  openBook();
  clickCell(1, OrderColumn::PriceUp);
  EXPECT_NE(takeRequest("ORDERS_REQUEST_MODIFY").find(R"(OrderNo="1" Qty="2000" Price="41.3000")"), std::string::npos);
  clickCell(1, OrderColumn::PriceUp);
  clickCell(2, OrderColumn::PriceDown);
  EXPECT_EQ(takeRequest("ORDERS_REQUEST_MODIFY"), "") << "a nervous hand, and an order that is done";
  clock.advance(1001ms);
  clickCell(1, OrderColumn::PriceUp);
  EXPECT_EQ(takeRequest("ORDERS_REQUEST_MODIFY"), "") << "that change still has no answer";
  clock.advance(1001ms);
  clickCell(1, OrderColumn::PriceDown);
  EXPECT_EQ(takeRequest("ORDERS_REQUEST_MODIFY"), "") << "it would start from the price before";
}

TEST_F(BookTest, AStepThatTheLastChangeOfTheOrderHoldsUpSaysSo) {
  addOrder(1, 'B', 301);
  openBook();
  WatchedRequests dialog(app.mainFrame(), RequestSubject::OrderChange);
  dialog.send(*modifyRequest(order(1), {.price = 40}));
  takeRequest("ORDERS_REQUEST_MODIFY");
  clickCell(1, OrderColumn::PriceUp);
  EXPECT_EQ(takeRequest("ORDERS_REQUEST_MODIFY"), "") << "it would start from the old price";
  EXPECT_TRUE(QToolTip::text().contains(app.GetText(Text::OrderIsChanging))) << qPrintable(QToolTip::text());
}

TEST_F(BookTest, KeysStepPriceAndQuantityOfTheSelectedOrder) {
  platform::TestClock clock;
  app.m_mainStorage.accounts.SetSetting(
      "HV_KEYSTROKE_ORDERBOOK", "F1,MODIFYINCSPD;F2,MODIFYDECSPD;F3,MODIFYINCLOT;F4,MODIFYDECLOT;F5,MODBESTBID;");
  app.m_mainStorage.options.LoadFromSettings();
  addOrder(1, 'B', 301);
  addOrder(2, 'B', 601, "OrderQty='1000' CumQty='700' LeaveQty='300'");
  openBook();
  const struct {
    int order;
    Qt::Key key;
    const char* sent;
  } cases[] = {
      {1, Qt::Key_F1, R"(OrderNo="1" Qty="2000" Price="41.3000")"},
      {1, Qt::Key_F2, R"(OrderNo="1" Qty="2000" Price="41.2000")"},
      {1, Qt::Key_F4, R"(OrderNo="1" Qty="1500" Price="41.2500")"},
      {2, Qt::Key_F4, R"(OrderNo="2" Qty="1000" Price="41.2500")"},  // one lot less has been filled already
      {1, Qt::Key_F3, nullptr},                                      // the server does not allow more
  };
  for (const auto& c : cases) {
    select({c.order});
    press(c.key);
    const std::string request = takeRequest("ORDERS_REQUEST_MODIFY");
    EXPECT_TRUE(c.sent ? request.find(c.sent) != std::string::npos : request.empty()) << request;
    answerAll();
    clock.advance(11s);  // the exchange has not made the change
    QKeyEvent held(QEvent::KeyPress, c.key, Qt::NoModifier, QString(), true);
    QCoreApplication::sendEvent(app.mainFrame().windowHandle(), &held);
    EXPECT_EQ(takeRequest("ORDERS_REQUEST_MODIFY"), "") << "a key that is held steps once";
  }

  for (const int number : {1, 2}) {  // quicker than the price
    select({number});
    press(Qt::Key_F5);
  }
  settleAll();
  const QString moved = gate.requests.join(u'\n');
  EXPECT_TRUE(moved.contains(R"(OrderNo="1" Qty="2000" Price="41.2000")")) << moved.toStdString();
  EXPECT_TRUE(moved.contains(R"(OrderNo="2" Qty="1000" Price="41.2000")")) << moved.toStdString();
}

TEST_F(BookTest, ALateBestPriceUndoesNoLaterChange) {
  app.m_mainStorage.accounts.SetSetting("HV_KEYSTROKE_ORDERBOOK", "F2,MODIFYDECSPD;F5,MODBESTBID;");
  app.m_mainStorage.options.LoadFromSettings();
  addOrder(1, 'B', 301);
  openBook();
  select({1});
  press(Qt::Key_F5);
  press(Qt::Key_F2);
  EXPECT_NE(takeRequest("ORDERS_REQUEST_MODIFY").find(R"(Price="41.2000")"), std::string::npos);
  gate.answers["SYMBOL_GET_MARKETPRICE"] = "<ANSWER Symbol='00728' Exchange='HKG' Bid='41.3' Ask='41.35'/>";
  settleAll();
  EXPECT_EQ(takeRequest("ORDERS_REQUEST_MODIFY"), "");
}

TEST_F(BookTest, AChangeToTheBestPriceHearsTheFirstEnterUnlessTheUserHasGoneOn) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  app.m_mainStorage.accounts.SetSetting("HV_KEYSTROKE_ORDERBOOK", "F5,MODBESTBID;");
  app.m_mainStorage.options.LoadFromSettings();
  addOrder(1, 'B', 301);
  openBook();
  for (const bool hasGoneOn : {true, false}) {
    SCOPED_TRACE(hasGoneOn);
    select({1});
    press(Qt::Key_F5);
    if (hasGoneOn) press(Qt::Key_F9);
    inNextDialog([&](QWidget& change) {
      awaitKeyboard(change);
      clock.advance(100ms);
      hands::hold(Qt::Key_Return, 0, "\r");
      EXPECT_EQ(change.isVisible(), hasGoneOn);
      change.close();
    });
    settleAll();
    EXPECT_EQ(takeRequest("ORDERS_REQUEST_MODIFY").empty(), hasGoneOn);
  }
}

TEST_F(BookTest, AChangeToTheBestPriceWaitsWhileTheUserTypesAndLeavesAnOrderThatIsBeingCancelled) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  app.m_mainStorage.accounts.SetSetting("HV_KEYSTROKE_ORDERBOOK", "F5,MODBESTBID;F6,CANCEL;");
  app.m_mainStorage.options.LoadFromSettings();
  addOrder(1, 'B', 301);
  openBook();
  CFloatEdit next(&app.mainFrame());
  next.show();
  int dialogs = 0;
  const auto closeNextDialog = [&] { inNextDialog([&](QWidget& change) { ++dialogs, change.close(); }); };
  closeNextDialog();
  awaitKeyboard(app.mainFrame());
  select({1});
  press(Qt::Key_F5);
  clock.advance(100ms);
  next.setFocus();
  hands::type(QStringLiteral("70"));
  settleAll();
  EXPECT_EQ(dialogs, 0);
  clock.advance(platform::kTimeToRest);
  settleAll();
  EXPECT_EQ(dialogs, 1) << "also when half a number is left there";

  closeNextDialog();
  select({1});
  press(Qt::Key_F5);
  press(Qt::Key_F6);
  EXPECT_NE(takeRequest("ORDERS_REQUEST_CANCEL"), "");
  settleAll();
  EXPECT_EQ(dialogs, 1);
}

TEST_F(BookTest, ABestPriceThatDoesNotComeIsTold) {
  platform::TestClock clock;
  AlertWatch alerts;
  app.m_mainStorage.accounts.SetSetting("HV_KEYSTROKE_ORDERBOOK", "F5,MODBESTBID;");
  app.m_mainStorage.options.LoadFromSettings();
  addOrder(1, 'B', 301);
  openBook();
  select({1});
  const std::pair<const char*, std::function<void()>> cases[] = {
      {"no answer", [&] { clock.advance(11s); }},
      {"a lost link", [&] { broadcastToChildren(app.mainFrame().desktop(), WM_APP_API_DISCONNECTED); }},
      {"nobody buys",
       [this] {
         gate.answers["SYMBOL_GET_MARKETPRICE"] = "<ANSWER Symbol='00728' Exchange='HKG' Bid='0' Ask='41.35'/>";
         answerAll();
       }},
  };
  for (const auto& [what, happen] : cases) {
    app.mainFrame().activateWindow();  // the message has had the keyboard
    ASSERT_TRUE(waitFor([this] { return app.mainFrame().isActiveWindow(); }));
    press(Qt::Key_F5);
    if (std::string(what) != "nobody buys") gate.forgetAnswers();
    happen();
    settle();
    clock.advance(1ms);
    settle();
    EXPECT_TRUE(alerts.take().join(u' ').endsWith(app.GetText(Text::BestPriceMissing))) << what;
    clock.advance(20s);
    settle();
    EXPECT_TRUE(alerts.take().isEmpty()) << what;
  }
}

TEST_F(BookTest, CancelsOneSeveralAndOnlyWhatWasConfirmed) {
  for (int i = 1; i <= 4; ++i) addOrder(i, 'B', i == 4 ? 801 : 301);
  gate.answers["ORDERS_REQUEST_CANCEL"] = "<ANSWER/>";
  openBook();
  showButtons();
  clickCell(1, OrderColumn::Cancel);
  EXPECT_NE(takeRequest("ORDERS_REQUEST_CANCEL").find(R"(OrderNo="1")"), std::string::npos);
  answerAll();

  setOption("HV_OPT_CONFIRM_FLAG", "NYN");
  select({1, 2, 3, 4});
  inNextDialog([&](QWidget& question) {
    pushOrder("PUSH_ORD_FIL", 2, "Status='801' CumQty='2000' OrderQty='2000'");
    placeOrder(5, 'S', 301);
    settle();
    static_cast<QDialog&>(question).accept();
  });
  platform::TestClock later;
  later.advance(5s);
  clickButton("Cancel");
  EXPECT_EQ(actions(), QStringList({"REQUEST_CANCEL 3", "REQUEST_CANCEL 1"}));

  gate.requests.clear();
  inNextDialog([](QWidget& question) { static_cast<QDialog&>(question).reject(); });
  select({1, 3});
  clickButton("Cancel");
  EXPECT_TRUE(gate.requests.isEmpty());
}

TEST_F(BookTest, OrdersAreCancelledAfterTheirConditions) {
  app.m_bAllowAlgoModify = true;
  gate.answers["ORDERS_ALGO_CANCEL"] = "<ANSWER/>";
  for (int i = 1; i <= 2; ++i) {
    addOrder(i, 'B', 301);
    pushOrder("PUSH_ORD_ALG_NEW", i, "SeqNo='1' Status='0' StatusFlag='NNNNYN'");
  }
  openBook();
  for (int i = 1; i <= 2; ++i) clickCell(i, OrderColumn::Cancel);
  settleAll();
  EXPECT_EQ(actions(), QStringList({"ALGO_CANCEL 1", "ALGO_CANCEL 2", "REQUEST_CANCEL 1", "REQUEST_CANCEL 2"}));
}

TEST_F(BookTest, AConditionShowsAsLongAsItIsThere) {
  addOrder(1, 'B', 301);
  openBook();
  EXPECT_TRUE(isPaintedAfter([&] { pushOrder("PUSH_ORD_ALG_NEW", 1, "SeqNo='1' Status='0' StatusFlag='YNNNNNNN'"); }));
  EXPECT_EQ(textOf(1, OrderColumn::Side), "Buy ƒ(x)");
  EXPECT_TRUE(isPaintedAfter([&] { pushOrder("PUSH_ORD_ALG_CAN", 1, "SeqNo='1' Status='2'"); }));
  EXPECT_EQ(textOf(1, OrderColumn::Side), "Buy");
}

TEST_F(BookTest, ASplitOrderIsOneRowAndLosesALotFromItsFirstParts) {
  app.m_nUserLevel = 2;
  app.m_mainStorage.orders.SetGroupingEnabled(true);
  setOption("HV_OPT_COMBINE_LAREGE_ORDER", "Y");
  setOption("HV_KEYSTROKE_ORDERBOOK", "F4,MODIFYDECLOT;");
  file("GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingName='HV_Flags' SettingCategory='SYSTEM' SettingValue='YPP'/></ANSWERS>");
  const QByteArray part = "ROrderNo='1' OrderQty='1000' StatusFlag='NNN0" + QByteArray(19, 'N') + "Y' ";
  addOrder(1, 'B', 601, part + "CumQty='800' LeaveQty='200'");
  addOrder(2, 'B', 301, part + "LeaveQty='1000'");
  openBook();
  EXPECT_EQ(shown(), "1");
  press(Qt::Key_F4);
  EXPECT_EQ(actions(), QStringList({"REQUEST_CANCEL 1", "REQUEST_MODIFY 2"}));
  EXPECT_TRUE(lastRequest("ORDERS_REQUEST_MODIFY").contains(R"(Qty="700")"));
  clickTab(Member);
  EXPECT_EQ(shown(), "2 1");
}

TEST_F(BookTest, ReleasesAndHidesByOneRequest) {
  for (int i = 1; i <= 3; ++i) addOrder(i, 'B', 101, "StatusFlag='NNNNNNNNNNNNNNH'");
  for (const int done : {4, 5}) addOrder(done, 'B', 801);
  addOrder(6, 'S', 501);  // waits for its price
  openBook();
  showButtons();
  const struct {
    std::initializer_list<int> orders;
    int tab;
    const char* button;
    const char* request;
  } cases[] = {
      {{1}, Whole, "Release", R"(<ORDERS_HELD_TO_NEW_SINGLE OrderNo="1" CreditReason="" PreCreditCheck="0" />)"},
      {{1, 2, 4, 6}, Whole, "Release", R"(<ORDERS_HELD_TO_NEW_MULTIPLE OrderNoList="2,1," />)"},
      {{4}, Whole, "Hidden", R"(<ORDERS_HIDDEN OrderNo="4" Type="3" Hidden="Y" />)"},
      {{3, 4, 5, 6}, Whole, "Hidden", R"(<ORDERS_HIDDENS Type="3" Hidden="Y" OrderNoList="5,4," />)"},
  };
  for (const auto& c : cases) {
    select(c.orders);
    gate.requests.clear();
    clickButton(c.button);
    EXPECT_EQ(gate.requests.value(0).toStdString(), c.request);
  }
  pushOrder("PUSH_ORD_CTL_UPD", 4, "ControlFlag='NNNY'");
  clickTab(Hidden);
  gate.requests.clear();
  clickButton("Hidden");
  EXPECT_EQ(gate.requests.value(0).toStdString(), R"(<ORDERS_HIDDEN OrderNo="4" Type="3" Hidden="N" />)");
  pushOrder("PUSH_ORD_CTL_UPD", 3, "ControlFlag='NNNY'");
  ASSERT_TRUE(waitFor([&] { return shown() == "4 3"; }));
  select({3});
  gate.requests.clear();
  clickButton("Hidden");
  EXPECT_EQ(gate.requests.value(0).toStdString(), R"(<ORDERS_HIDDEN OrderNo="3" Type="3" Hidden="N" />)")
      << "it was hidden among others, and comes back alone";
}

// A click on "Release" lets a held stop order wait for its price, and a second one would sell at once.
TEST_F(BookTest, AnOrderThatWaitsForItsPriceIsNeverReleasedWithoutAQuestion) {
  AlertWatch questions;
  addOrder(1, 'S', 501);
  openBook();
  showButtons();
  select({1});
  for (const bool confirms : {false, true}) {
    questions.confirms = confirms;
    gate.requests.clear();
    clickButton("Release");
    EXPECT_EQ(questions.take(), QStringList("Sell 00728 2,000\n" + app.GetText(Text::ReleasedBeforeItsPrice) + u'\n' +
                                            app.GetText(Text::ConfirmReleaseOneOrder)));
    EXPECT_EQ(gate.namesSent(), confirms ? QStringList("ORDERS_HELD_TO_NEW_SINGLE") : QStringList());
  }
}

TEST_F(BookTest, AReleaseAsksAboutAllTheOrdersThatItReleasesAndNoOther) {
  AlertWatch questions;
  setOption("HV_OPT_CONFIRM_FLAG", "YYY");
  for (int i = 1; i <= 11; ++i) addOrder(i, 'B', 101);
  addOrder(12, 'S', 501);  // a stop order that waits for its price
  openBook();
  showButtons();
  select({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12});
  clickButton("Release");
  EXPECT_EQ(questions.take(), QStringList(QStringLiteral("Buy 00728 2,000\n").repeated(11) +
                                          app.GetText(Text::ConfirmReleaseSelectedOrders)));
}

TEST_F(BookTest, RefusalsWaitUntilTheyAreNoted) {
  for (int i = 1; i <= 3; ++i) addOrder(i, 'B', 201);
  openBook();
  showButtons();
  for (int i = 1; i <= 3; ++i) pushOrder("PUSH_ORD_REJ", i, "Status='401' RejectReason='NO'");
  EXPECT_TRUE(waitFor([&] { return alertTab() == "Alert (3)"; }));
  clickTab(Alert);
  for (int i = 0; i < 3; ++i) clickButton("Noted");
  EXPECT_EQ(shown(), "");
  EXPECT_EQ(alertTab(), "Alert");
  pushOrder("PUSH_ORD_MOD_REJ", 2, "Status='301'");
  EXPECT_TRUE(waitFor([&] { return shown() == "2"; })) << "another refusal asks anew";
}

TEST_F(BookTest, TheFirstRefusalMovesNoRowWhateverTheWidth) {
  app.m_nUserLevel = 2;  // with the sums beside the tabs
  for (int i = 1; i <= 3; ++i) addOrder(i, 'B', 201);
  openBook();
  const auto placesOfList = [this] {
    std::vector<int> places;
    for (int width = 600; width < 1100; width += 5) {
      book->GetParentFrame()->setPlace({0, 0, width, 364});
      settle();
      places.push_back(grid->mapTo(book, QPoint()).y());
    }
    return places;
  };
  const std::vector<int> before = placesOfList();
  pushOrder("PUSH_ORD_REJ", 1, "Status='401' RejectReason='NO'");
  ASSERT_TRUE(waitFor([&] { return alertTab() == "Alert (1)"; }));
  EXPECT_EQ(placesOfList(), before);
  EXPECT_NE(before.front(), before.back()) << "in a narrow book the sums stand below";
}

TEST_F(BookTest, TheAlertListOpensByItselfAndEndsWithTheLastRefusal) {
  app.m_nUserLevel = 2;
  setOption("HV_OPT_POP_ALERT_ORDER", "Y");
  bindKey("F7", "NOTED");
  for (int i = 1; i <= 3; ++i) addOrder(i, 'B', 201);
  openBook();
  for (int i = 1; i <= 3; ++i) pushOrder("PUSH_ORD_REJ", i, "Status='401' RejectReason='NO'");
  const auto window = [this] { return app.m_windows.find(WindowKind::OrderBookAlert); };
  ASSERT_TRUE(waitFor([&] { return window(); }));
  auto* list = window()->findChild<CGridOrderBook*>();
  EXPECT_EQ(list->model()->rowCount(), 3);
  EXPECT_TRUE(list->columnLayout().startsWith("Col_0,0,")) << "unlike those of the book";
  list->choose(0);
  window()->activate();
  EXPECT_TRUE(list->hasFocus()) << "a Space must not hide an order";
  press(Qt::Key_F7);
  EXPECT_EQ(list->model()->rowCount(), 2);
  list->selectAll();
  gate.requests.clear();
  window()->GetActiveView()->findChild<QPushButton*>()->click();
  EXPECT_EQ(gate.requests.value(0).toStdString(), R"(<ORDERS_HIDDENS Type="3" Hidden="Y" OrderNoList="2,3," />)");
  EXPECT_TRUE(waitFor([&] { return !window(); }));
  EXPECT_TRUE(waitFor([&] { return alertTab() == "Alert"; }));
}

TEST_F(BookTest, TabGoesThroughTheWindowAsTheEyeDoes) {
  app.m_nUserLevel = 2;  // with the sums of the fills
  addOrder(1, 'B', 301);
  openBook();
  showButtons();
  const auto place = [this] { return QApplication::focusWidget()->mapTo(book, QPoint()); };
  book->findChild<QTabBar*>()->setFocus();
  int stops = 0;
  for (QPoint last = place(); !grid->hasFocus() && stops < 30; ++stops) {
    press(Qt::Key_Tab);
    const QPoint next = place();
    constexpr int sameLine = 10;
    EXPECT_TRUE(next.y() > last.y() + sameLine || (next.y() > last.y() - sameLine && next.x() > last.x())) << stops;
    last = next;
  }
  EXPECT_GT(stops, 5);
  EXPECT_LT(stops, 30);
}

TEST_F(BookTest, AFieldKeepsTheKeysThatEditIt) {
  app.m_mainStorage.accounts.SetSetting("HV_KEYSTROKE_ORDERBOOK", "Delete,CANCEL;");
  app.m_mainStorage.options.LoadFromSettings();
  addOrder(1, 'B', 301);
  openBook();
  showButtons();
  book->findChildren<QComboBox*>()[0]->setCurrentText("Symbol");
  auto* code = book->findChild<CSymbolEdit*>();
  code->setFocus();
  type("728");
  code->setCursorPosition(0);
  press(Qt::Key_Delete);
  EXPECT_EQ(code->text(), "28");
  EXPECT_TRUE(gate.requests.isEmpty());
  code->clear();
  grid->setFocus();
  press(Qt::Key_Delete);
  EXPECT_NE(takeRequest("ORDERS_REQUEST_CANCEL"), "");
}

TEST_F(BookTest, KeepsItsColumnsAndButtons) {
  addOrder(1, 'B', 301);
  openBook();
  showButtons();
  grid->setColumnWidth(book->FindColumn(OrderColumn::Symbol) - 1, 123);
  grid->setColumnShown(OrderColumn::Broker, false);
  openBook();
  EXPECT_EQ(grid->columnWidth(book->FindColumn(OrderColumn::Symbol) - 1), 123);
  EXPECT_TRUE(grid->isColumnHidden(book->FindColumn(OrderColumn::Broker) - 1));
  EXPECT_TRUE(button("Refresh").isVisible());
}

// Each further line would take one from the orders.
TEST_F(BookTest, TheHeadTakesTwoLinesAtEverySizeWhileNothingIsFiltered) {
  app.m_nUserLevel = 2;
  openBook();
  showButtons();
  CChildFrame& frame = *book->GetParentFrame();
  frame.setPlace({0, 0, 890, 360});
  std::set<bool> hasWords;
  for (const int zoom : {0, 1, 2}) {
    book->SetZoomType(zoom);
    book->ApplyZoom();
    settle();
    std::set<int> lines;
    const QWidget& bar = *button("Refresh").parentWidget();
    for (const QWidget* part : bar.findChildren<QWidget*>(QString(), Qt::FindDirectChildrenOnly))
      if (part->isVisible()) lines.insert(part->geometry().center().y());
    EXPECT_EQ(lines.size(), 1u) << zoom;
    const QPushButton& cancel = button("Cancel");
    const bool hasWord = cancel.width() > 2 * cancel.height();
    EXPECT_EQ(cancel.toolTip().contains("Cancel"), !hasWord) << zoom;
    hasWords.insert(hasWord);
  }
  EXPECT_EQ(hasWords.size(), 2u) << "icons alone only where there is no room";
}

TEST_F(BookTest, NoButtonMovesUnderTheHandThatSelectsAnotherOrder) {
  addOrder(1, 'B', 301);
  addOrder(2, 'B', 301,
           "StatusFlag='" + QByteArray(24, 'N') + "PNNNNNY'");  // followed by its opposite when it is filled
  openBook();
  showButtons();
  const auto places = [this](int selected) {
    select({selected});
    settle();
    std::vector<QRect> all;
    const QWidget& bar = *button("Refresh").parentWidget();
    for (const QWidget* part : bar.findChildren<QWidget*>(QString(), Qt::FindDirectChildrenOnly))
      if (part != &button("Modify Parm")) all.push_back(part->geometry());
    all.push_back(grid->geometry());
    return all;
  };
  std::set<int> widths;
  for (int width = 400; width < 1100; width += 20) {
    book->GetParentFrame()->setPlace({0, 0, width, 364});
    const auto before = places(1);
    ASSERT_FALSE(button("Modify Parm").isVisible());
    EXPECT_EQ(places(2), before) << width;
    ASSERT_TRUE(button("Modify Parm").isVisible());
    widths.insert(button("Cancel").width());
  }
  EXPECT_EQ(widths.size(), 2u) << "with words and without";
}

TEST_F(BookTest, TellsWhenNothingWasSentOrNoAnswerComes) {
  addOrder(1, 'B', 301);
  openBook();
  QStringList told;
  const auto hear = [&] {
    inNextDialog([&](QWidget& alert) {
      for (const QLabel* label : alert.findChildren<QLabel*>()) told << label->text();
      static_cast<QDialog&>(alert).accept();
    });
  };
  gate.connected = false;
  hear();
  clickCell(1, OrderColumn::Cancel);
  EXPECT_TRUE(told.contains(app.GetText(Text::NotConnected)));
  gate.connected = true;
  platform::TestClock later;
  later.advance(5s);
  clickCell(1, OrderColumn::Cancel);
  gate.forgetAnswers();
  gate.requests.clear();
  hear();
  for (int i = 0; i < 2; ++i) platform::post(app.mainFrame().targetId(), WM_APP_API_DISCONNECTED);
  settleAll();
  EXPECT_TRUE(told.contains(app.GetText(Text::OrderChangeInDoubt)));
  EXPECT_TRUE(gate.requests.isEmpty()) << "nothing is sent by itself";
}

TEST_F(BookTest, ARefusalIsANoteThatNamesItsOrder) {
  addOrder(1, 'B', 301);
  openBook();
  gate.answers["ORDERS_REQUEST_CANCEL"] = "<ERRORS><ROW ErrNo='1' ErrDesc='Too late'/></ERRORS>";
  clickCell(1, OrderColumn::Cancel);
  AlertWatch alerts;
  settleAll();
  EXPECT_EQ(alerts.take(), QStringList(QStringLiteral("Cancel Order: Buy 00728 2,000\nToo late")));
  EXPECT_FALSE(alerts.stoppedUser);
}

TEST_F(BookTest, TheNoteOfARefusalEndsWithTheNextRequestForItsOrderAndForNoneThatReadsAlike) {
  for (const int number : {1, 2}) addOrder(number, 'B', 301);
  openBook();
  AlertWatch alerts;
  alerts.answers = false;
  const platform::TestClock clock;
  gate.answers["ORDERS_REQUEST_CANCEL"] = "<ERRORS><ROW ErrNo='1' ErrDesc='Too late'/></ERRORS>";
  clickCell(1, OrderColumn::Cancel);
  settleAll();
  const QString note = alerts.take().join(u'|');
  clickCell(2, OrderColumn::Cancel);
  EXPECT_TRUE(MessageDialog::saying(note));
  pushOrder("PUSH_ORD_MOD", 1, "OrderQty='2000'");
  clickCell(1, OrderColumn::PriceUp);
  EXPECT_FALSE(MessageDialog::saying(note));
}

TEST_F(BookTest, SumsUpTheDayForProfessionals) {
  app.m_nUserLevel = 2;
  addOrder(1, 'B', 801);
  addOrder(2, 'S', 801);
  const auto fill = [this](int number, int seq, const char* rest) {
    file("ORDERS_FILL_LISTBYACCOUNTID", "<ANSWERS><ROW OrderNo='" + QByteArray::number(number) + "' SeqNo='" +
                                            QByteArray::number(seq) + "' CounterPartyID='77' " + rest + "/></ANSWERS>");
  };
  fill(1, 1, "FillQty='1000' Price='10' Status='1'");
  fill(1, 2, "FillQty='1000' Price='10' Status='1'");
  fill(1, 3, "FillQty='9000' Price='10' Status='2'");
  fill(2, 1, "FillQty='500' Price='20' Status='1'");
  openBook();
  QStringList labels;
  for (const QLabel* label : book->findChildren<QLabel*>())
    if (!label->text().isEmpty()) labels << label->text();
  EXPECT_EQ(labels, QStringList({"Buy Total", "-20,000.00", "Sell Total", "10,000.00"}));

  book->GetParentFrame()->setPlace({0, 0, 1300, 364});
  settle();
  const int least = book->GetParentFrame()->smallestSize().width();
  book->GetParentFrame()->setPlace({0, 0, 647, 364});
  settle();
  EXPECT_EQ(book->GetParentFrame()->smallestSize().width(), least) << "it needs as much room, wherever the sums are";
  const auto* tabs = book->findChild<CEnTabCtrl*>();
  EXPECT_GE(tabs->width(), tabs->sizeHint().width()) << "in a narrow book the sums leave the tabs their room";
}

TEST_F(BookTest, TotalsThatGrowLoseNoDigit) {
  app.m_nUserLevel = 2;
  for (const int order : {1, 2}) addOrder(order, order == 1 ? 'B' : 'S', 801);
  openBook();
  int fills = 0;
  const auto trade = [&](const char* price) {
    const QByteArray fill = "' SeqNo='" + QByteArray::number(++fills) + "' FillQty='1000' Status='1' Price='" + price;
    for (const char* order : {"1", "2"})
      file("ORDERS_FILL_LISTBYACCOUNTID", QByteArray("<ANSWERS><ROW OrderNo='") + order + fill + "'/></ANSWERS>");
    book->RebuildList();
    settle();
  };
  const auto totals = [this] {
    QList<QLabel*> labels = book->findChildren<QLabel*>();
    labels.removeIf([](const QLabel* label) { return !label->text().endsWith(u".00"); });
    return labels;
  };
  CChildFrame& frame = *book->GetParentFrame();
  for (const int zoom : {0, 1, 2}) {
    app.m_mainStorage.orders.RecentFills.clear();
    book->RebuildList();
    book->SetZoomType(zoom);
    book->ApplyZoom();
    settle();
    const QSize least = frame.smallestSize();
    for (const int width : {least.width(), least.width() * 3 / 4}) {  // a saved layout may have a narrower frame
      frame.setPlace({0, 0, width, least.height()});
      for (const char* price : {"20", "272", "90000"}) {
        trade(price);
        for (const QLabel* total : totals()) {
          EXPECT_TRUE(book->rect().contains(QRect(total->mapTo(book, QPoint()), total->size())));
          EXPECT_GE(total->contentsRect().width(), total->fontMetrics().horizontalAdvance(total->text()))
              << zoom << ", " << width << ": " << total->text().toStdString();
        }
      }
    }
    frame.setPlace({0, 0, least.width() / 3, least.height()});
    settle();
    const QImage without = totals()[0]->grab().toImage();
    trade("20");
    EXPECT_EQ(totals()[0]->grab().toImage(), without) << "no digit without the others";
  }
}

// A yuan is 1.085 Hong Kong dollars: 30,000 yuan are 32,550, and with 40,000 Hong Kong dollars 72,550. No rate is known
// for the Singapore dollars of the sale.
TEST_F(BookTest, TheTotalsOfTheDayAreInHongKongDollars) {
  app.m_nUserLevel = 2;
  file("SYSTEM_ACCTTYPE_LIST", "<ANSWERS><ROW AccountType='M' BaseCurrency='HKD'/></ANSWERS>");
  file("CURRENCY_LISTALL", "<ANSWERS><ROW Currency='CNY' XRate='1.085'/></ANSWERS>");
  int number = 0;
  for (const auto& [side, traded] : {std::pair('B', "Price='400' Currency='HKD'"),
                                     {'B', "Price='300' Currency='CNY'"},
                                     {'S', "Price='50' Currency='SGD'"}}) {
    addOrder(++number, side, 801, traded);
    file("ORDERS_FILL_LISTBYACCOUNTID", "<ANSWERS><ROW OrderNo='" + QByteArray::number(number) +
                                            "' SeqNo='1' FillQty='100' Status='1' " + traded + "/></ANSWERS>");
  }
  openBook();
  QStringList labels;
  for (const QLabel* label : book->findChildren<QLabel*>())
    if (!label->text().isEmpty()) labels << label->text();
  EXPECT_EQ(labels, QStringList({"Buy Total", "-72,550.00", "Sell Total", "0.00"}));
}

TEST_F(BookTest, ALargeBookComesBackWhereItWasSaved) {
  app.mainFrame().resize(1400, 900);
  settle();
  app.m_mainStorage.accounts.SetSetting("HV_POS_OrdBkHK_0", "500,0,730,1000;2;S");
  openBook();
  settle();
  EXPECT_EQ(book->zoomType(), 2);
  EXPECT_EQ(book->GetParentFrame()->place(), QRect(0, 500, 1000, 230)) << "its buttons need no second line there";
}

TEST_F(BookTest, ACopyThatLacksTheConditionOfItsOrderIsShownAndSaysSo) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  bindKey("F5", "ORDERBUY");
  orderOpeners().onSessionStart();
  addOrder(1, 'B', 301);
  addOrder(2, 'B', 301, "Price='41.3' TriggerPx='42.5' StatusFlag='NNN1'");
  addOrder(3, 'B', 301, "Price='41.35' OCOPx='43' OCOTrigPx='43' StatusFlag='NNN0" + QByteArray(43, 'N') + "S'");
  addOrder(4, 'B', 301, "Price='41.4' StatusFlag='NNN0" + QByteArray(26, 'N') + "Y'");
  openBook();
  QString told;
  const auto buy = [&](bool isConfirmed) {
    told.clear();
    inNextDialog([&, isConfirmed](QWidget& confirmation) {
      for (const QLabel* label : confirmation.findChildren<QLabel*>())
        if (label->text().contains("not copied")) told = label->text();
      isConfirmed ? static_cast<QDialog&>(confirmation).accept() : QTest::keyClick(&confirmation, Qt::Key_Return);
    });
    press(Qt::Key_F5);
    return !takeRequest("ORDERS_CREATE").empty();
  };
  for (const auto& [number, condition] :
       {std::pair(2, "if 00728 price >= 42.500"), {3, "Modify order price to 43"}, {4, "The opposite order"}}) {
    SCOPED_TRACE(number);
    clickCell(number, OrderColumn::Copy);
    settleAll();
    EXPECT_FALSE(buy(false)) << "Enter says no";
    EXPECT_TRUE(told.contains(condition)) << qPrintable(told);
    EXPECT_TRUE(buy(true));
    settleAll();
  }
  clickCell(1, OrderColumn::Copy);
  settleAll();
  EXPECT_TRUE(buy(false)) << "a plain order is copied whole";
}

TEST_F(BookTest, ACopyThatALockedLayoutHasNoPadForIsTold) {
  orderOpeners().onSessionStart();
  addOrder(1, 'B', 301);
  openBook();
  app.mainFrame().SetLayoutUnlocked(false);
  AlertWatch alerts;
  clickCell(1, OrderColumn::Copy);
  EXPECT_EQ(alerts.take(), QStringList(app.GetText(Text::NoPadInLockedLayout)));
  app.mainFrame().SetLayoutUnlocked(true);
  clickCell(1, OrderColumn::Copy);
  EXPECT_EQ(alerts.take(), QStringList());
  EXPECT_TRUE(orderOpeners().orderWindows(Zone::HongKong).target(BuySide)) << "a pad has been opened for it";
}

}  // namespace
