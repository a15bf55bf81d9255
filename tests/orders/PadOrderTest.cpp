// From the click on an order button to the server's answer.
#include <QCheckBox>

#include "controls/edit/DateEdits.h"
#include "core/AppMessages.h"
#include "orders/PadFixture.h"
#include "orders/confirm/COrderConfirm.h"
#include "resources/Text.h"
#include "shell/windows/Broadcast.h"
#include "support/Elsewhere.h"

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

namespace {

class PadOrderTest : public PadFixture {
 protected:
  static void pressIn(QWidget& dialog, const QString& word) {
    for (QAbstractButton* button : dialog.findChildren<QAbstractButton*>())
      if (button->text() == word) return button->click();
    FAIL() << "No " << qPrintable(word);
  }
  void loseLink() {
    gate.forgetAnswers();
    broadcastToChildren(app.mainFrame().desktop(), WM_APP_API_DISCONNECTED);
    platform::post(app.mainFrame().targetId(), WM_APP_API_DISCONNECTED);
    settleAll();
  }
};

TEST_F(PadOrderTest, ARefusedFieldIsNamedMarkedAndKept) {
  const PadControls pad = filledPad(Quick);
  enter(pad.price(), "41.27");
  click(pad.button("Buy"));
  EXPECT_EQ(alerts.take(), alertOf(Text::PriceNotOnSpread));
  EXPECT_EQ(pad.price().value(), 41.27);
  EXPECT_EQ(focused(), &pad.price());
  EXPECT_TRUE(pad.price().property("invalid").toBool());
  enter(pad.price(), "41.25");
  EXPECT_FALSE(pad.price().property("invalid").toBool());
  EXPECT_EQ(ordersSent(), 0);
}

// The window comes to the front a moment after the alert has closed.
TEST_F(PadOrderTest, WhatIsTypedAfterARefusalReplacesWhatWasRefused) {
  const PadControls pad = filledPad(Quick);
  qApp->removeEventFilter(&alerts);
  const struct {
    CFloatEdit& field;
    const char *refused, *typed;
  } cases[] = {{pad.quantity(), "750", "1000"}, {pad.price(), "41.27", "41.3"}};
  for (const auto& [field, refused, typed] : cases) {
    enter(field, refused);
    QWidget elsewhere;
    inNextDialog([&](QWidget& dialog) {
      pressIn(dialog, "Confirm");
      elsewhere.show();
    });
    click(pad.button("Buy"));
    EXPECT_FALSE(field.hasFocus());
    elsewhere.close();
    app.mainFrame().activateWindow();
    EXPECT_TRUE(waitFor([&] { return field.hasFocus(); }));
    type(typed);
    EXPECT_EQ(field.value(), QString(typed).toDouble());
  }
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(PadOrderTest, TheServersRefusalKeepsWhatWasTypedAndTheKeyboardWhereItIs) {
  const struct {
    const char* answer;
    const char* text;  // in the note
  } cases[] = {
      {"<ERRORS><ROW ErrNo='50326'/></ERRORS>", "Exceed Allowed Odd Lot Price"},
      {"<ERROR ErrNo='1' ErrDesc='no credit'/>", "no credit"},
      {"<ANSWERS><ROW OrderNo='1' Code='X9'/></ANSWERS>", "X9 - Please contact Customer Service"},
      {"<ERRORS><ROW ErrNo='50320' ErrDesc='Exchange Pre-closed'/></ERRORS>", "Pre-closed"},
  };
  platform::TestClock clock;
  for (const auto& c : cases) {
    const PadControls pad = filledPad(Full);
    gate.answers["ORDERS_CREATE"] = c.answer;
    click(pad.button("Buy"));
    settleAll();
    clock.advance(platform::kTimeToSee);
    settle();
    const QString told = alerts.take().join(u'\n');
    EXPECT_TRUE(told.startsWith(u"Buy 00728 500 @ 41.25\n") && told.contains(QLatin1String(c.text)))
        << qPrintable(told);
    EXPECT_FALSE(alerts.stoppedUser);
    EXPECT_EQ(pad.quantity().value(), 500);
    EXPECT_EQ(focused(), &pad.code()) << c.answer;
    closeForGood(pad);
  }
}

TEST_F(PadOrderTest, ARefusalNamesItsOrderForWhoeverIsAtAnotherWindow) {
  loadServiceFor("POOR");
  const std::pair<const char*, const char*> cases[] = {{"<ERROR ErrNo='1' ErrDesc='no credit'/>", "no credit"},
                                                       {"<ANSWERS><ROW Code='POOR'/></ANSWERS>", "POOR"}};
  for (const auto& [answer, reason] : cases) {
    gate.answers["ORDERS_CREATE"] = answer;
    const PadControls pad = filledPad(Full);
    click(pad.button("Buy"));
    openPad(Long);
    const QString told = alerts.take().join(u'\n');
    EXPECT_TRUE(told.contains("Buy 00728 500 @ 41.25\n") && told.contains(QLatin1String(reason))) << qPrintable(told);
    EXPECT_FALSE(alerts.stoppedUser);
  }
}

TEST_F(PadOrderTest, AServiceThatWouldCureARefusalIsOfferedUntilTheUserHasHadEnough) {
  loadServiceFor("POOR");
  gate.answers["ORDERS_CREATE"] = "<ANSWERS><ROW Code='X9'/><ROW Code='POOR'/></ANSWERS>";
  platform::TestClock clock;
  const PadControls pad = openPad(Quick);
  int price = 0;
  const auto offered = [&](const char* button) {
    pad.view.ClearPad();
    enter(pad.code(), "728");
    settleAll();
    pad.view.fields().step(PadField::Price, price++ % 2);  // another order each time
    click(pad.button("Buy"));
    settleAll();
    EXPECT_TRUE(alerts.take().join(u'|').contains(u"X9"));
    qApp->removeEventFilter(&alerts);
    clock.advance(platform::kTimeToSee);
    settleAll();
    qApp->installEventFilter(&alerts);
    EXPECT_FALSE(platform::frontDialog()) << "it would take the keys of the next order";
    MessageDialog* offer = MessageDialog::saying(u"Borrow more?"_s);
    if (!offer) return false;
    offer->findChild<QCheckBox*>()->click();
    pressIn(*offer, button);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    return true;
  };
  EXPECT_TRUE(offered("Cancel"));
  EXPECT_TRUE(offered("Confirm")) << "a tick counts only with Confirm";
  EXPECT_FALSE(offered("Confirm"));
}

// It closes with the main window, which is going then.
TEST_F(PadOrderTest, WhoLeavesAnOfferOfAServiceOpenCanEndTheProgram) {
  loadServiceFor("POOR");
  gate.answers["ORDERS_CREATE"] = "<ANSWERS><ROW Code='POOR'/></ANSWERS>";
  platform::TestClock clock;
  const PadControls pad = filledPad(Full);
  click(pad.button("Buy"));
  settleAll();
  qApp->removeEventFilter(&alerts);
  clock.advance(platform::kTimeToSee);
  settleAll();
  EXPECT_TRUE(MessageDialog::saying(u"Borrow more?"_s));
}

TEST_F(PadOrderTest, TheOfferOfAServiceClosesOnceTheRefusedOrderIsMended) {
  loadServiceFor("POOR", "Borrow&#13;&#10;more?");
  gate.answers["ORDERS_CREATE"] = "<ANSWERS><ROW Code='POOR'/></ANSWERS>";
  platform::TestClock clock;
  const PadControls pad = filledPad(Full);
  click(pad.button("Buy"));
  settleAll();
  qApp->removeEventFilter(&alerts);
  clock.advance(platform::kTimeToSee);
  settleAll();
  EXPECT_TRUE(MessageDialog::saying(u"Borrow\nmore?"_s));
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='7'/>";
  enter(pad.quantity(), "1000");
  click(pad.button("Buy"));
  settleAll();
  EXPECT_FALSE(MessageDialog::saying(u"Borrow\nmore?"_s));
  qApp->installEventFilter(&alerts);
}

TEST_F(PadOrderTest, TheUserConfirmsTheOrderThatIsSent) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "SBESTBIDSEND");
  const PadControls pad = filledPad(Quick);
  press(Qt::Key_F5);  // its answer comes while the other order is being confirmed
  inNextDialog([&](QWidget& dialog) {
    settleAll();
    pad.view.ClearPad();
    const QStringList lines = confirmedLines(dialog);
    for (const char* line : {"Symbol 00728", "Order Price 41.250", "Order Qty 500", "Net Amount 20,725.00"})
      EXPECT_TRUE(lines.contains(line)) << line << " in " << qPrintable(lines.join(u'|'));
    const QString spoken = dialog.focusWidget()->accessibleDescription();
    EXPECT_EQ(spoken.toStdString(),
              "Buy 00728 500, Order Price 41.250, Symbol Name PEARL RIVER POWER, Order Type EL, "
              "Net Amount 20,725.00");
    const int small = dialog.width();
    pressIn(dialog, "L");
    EXPECT_GT(dialog.width(), small);
    pressIn(dialog, "Confirm");
  });
  click(pad.button("Buy"));
  EXPECT_TRUE(ordered(R"(Symbol="00728" BuySell="B" Qty="500" Price="41.2500")"));
  EXPECT_TRUE(ordered(R"(ConfirmBox="1")"));
  settleAll();
  EXPECT_EQ(ordersSent(), 1);

