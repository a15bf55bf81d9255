// The next order, which is typed while the last one has no answer yet.
#include "orders/GlobalPadFixture.h"
#include "orders/PadHands.h"
#include "shell/dialogs/CInformationDlg.h"

using namespace Qt::StringLiterals;

namespace {

template <class Fixture>
struct NextOrder : PadHands<Fixture> {
  using enum PadField;

  // The price of the next order must not become the quantity of another one at any price.
  void beginTheNextOrderWhileOneIsOut(WindowKind kind, const char* code) {
    SCOPED_TRACE(int(kind));
    this->gate.requests.clear();
    const PadControls pad = this->readyPad(kind, code);
    auto& types = pad.field(OrderType);
    const int usual = this->placeMarketOrder(pad);
    ASSERT_EQ(this->ordersSent(), 1) << qPrintable(this->alerts.take().join(u'|'));
    this->focus(pad.code());
    pad.code().selectAll();
    hands::type(QStringLiteral("9"));
    EXPECT_EQ(pad.code().text().toStdString(), "9");
    EXPECT_EQ(types.currentIndex(), usual);
    EXPECT_FALSE(pad.price().isReadOnly());
    EXPECT_EQ(pad.quantity().value(), 0);
    this->answerAll();
    EXPECT_EQ(pad.code().text().toStdString(), "9");
    this->closeForGood(pad);
  }
};
using NextOrderTest = NextOrder<PadFixture>;
using GlobalNextOrderTest = NextOrder<GlobalPadFixture>;

}  // namespace

TEST_F(NextOrderTest, WhatIsTypedWhileAnOrderIsOutStays) {
  for (const WindowKind kind : kHongKongPads) typeOnWhileAnOrderIsOut(kind, "728");
}

TEST_F(GlobalNextOrderTest, WhatIsTypedWhileAnOrderIsOutStays) {
  gate.answers["SYMBOL_LISTSINGLE"].replace("/>", " IsFractionalShare='Y'/>");
  for (const WindowKind kind : kGlobalPads) typeOnWhileAnOrderIsOut(kind, "acrn");
}

TEST_F(GlobalNextOrderTest, ThatMoneyIsDueForAnOrderIsSaidBesideTheNextOne) {
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1' SettleNeg='Y'/>";
  const PadControls pad = readyPad(WindowKind::OrderInputGlobal, "acrn");
  click(buyButton(pad));
  ASSERT_EQ(ordersSent(), 1) << qPrintable(alerts.take().join(u'|'));
  letTimePass(2);
  retype(pad.quantity(), u"30"_s);
  answerAll();
  const auto* notice = app.mainFrame().findChild<CInformationDlg*>();
  EXPECT_TRUE(notice && !notice->isModal());
  hands::type(u"00"_s);
  EXPECT_EQ(pad.quantity().value(), 3000);
  EXPECT_EQ(alerts.take(), QStringList(u"Buy ACRN 1,000 @ 12.34\n"_s + textOf(Text::SettlementCurrencyShort)));
}

TEST_F(NextOrderTest, TheNextOrderDoesNotInheritTheTypeOfOneThatIsOut) {
  for (const WindowKind kind : {Full, Long, WindowKind::OrderSimpleInputHKGBuy})
    beginTheNextOrderWhileOneIsOut(kind, "728");
}

TEST_F(GlobalNextOrderTest, TheNextOrderDoesNotInheritTheTypeOfOneThatIsOut) {
  for (const WindowKind kind :
       {WindowKind::OrderInputGlobal, WindowKind::OrderInputGlobalS1, WindowKind::OrderSimpleInputGlobalBuy})
    beginTheNextOrderWhileOneIsOut(kind, "acrn");
}

TEST_F(NextOrderTest, TheNextCodeIsTypedBeforeTheAnswerToAnOrder) {
  bindKey("F5", "ORDERBUY");
  for (const WindowKind kind : {Full, Long, Quick, WindowKind::OrderInputS1, WindowKind::OrderSimpleInputHKGBuy}) {
    SCOPED_TRACE(int(kind));
    gate.requests.clear();
    const PadControls pad = readyPad(kind, "728");
    hands::hold(Qt::Key_F5, 0);
    ASSERT_EQ(ordersSent(), 1);
    letTimePass(2);
    hands::type(u"941"_s);
    settleAll();
    EXPECT_EQ(pad.code().text().toStdString(), "941");
    EXPECT_EQ(pad.quantity().value(), 0) << "nothing is left of an order that has gone";
    closeForGood(pad);
  }
}