  enter(pad.code(), "728");
  settleAll();
  inNextDialog([](QWidget& dialog) {
    EXPECT_EQ(static_cast<COrderConfirm&>(dialog).zoomType(), 2) << "the size is remembered";
    EXPECT_TRUE(confirmedLines(dialog).contains("Net Amount 20,525.00"));
    pressIn(dialog, "Cancel");
  });
  click(pad.button("Sell"));
  inNextDialog([&](QWidget&) { close(pad); });
  click(pad.button("Sell"));
  EXPECT_EQ(ordersSent(), 1);
}

TEST_F(PadOrderTest, ATimeToSendIsHongKongsAndSaysSoElsewhere) {
  const Elsewhere newYork;
  const platform::TestClock clock(QDateTime(QDate(2026, 12, 28), QTime(20, 30)));
  const PadControls pad = filledPad(Full);
  click(pad.button(">>>"));
  pad.choose("Time To Send");
  EXPECT_TRUE(pad.shows("Time (HKT)"));
  EXPECT_EQ(pad.view.findChild<TimeEdit*>()->time(), QTime(9, 30));
  COrderConfirm dialog;
  dialog.SetOrderInfo({.InstructionPre = R"({"name":"timeorder", "time":"093000"})"}, *pad.view.symbol());
  EXPECT_TRUE(confirmedLines(dialog).contains("Time To Send 09:30:00 HKT"));
}

TEST_F(PadOrderTest, TheConfirmationSaysThatAPriceIsFarFromTheMarket) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  const PadControls pad = filledPad(Full);
  for (const auto& [price, isFar] : {std::pair("45", true), {"41.3", false}}) {
    enter(pad.price(), price);
    inNextDialog([&, isFar = isFar](QWidget& dialog) {
      EXPECT_EQ(confirmedLines(dialog).contains("More than 24 price steps from the market"), isFar);
      EXPECT_EQ(dialog.focusWidget()->accessibleDescription().contains("More than 24 price steps"), isFar);
      pressIn(dialog, "Cancel");
    });
    click(pad.button("Buy"));
  }
}

TEST_F(PadOrderTest, TheConfirmationTellsEveryTermOfTheOrder) {
  filledPad(Full);
  const struct {
    OrderRequestRecord order;
    const char* lines;
    const char* readFirst = "";  // by a screen reader, after side, code, quantity and price
  } cases[] = {
      {{.price = 3, .OrderType = "MO"}, "Order Price N/A", "Order Price N/A"},
      {{.quantity = 100, .OrderType = "MO"}, "Consideration N/A|Total Fees N/A|Net Amount N/A"},
      {{.TimeInForce = "GT", .expiry = QDate(2025, 3, 5)},
       "Time In Force Good-Till 2025/03/05",
       "Time In Force Good-Till 2025/03/05"},
      {{.TriggerCondition = "2", .TriggerSymbol = "00005", .triggerPrice = 1200, .TriggerPxSession = "1"},
       "Trigger Target 00005|Trigger Condition Send if price <= 1,200.000|Time In Force Today|"
       "Trigger in auction session Yes|Update balances on triggered No",
       "Order Price 0.000, Trigger Target 00005, Trigger Condition Send if price <= 1,200.000"},
      {{.InstructionPre = R"({"name":"timeorder", "time":"093500"})"},
       "All or Nothing No|Time To Send 09:35:00",
       "Time To Send 09:35:00"},
      {{.GMBrk = "X"}, "Grey Mkt N/A"},
      {{.BuySpread = 2, .SellSpread = 3, .loop = true, .automated = true, .MaxLoop = 9},
       "Buy Spread 2|Sell Spread 3|Partial Fill No|Loop 9",
       "Buy Spread 2, Sell Spread 3, Partial Fill No, Loop 9"},
      {{.oneCancelsOther = true, .ocoPrice = 40, .ocoTriggerPrice = 39, .OCOTrigCondition = "2"},
       "OCO Parameters Modify order price to 40.000|if price <= 39.000",
       "OCO Parameters Modify order price to 40.000, if price <= 39.000"},
  };
  for (const auto& c : cases) {
    COrderConfirm dialog;
    dialog.SetOrderInfo(c.order, *app.m_mainStorage.symbols.GetSymbol("00728", "HKG"));
    const QString lines = confirmedLines(dialog).join(u'|');
    EXPECT_TRUE(lines.contains(c.lines)) << qPrintable(lines);
    const QString spoken = dialog.focusWidget()->accessibleDescription();
    EXPECT_TRUE(spoken.contains(c.readFirst + QStringLiteral(", Symbol Name "))) << qPrintable(spoken);
  }
}