TEST_F(NextOrderTest, TheAnswerToAnOrderLeavesTheNextOneAlone) {
  bindKey("F5", "BBESTASKSEND");
  const struct {
    const char* answer;
    bool byPriceKey;  // the next one is begun before the order has left
  } cases[] = {{"<ANSWER OrderNo='1'/>", false},
               {"<ANSWER OrderNo='1'/>", true},
               {"<ERRORS><ROW ErrNo='50326'/></ERRORS>", false},
               {"<ERROR ErrNo='1' ErrDesc='no credit'/>", false},
               {"<NONSENSE/>", false}};
  for (const auto& c : cases) {
    gate.answers["ORDERS_CREATE"] = c.answer;
    const PadControls pad = readyPad(Full, "728");
    c.byPriceKey ? press(Qt::Key_F5) : click(buyButton(pad));
    letTimePass(2);
    retype(pad.code(), u"91"_s);
    settleAll();
    app.mainFrame().activateWindow();
    settle();
    EXPECT_EQ(focused(), &pad.code()) << c.answer;
    hands::type(u"4"_s);
    EXPECT_EQ(pad.code().text().toStdString(), "914") << c.answer;
    const QString told = alerts.take().join(u'|');
    const bool isRefused = told.contains(u"no credit");  // and does not read as the refusal of what is typed now
    if (isRefused) {
      EXPECT_TRUE(told.contains(u"Buy 00728 1,000")) << told.toStdString();
    }
    close(pad);
  }
}

// What an order has left in the pad is only its picture.
TEST_F(NextOrderTest, WhateverIsTypedOrClickedAfterAnOrderBeginsTheNextOneInAnEmptyPad) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F5,ORDERBUY;F7,MAXB;F9,BBESTASK;");
  const std::function<void(const PadControls&)> cases[] = {
      [](auto&) { strike(u"9"_s); },
      [](auto&) { hands::hold(Qt::Key_Tab, 0); },
      [](auto&) { hands::hold(Qt::Key_F7, 0); },
      [](auto&) { hands::hold(Qt::Key_F9, 0); },
      [this](auto& pad) { click(pad.quantity()); },
      [this](auto& pad) { click(pad.button("Max S")); },
      [](auto& pad) { pad.view.FillOrder({.exchange = "HKG", .symbol = "00005", .price = 60, .side = BuySide}); },
  };
  for (const bool isRefused : {false, true}) {
    gate.answers["ORDERS_CREATE"] = isRefused ? "<ERROR ErrNo='1' ErrDesc='closed'/>" : "<ANSWER OrderNo='1'/>";
    for (const auto& goOn : cases) {
      SCOPED_TRACE(&goOn - cases);
      const PadControls pad = filledPad(Full);
      strike(u"!"_s);
      ASSERT_TRUE(saysSending(pad));
      EXPECT_EQ(pad.quantity().value(), 500) << "it may still be refused";
      goOn(pad);
      EXPECT_NE(pad.code().text(), "00728");
      EXPECT_EQ(pad.quantity().value(), 0);
      settleAll();
      EXPECT_NE(pad.code().text(), "00728") << "nor does it come back";
      EXPECT_EQ(alerts.take().join(u'|').contains(u"Buy 00728 500"_s), isRefused);
      closeForGood(pad);
    }
  }
}

TEST_F(NextOrderTest, AnAcceptedOrderLeavesTheKeyboardWhereTheUserHasGone) {
  const PadControls pad = readyPad(Full, "728");
  for (const bool goesOn : {true, false}) {
    letTimePass(2);
    click(buyButton(pad));
    letTimePass(2);
    if (goesOn) click(pad.quantity());
    settleAll();
    EXPECT_EQ(pad.quantity().value(), 0);
    EXPECT_EQ(focused(), goesOn ? &pad.quantity() : &pad.code());
    enter(pad.code(), "728");
    settleAll();
  }
}

TEST_F(NextOrderTest, AnOrderTakesTheKeyboardToTheFieldThatTheUserHasChosenUnlessTheNextCodeIsToBeTyped) {
  setOption("HV_OPT_FOCUS", "FOCQTY");
  for (const bool isLocked : {false, true}) {
    const PadControls pad = filledPad(Full);
    if (isLocked) click(pad.button("Lock Symbol"));
    click(buyButton(pad));
    const QWidget& next = isLocked ? static_cast<QWidget&>(pad.quantity()) : pad.code();
    EXPECT_EQ(focused(), &next) << "before the answer";
    settleAll();
    EXPECT_EQ(focused(), &next);
    closeForGood(pad);
  }
}

// The Enter was meant for a confirmation that has not come. In "Price", the next code would be a price.
TEST_F(NextOrderTest, AnEnterAfterAnOrderLeavesTheKeyboardAtTheNextCode) {
  bindKey("F5", "ORDERBUY");
  const PadControls pad = filledPad(Full);
  strike(u"!|"_s);
  settleAll();
  strike(u"|941"_s);
  EXPECT_EQ(pad.code().text(), "941");
}