TEST_F(PadOrderTest, TheConfirmationNamesACurrencyThatIsNotTheAccounts) {
  file("SYSTEM_ACCTTYPE_LIST", "<ANSWERS><ROW AccountType='M' BaseCurrency='HKD'/></ANSWERS>");
  for (const auto& [currency, price] : {std::pair("CNY", "Order Price CNY 3.000"), {"HKD", "Order Price 3.000"}}) {
    CSymbol share;
    share.Currency = QLatin1String(currency);
    COrderConfirm dialog;
    dialog.SetOrderInfo({.AccountType = "M", .quantity = 100, .price = 3}, share);
    EXPECT_TRUE(confirmedLines(dialog).contains(price)) << qPrintable(confirmedLines(dialog).join(u'|'));
  }
}

TEST_F(PadOrderTest, WhereTheFeesScrollOnALowScreenNoAmountIsCut) {
  CSymbol share;
  share.Currency = u"CNY"_s;
  COrderConfirm dialog;
  dialog.SetOrderInfo({.quantity = 90000000,
                       .price = 1481.22,
                       .TriggerCondition = "2",
                       .triggerPrice = 1200,
                       .BuySpread = 2,
                       .loop = true,
                       .automated = true,
                       .oneCancelsOther = true},
                      share);
  dialog.findChildren<QPushButton*>().last()->click();  // the largest letters
  dialog.show();
  settle();
  int scrolling = 0;
  for (const QTableView* list : dialog.findChildren<QTableView*>()) {
    const int last = list->model()->columnCount() - 1;
    EXPECT_GE(list->columnWidth(last), static_cast<const QAbstractItemView*>(list)->sizeHintForColumn(last));
    scrolling += list->verticalScrollBar()->isVisible();
  }
  EXPECT_GT(scrolling, 0);
}

TEST_F(PadOrderTest, ADoubleClickPlacesOneOrderOrTwoWhenTheUserWantsThat) {
  app.m_nUserLevel = 2;
  const PadControls pad = filledPad(Full);
  platform::TestClock clock;
  // Between the two clicks the guard against repeats runs out, and the answer clears the pad.
  QObject::connect(&pad.button("Buy"), &QAbstractButton::clicked, [&] {
    clock.advance(200ms);
    answerAll();
    pad.button("Buy").setFocus();  // the second one gives it the keyboard
  });
  doubleClick(pad.button("Buy"));
  EXPECT_EQ(ordersSent(), 1);
  EXPECT_TRUE(pad.code().hasFocus()) << "for the next order";

  setOption("HV_OPT_DBLCLICK_DBLORDER", "Y");
  enter(pad.code(), "728");
  settleAll();
  doubleClick(pad.button("Buy"));
  EXPECT_EQ(ordersSent(), 3);
  EXPECT_TRUE(ordered(R"(Qty="500" Price="41.2500")"));
  EXPECT_TRUE(alerts.take().isEmpty());
}