// In "Quantity", the next code may pass for whole lots.
TEST_F(NextOrderTest, WhoHasMissedARefusalTypesTheNextOrderAsAfterAnyOther) {
  bindKey("F5", "ORDERBUY");
  gate.answers["ORDERS_CREATE"] = "<ERROR ErrNo='1' ErrDesc='closed'/>";
  platform::TestClock clock;
  filledPad(Full);
  strike(u"!"_s);
  settleAll();
  clock.advance(std::chrono::seconds(2));
  settle();
  strike(u"728|40|1500!"_s);
  EXPECT_TRUE(ordered(R"(Symbol="00728" BuySell="B" Qty="1500" Price="40.0000")"));
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(NextOrderTest, ARefusedOrderLeavesByTheOrderKeyAndEnterWhateverTheUserHasMended) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "ORDERBUY");
  platform::TestClock clock;
  const struct {
    const char *what, *refused, *answer, *typed;
  } cases[] = {
      {"the price", "41.27", "", "42!"},
      {"price and quantity", "41.27", "", "42|1000!"},
      {"another code", "41.27", "", "42/728|42|1000!"},
      {"the quantity, refused by the market", "41.25", "<ERROR ErrNo='1' ErrDesc='closed'/>", "||1000!"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    const PadControls pad = filledPad(Full);
    gate.answers["ORDERS_CREATE"] = c.answer;
    retype(pad.price(), QLatin1String(c.refused));
    confirm(true, [] { strike(u"!"_s); });
    settleAll();
    EXPECT_FALSE(alerts.take().isEmpty());
    gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1'/>";
    clock.advance(std::chrono::milliseconds(700));
    settle();
    const int before = ordersSent();
    inNextDialog([](QWidget& confirmation) {
      awaitKeyboard(confirmation);
      strike(u"|"_s);
      EXPECT_FALSE(confirmation.isVisible());
    });
    strike(QLatin1String(c.typed));
    settleAll();
    EXPECT_EQ(ordersSent() - before, 1) << alerts.take().join(u'|').toStdString();
    closeForGood(pad);
  }
}

// The keyboard is at the price of the next order, which is closed again. What is typed there may be that price.
TEST_F(NextOrderTest, ANumberTypedInTheClosedPriceOfARefusedOrderIsItsQuantityAndShown) {
  bindKey("F5", "ORDERBUY");
  platform::TestClock clock;
  const struct {
    const char *typed, *order;
    bool isShown;
  } cases[] = {{"1000", R"(Qty="1000" Price="0.0000")", true},
               {"", R"(Qty="500" Price="0.0000")", false},
               {"|1000", R"(Qty="1000" Price="0.0000")", false}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.typed);
    const PadControls pad = filledPad(Full);
    click(pad.button("Lock Symbol"));
    pad.choose("MO");
    gate.answers["ORDERS_CREATE"] = "<ERROR ErrNo='1' ErrDesc='closed'/>";
    strike(u"!"_s);
    settleAll();
    clock.advance(std::chrono::milliseconds(700));
    settleAll();
    EXPECT_EQ(focused(), &pad.price());
    strike(QLatin1String(c.typed));
    EXPECT_EQ(confirm(true, [] { strike(u"!"_s); }), c.isShown);
    EXPECT_TRUE(ordered(c.order));
    settleAll();
    closeForGood(pad);
  }
}

// On a fast line, the refusal comes before the next order's first key.
TEST_F(NextOrderTest, ARefusalIsANoteThatTakesNoKeyOfTheNextOrderHoweverQuicklyItComes) {
  bindKey("F5", "ORDERBUY");
  platform::TestClock clock;
  for (const bool isFast : {true, false}) {
    SCOPED_TRACE(isFast);
    gate.answers["ORDERS_CREATE"] = "<ERROR ErrNo='1' ErrDesc='no credit'/>";
    const PadControls pad = filledPad(Full);
    gate.requests.clear();
    strike(u"!"_s);
    clock.advance(std::chrono::milliseconds(20));
    if (isFast) answerAll();
    EXPECT_EQ(pad.quantity().value(), 500) << "it can still be mended";
    strike(u"!"_s);
    EXPECT_EQ(ordersSent(), 1) << "the same press";
    clock.advance(std::chrono::milliseconds(300));
    strike(u"7"_s);
    settleAll();
    gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1'/>";
    strike(u"28|"_s);
    settleAll();
    retype(pad.price(), u"40"_s);
    retype(pad.quantity(), u"1500"_s);
    strike(u"!"_s);
    EXPECT_TRUE(ordered(R"(Symbol="00728" BuySell="B" Qty="1500" Price="40.0000")"));
    EXPECT_EQ(ordersSent(), 2);
    EXPECT_EQ(alerts.take(), QStringList(u"Buy 00728 500 @ 41.25\nno credit"_s));
    EXPECT_FALSE(alerts.stoppedUser);
    settleAll();
    closeForGood(pad);
    clock.advance(std::chrono::seconds(3));
  }
}