TEST_F(PadOrderTest, ADoubleClickThatBeganElsewhereRepeatsNoEarlierOrder) {
  setOption("HV_OPT_DBLCLICK_DBLORDER", "Y");
  const PadControls pad = filledPad(Quick);
  platform::TestClock clock;
  const auto endDoubleClickOn = [](QWidget& button) {
    QMouseEvent second(QEvent::MouseButtonDblClick, QPointF(5, 5), QPointF(), Qt::LeftButton, Qt::LeftButton, {});
    QCoreApplication::sendEvent(&button, &second);
  };
  click(pad.button("Buy"));
  endDoubleClickOn(pad.button("Sell"));
  EXPECT_EQ(ordersSent(), 1);
  click(pad.button("Sell"));
  settleAll();
  clock.advance(10min);
  endDoubleClickOn(pad.button("Sell"));
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(PadOrderTest, AGoodTillDateIsTypedAcrossTheEndOfTheYearAndSentAsItStands) {
  bindKey("F5", "ORDERBUY");
  const platform::TestClock clock(QDateTime(QDate(2026, 12, 26), QTime(10, 0)));
  const struct {
    const char *typed, *expiry;
  } cases[] = {{"20270115", "20270115000000"}, {"20271215", nullptr}, {"20261225", nullptr}, {"202", nullptr}};
  for (const auto& c : cases) {
    gate.requests.clear();
    const PadControls pad = filledPad(Full);
    click(pad.button(">>>"));
    pad.choose("Good-Till");
    focus(pad.field(PadField::TimeInForce));
    press(Qt::Key_Tab);
    type(c.typed);
    press(Qt::Key_F5);
    EXPECT_EQ(ordersSent(), c.expiry != nullptr) << c.typed;
    const QStringList told{"Invalid Date Range\nExpiry Date: 2026/12/26 - 2027/06/24"};
    EXPECT_EQ(alerts.take(), c.expiry ? QStringList() : told) << c.typed;
    EXPECT_TRUE(!c.expiry || ordered(c.expiry));
    settleAll();
    closeForGood(pad);
  }
}

TEST_F(PadOrderTest, AnAnswerLeavesTheKeyboardWhereTheUserHasGone) {
  const PadControls first = filledPad(Quick);
  click(first.button("Buy"));
  const PadControls second(*open<COrderTicketView>(Full));
  focus(second.quantity());
  settleAll();
  EXPECT_EQ(first.code().text(), "");
  EXPECT_EQ(focused(), &second.quantity());
}

TEST_F(PadOrderTest, WithoutAConnectionTheUserLearnsThatNothingWasSent) {
  bindKey("F5", "BBESTASKSEND");
  const PadControls pad = filledPad(Full);
  gate.connected = false;
  press(Qt::Key_F5);
  EXPECT_EQ(alerts.take(), alertOf(Text::NotConnected));
  click(pad.button("Buy"));
  EXPECT_EQ(alerts.take(), alertOf(Text::NotConnected));
  loseLink();
  EXPECT_TRUE(alerts.take().isEmpty()) << "no order is in doubt";
}

TEST_F(PadOrderTest, ThePriceOfBeforeDoesNotPassForOneThatAKeyHasAskedForInVain) {
  bindKey("F4", "BBESTASK");
  platform::TestClock clock;
  const PadControls pad = filledPad(Full);
  const std::function<void()> cases[] = {[&] { loseLink(); },
                                         [&] {
                                           gate.forgetAnswers();
                                           clock.advance(10s);
                                           settle();
                                         },
                                         [&] {  // nobody sells
                                           gate.answers["SYMBOL_GET_MARKETPRICE"].replace("41.30", "0");
                                           settleAll();
                                         }};
  for (const auto& fail : cases) {
    enter(pad.price(), "40");
    clock.advance(2ms);
    press(Qt::Key_F4);
    EXPECT_EQ(pad.price().value(), 40);
    fail();
    EXPECT_EQ(pad.price().value(), 0);
  }
}

// Whoever has read it places the order again.
TEST_F(PadOrderTest, WhatTheUserIsToldWasNotSentDoesNotGoWhenTheLinkComesBack) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  const PadControls pad = filledPad(Full);
  alerts.answers = false;
  inNextDialog([this](QWidget& confirmation) {
    app.m_mainStorage.symbols.Clear();
    inNextDialog([this](QWidget& alert) {
      file("SYMBOL_LISTSINGLE", "<ANSWER Symbol='00728' Exchange='HKG' LotSize='500'/>");
      static_cast<QDialog&>(alert).accept();
    });
    static_cast<QDialog&>(confirmation).accept();
  });
  click(pad.button("Buy"));
  settle();
  EXPECT_EQ(alerts.take(), alertOf(Text::NotConnected));
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(PadOrderTest, ALinkThatIsLostBeforeTheLastAnswerLeavesAnOrderInDoubt) {
  const PadControls pad = filledPad(Full);
  click(pad.button("Lock Quantity"));
  click(pad.button("Buy"));
  click(pad.button("Sell"));
  app.m_router.OnApiReplyMessage(gate.takeAnswer());
  loseLink();
  loseLink();
  EXPECT_EQ(alerts.take(), alertOf(Text::OrderInDoubt));
  EXPECT_EQ(ordersSent(), 2) << "nothing is sent by itself";
}

}  // namespace