TEST_F(NextOrderTest, TheNoteAboutARefusedOrderEndsWhenThatOrderIsMendedAndNotWithOneForAnotherStock) {
  bindKey("F5", "ORDERBUY");
  alerts.answers = false;
  platform::TestClock clock;
  for (const bool isMended : {true, false}) {
    gate.answers["ORDERS_CREATE"] = "<ERROR ErrNo='1' ErrDesc='no credit'/>";
    const PadControls pad = filledPad(Full);
    strike(u"!"_s);
    settleAll();
    clock.advance(platform::kTimeToSee);
    settle();
    const QString note = alerts.take().join(u'|');
    EXPECT_TRUE(MessageDialog::saying(note));
    gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1'/>";
    if (!isMended)
      for (const char* answer : {"SYMBOL_LISTSINGLE", "BALANCESFORNEWORDERS"})
        gate.answers[answer].replace("728", "941");
    strike(isMended ? u"|"_s : u"941|"_s);
    settleAll();
    strike(u"|1000!"_s);
    settleAll();
    EXPECT_TRUE(
        ordered(isMended ? R"(Symbol="00728" BuySell="B" Qty="1000")" : R"(Symbol="00941" BuySell="B" Qty="1000")"));
    EXPECT_EQ(bool(MessageDialog::saying(note)), !isMended);
    closeForGood(pad);
  }
}

TEST_F(NextOrderTest, TheNoteAboutARefusedOrderEndsWhenTheSameOrderIsPlacedLater) {
  bindKey("F5", "ORDERBUY");
  alerts.answers = false;
  platform::TestClock clock;
  gate.answers["ORDERS_CREATE"] = "<ERROR ErrNo='1' ErrDesc='no credit'/>";
  const PadControls pad = filledPad(Full);
  const auto place = [&](const QString& price) {
    retype(pad.price(), price);
    retype(pad.quantity(), u"500"_s);
    strike(u"!"_s);
    settleAll();
    clock.advance(std::chrono::milliseconds(300));
    strike(u"728|"_s);  // the next order, before the user can have read the note
    settleAll();
    return alerts.take().join(u'|');
  };
  const QString note = place(u"41"_s), other = place(u"40"_s);
  EXPECT_EQ(note, u"Buy 00728 500 @ 41\nno credit");
  EXPECT_TRUE(MessageDialog::saying(note) && MessageDialog::saying(other));
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1'/>";
  place(u"41"_s);
  EXPECT_FALSE(MessageDialog::saying(note)) << "it would say that the order which trades was not placed";
  EXPECT_TRUE(MessageDialog::saying(other));
}

TEST_F(NextOrderTest, ClearEndsTheNoteAboutARefusedOrderOnceTheUserCanHaveSeenIt) {
  bindKey("F5", "ORDERBUY");
  alerts.answers = false;
  platform::TestClock clock;
  gate.answers["ORDERS_CREATE"] = "<ERROR ErrNo='1' ErrDesc='no credit'/>";
  for (const bool isSeen : {false, true}) {
    const PadControls pad = filledPad(Full);
    strike(u"!"_s);
    settleAll();
    clock.advance(isSeen ? platform::kTimeToSee : platform::kTimeToSee / 2);
    settle();
    const QString note = alerts.take().join(u'|');
    EXPECT_TRUE(MessageDialog::saying(note));
    click(pad.button("Clear"));
    EXPECT_EQ(bool(MessageDialog::saying(note)), !isSeen);
    closeForGood(pad);
  }
}

TEST_F(NextOrderTest, AnOrderThatFailsInAPadThatHasBeenLeftIsNamedBesideTheNextOne) {
  bindKey("F5", "ORDERBUY");
  const PadControls other = openPad(WindowKind::OrderSimpleInputHKGSell);
  const PadControls pad = openPad(Full);
  enter(pad.code(), u"728"_s);
  letTimePass(2);
  retype(pad.price(), u"41"_s);
  retype(pad.quantity(), u"1200"_s);  // no whole lots
  hands::hold(Qt::Key_F5, 0);
  letTimePass(2);
  click(other.code());
  settleAll();
  const std::string told = alerts.take().join(u'|').toStdString();
  EXPECT_TRUE(told.starts_with("Buy 00728 1,200\n")) << told;
  EXPECT_FALSE(alerts.stoppedUser);
}
