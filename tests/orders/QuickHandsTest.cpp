// Keys of a hand that is quicker than the line: each builds on an answer that has yet to come.
#include "core/AppMessages.h"
#include "orders/GlobalPadFixture.h"
#include "orders/PadHands.h"
#include "orders/book/LastOrder.h"
#include "orders/parts/PriceSources.h"
#include "platform/windows/KeyboardPlace.h"
#include "shell/windows/Broadcast.h"
#include "trading/OrderOpeners.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

using QuickHandsTest = PadHands<PadFixture>;
using GlobalQuickHandsTest = PadHands<GlobalPadFixture>;

constexpr const char* kTicks =
    "<ANSWERS><ROW Exchange='HKG' SpreadTableCode='1' FromPrice='20' ToPrice='100' SpreadValue='0.05'/></ANSWERS>";

}  // namespace

// It would go at the market, with its price for a quantity.
TEST_F(GlobalQuickHandsTest, APadThatIsTurnedWhileAMarketOrderIsOutKeepsNothingOfIt) {
  setOption("HV_KEYSTROKE_GLOBAL_ORDERENTRY", "F7,TOGGLEBS;");
  for (const WindowKind kind : {WindowKind::OrderInputGlobal, WindowKind::OrderInputGlobalS1}) {
    SCOPED_TRACE(int(kind));
    const PadControls pad = readyPad(kind, "acrn");
    auto& types = pad.field(OrderType);
    const int usual = placeMarketOrder(pad);
    hands::hold(Qt::Key_F7, 0);
    EXPECT_EQ(pad.view.side(), SellSide);
    letTimePass(2);
    focus(pad.code());
    hands::type(u"b"_s);
    EXPECT_EQ(types.currentIndex(), usual);
    EXPECT_FALSE(pad.price().isReadOnly());
    EXPECT_EQ(pad.view.side(), SellSide);
    settleAll();
    closeForGood(pad);
  }
}

TEST_F(QuickHandsTest, StepsAreCountedFromThePriceThatIsOnItsWay) {
  gate.answers["SPREADTABLE_LISTALL"] = kTicks;
  const struct {
    const char *keys, *typed;  // a price
    double price;
  } cases[] = {{"F6,PXUP;", "", 41.4}, {"F6,PXUP;", "41", 41.15}, {"F4,BBESTASK;F6,PXUP;", "", 41.45}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.price);
    setOption("HV_KEYSTROKE_ORDERENTRY", c.keys);
    const PadControls pad = openPad(WindowKind::OrderInputHKG);
    enter(pad.code(), u"728"_s);
    letTimePass(2);
    if (*c.typed) retype(pad.price(), QLatin1String(c.typed));
    hands::hold(Qt::Key_F4, 0);
    for (int i = 0; i < 3; ++i) {
      letTimePass(2);
      hands::hold(Qt::Key_F6, 0);
    }
    settleAll();
    EXPECT_DOUBLE_EQ(pad.price().value(), c.price);
    closeForGood(pad);
    forgetSymbols();
  }
}

TEST_F(QuickHandsTest, AStepThatWaitsForTheCodeLeavesWhatIsTypedAfterIt) {
  gate.answers["SPREADTABLE_LISTALL"] = kTicks;
  setOption("HV_KEYSTROKE_ORDERENTRY", "F6,PXUP;");
  const PadControls pad = openPad(WindowKind::OrderInputHKG);
  enter(pad.code(), u"728"_s);
  for (const char* typed : {"", "", "41"}) {
    letTimePass(2);
    if (*typed) retype(pad.price(), QLatin1String(typed));
    letTimePass(2);
    hands::hold(Qt::Key_F6, 0);
  }
  settleAll();
  EXPECT_DOUBLE_EQ(pad.price().value(), 41.05);  // only the last step came after it
}

TEST_F(QuickHandsTest, AnOrderRightAfterAPriceKeyTakesThatPriceAndNoneOfBefore) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F4,BBESTASK;F5,ORDERBUY;");
  const PadControls pad = readyPad(WindowKind::OrderInputHKG, "728");
  for (const bool isTypedOver : {false, true}) {
    letTimePass(2);
    hands::hold(Qt::Key_F4, 0);
    letTimePass(2);
    if (isTypedOver) retype(pad.price(), u"41"_s);
    hands::hold(Qt::Key_F5, 0);
    EXPECT_EQ(ordersSent(), int(isTypedOver));
    settleAll();
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_TRUE(ordered(isTypedOver ? R"(Price="41.0000")" : R"(Price="41.3000")"));
    if (!isTypedOver) gate.requests.clear();
    enter(pad.code(), u"728"_s);
    settleAll();
    retype(pad.quantity(), u"1500"_s);
  }
}

// Code and quantity stay, and each pair of keys is an order.
TEST_F(QuickHandsTest, APriceKeyBeginsAnotherOrderThoughTheLastOneStillWaitsForItsPrice) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F4,BBESTASK;F5,ORDERBUY;");
  const PadControls pad = readyPad(Full, "728");
  for (const char* lock : {"Lock Symbol", "Lock Quantity"}) click(pad.button(lock));
  for (const Qt::Key key : {Qt::Key_F4, Qt::Key_F5, Qt::Key_F4, Qt::Key_F5}) {
    letTimePass(2);
    hands::hold(key, 0);
  }
  alerts.answers = false;
  inNextDialog([](QWidget& question) {
    letTimePass(600);  // nobody answers sooner
    static_cast<QDialog&>(question).accept();
  });
  settleAll();
  EXPECT_EQ(alerts.take(), QStringList(u"Buy 00728 1,000 @ 41.3\n"_s + textOf(Text::SameOrderOnItsWay)));
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(QuickHandsTest, AnOrderRightAfterAKeyForTheMostIsForThatAndNotForTheQuantityOfBefore) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F4,STLMAXB;F5,ORDERBUY;");
  readyPad(WindowKind::OrderInputS1, "728");
  hands::hold(Qt::Key_F4, 0);
  letTimePass(2);
  hands::hold(Qt::Key_F5, 0);
  EXPECT_EQ(ordersSent(), 0);
  settleAll();
  EXPECT_EQ(alerts.take(), QStringList());
  EXPECT_TRUE(ordered(R"(Qty="31000")"));
}

// Whoever types quickly is done before the server has told of the code.
TEST_F(QuickHandsTest, AnOrderWaitsForItsCodeAndGoesAsItWasTyped) {
  gate.answers["SPREADTABLE_LISTALL"] = kTicks;
  setOption("HV_KEYSTROKE_ORDERENTRY", "F5,ORDERBUY;");
  for (const bool hasGoneOn : {false, true}) {
    SCOPED_TRACE(hasGoneOn);
    gate.requests.clear();
    const PadControls pad = openPad(WindowKind::OrderInputHKG);
    enter(pad.code(), u"728"_s);
    letTimePass(2);
    retype(pad.price(), u"41"_s);
    retype(pad.quantity(), u"1500"_s);
    for (int press = 0; press < 2; ++press) {
      hands::hold(Qt::Key_F5, 0);
      letTimePass(2);
    }
    EXPECT_EQ(ordersSent(), 0);
    EXPECT_TRUE(saysSending(pad));
    EXPECT_TRUE(isOrderOnItsWay(Zone::HongKong)) << "the order before it is not the last one";
    if (hasGoneOn) retype(pad.code(), u"9"_s);
    settleAll();
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_EQ(ordersSent(), 1);
    EXPECT_TRUE(ordered(R"(Symbol="00728")"));
    EXPECT_TRUE(ordered(R"(Qty="1500")"));
    EXPECT_TRUE(ordered(R"(Price="41.0000")"));
    EXPECT_EQ(pad.code().text().toStdString(), hasGoneOn ? "9" : "");
    EXPECT_EQ(pad.quantity().value(), 0);
    EXPECT_TRUE(isOrderOnItsWay(Zone::HongKong)) << "its answer has come, but not the order itself";
    closeForGood(pad);
    forgetSymbols();
  }
}

TEST_F(QuickHandsTest, SoDoesOneThatIsMoreThanAPlainOrder) {
  gate.answers["SPREADTABLE_LISTALL"] = kTicks;
  const struct {
    WindowKind kind;
    PadField more;  // that belongs to it
    const char *typed, *order;
  } cases[] = {{Oco, OcoPrice, "42", R"(OCOTrigPx="42.0000")"},
               {WindowKind::OrderSimpleAutoHKGBuy, SellSpread, "3", R"(SellSpread="3")"},
               {Full, TriggerPrice, "42", R"(TriggerPx="42.0000")"}};
  for (const auto& [kind, more, typed, order] : cases) {
    SCOPED_TRACE(int(kind));
    gate.requests.clear();
    const PadControls pad = openPad(kind);
    if (pad.view.editorOf(Side)) pad.choose(pad.field(Side), u"B"_s);
    enter(pad.code(), u"728"_s);
    letTimePass(2);
    retype(pad.price(), u"41"_s);
    retype(pad.quantity(), u"1500"_s);
    if (more == TriggerPrice) {
      click(pad.button(">>>"));
      pad.choose(pad.field(TriggerCondition), pad.field(TriggerCondition).itemText(1));
    }
    retype(pad.field<CFloatEdit>(more), QLatin1String(typed));
    click(buyButton(pad));
    EXPECT_TRUE(saysSending(pad)) << alerts.take().join(u'|').toStdString();
    settleAll();
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_EQ(ordersSent(), 1);
    EXPECT_TRUE(ordered(R"(Qty="1500" Price="41.0000")"));
    EXPECT_TRUE(ordered(order));
    closeForGood(pad);
    forgetSymbols();
  }
}

// It would set off the order at once, or never.
TEST_F(QuickHandsTest, AnOrderThatWaitsForItsCodeTakesNoTriggerPriceOfTheOneBefore) {
  const PadControls pad = readyPad(Full, "728");
  click(pad.button(">>>"));
  pad.choose(pad.field(TriggerCondition), pad.field(TriggerCondition).itemText(1));
  retype(pad.field<CFloatEdit>(TriggerPrice), u"42"_s);
  letTimePass(2);
  enter(pad.code(), u"914"_s);
  EXPECT_EQ(pad.field<CFloatEdit>(TriggerPrice).value(), 0);
}

TEST_F(QuickHandsTest, SoDoesOneFromAnotherWindow) {
  gate.answers["SPREADTABLE_LISTALL"] = kTicks;
  const PadControls pad = openPad(Full);
  pad.view.FillOrder({.exchange = u"HKG"_s, .symbol = u"00728"_s, .quantity = 1000, .price = 41.3, .side = SellSide});
  EXPECT_EQ(pad.quantity().value(), 1000);
  click(pad.button("Sell"));
  settleAll();
  EXPECT_EQ(alerts.take(), QStringList());
  EXPECT_EQ(ordersSent(), 1);
  EXPECT_TRUE(ordered(R"(Symbol="00728" BuySell="S" Qty="1000" Price="41.3000")"));
}

TEST_F(QuickHandsTest, APriceThatIsClickedWhileTheCodeIsLookedUpChangesNothingElse) {
  gate.answers["SPREADTABLE_LISTALL"] = kTicks;
  const struct {
    const char *typed, *ordered;
    bool ordersAtOnce;
  } cases[] = {{"2500", R"(Qty="2500" Price="41.0000")", true},
               {"2500", R"(Qty="2500" Price="41.0000")", false},
               {"", R"(Qty="500" Price="41.0000")", false}};
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    gate.requests.clear();
    const PadControls pad = openPad(Full);
    enter(pad.code(), u"728"_s);
    letTimePass(2);
    if (*c.typed) retype(pad.quantity(), QLatin1String(c.typed));
    static_cast<QAbstractButton&>(pad.button("Held")).setChecked(true);
    letTimePass(2);
    pad.view.FillOrder({.exchange = u"HKG"_s, .symbol = u"00728"_s, .price = 41, .side = BuySide});
    letTimePass(2);
    if (!c.ordersAtOnce) settleAll();
    EXPECT_EQ(pad.price().value(), 41);
    click(buyButton(pad));
    settleAll();
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_EQ(ordersSent(), 1);
    EXPECT_TRUE(ordered(c.ordered));
    EXPECT_TRUE(ordered(R"(IsHeld="Y")"));
    closeForGood(pad);
    forgetSymbols();
  }
}

TEST_F(QuickHandsTest, AnImpatientSecondClickOnAPriceLosesNoQuantity) {
  for (const bool hasTyped : {false, true}) {
    const PadControls pad = openPad(Full);
    for (const double price : {41.0, 41.5}) {
      pad.view.FillOrder({.exchange = u"HKG"_s, .symbol = u"00728"_s, .price = price, .side = BuySide});
      letTimePass(2);
      if (hasTyped && price == 41) retype(pad.quantity(), u"3000"_s);
      letTimePass(2);
    }
    settleAll();
    EXPECT_EQ(pad.quantity().value(), hasTyped ? 3000 : 500);
    EXPECT_EQ(pad.price().value(), 41.5);
    closeForGood(pad);
    forgetSymbols();
  }
}

TEST_F(QuickHandsTest, AnOrderWhoseCodeStaysUnknownIsTold) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F5,ORDERBUY;");
  platform::TestClock clock;
  const PadControls pad = openPad(WindowKind::OrderInputHKG);
  for (const bool isAnswered : {false, true}) {
    if (isAnswered) gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER/>";
    enter(pad.code(), u"728"_s);
    clock.advance(2ms);
    retype(pad.price(), u"41"_s);
    retype(pad.quantity(), u"1500"_s);
    hands::hold(Qt::Key_F5, 0);
    clock.advance(2ms);
    retype(pad.code(), u"9"_s);
    if (!isAnswered) gate.forgetAnswers();
    if (!isAnswered) clock.advance(11s);
    settleAll();
    const int why = isAnswered ? Text::InvalidSymbol : Text::SymbolAwaited;
    EXPECT_EQ(alerts.take(), QStringList(u"Buy 00728 1,500\n"_s + textOf(why)));
    EXPECT_EQ(ordersSent(), 0);
    EXPECT_EQ(pad.code().text().toStdString(), "9");
  }
}

TEST_F(QuickHandsTest, AnOrderWhoseTriggerSymbolStaysUnknownIsTold) {
  platform::TestClock clock;
  const PadControls pad = readyPad(Full, "728");
  click(pad.button(">>>"));
  pad.choose("Other Symbol");
  enter(pad.field<QLineEdit>(PadField::TriggerSymbol), u"16"_s);
  enter(pad.field<CFloatEdit>(PadField::TriggerPrice), u"90"_s);
  click(buyButton(pad));
  gate.forgetAnswers();
  clock.advance(11s);
  settleAll();
  EXPECT_EQ(alerts.take(), QStringList(u"Buy 00728 1,000\n"_s + textOf(Text::TriggerSymbolAwaited)));
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(QuickHandsTest, APriceIsTypedWholeWhileAnOrderFromElsewhereWaitsForItsCode) {
  const PadControls pad = readyPad(WindowKind::OrderInputHKG, "728");
  chooseMarketOrder(pad);
  app.m_mainStorage.symbols.Clear();
  pad.view.FillOrder({.exchange = u"HKG"_s, .symbol = u"00728"_s, .orderType = u"LL"_s, .quantity = 500});
  focus(pad.price());
  hands::type(u"12"_s);
  EXPECT_EQ(pad.price().value(), 12);
}

TEST_F(QuickHandsTest, AnOrderThatIsClearedAwayBeforeItsCodeIsKnownDoesNotGo) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F5,ORDERBUY;F8,ORDERCLEAR;");
  const PadControls pad = openPad(WindowKind::OrderInputHKG);
  enter(pad.code(), u"728"_s);
  letTimePass(2);
  retype(pad.price(), u"41"_s);
  retype(pad.quantity(), u"1500"_s);
  hands::hold(Qt::Key_F5, 0);
  letTimePass(2);
  hands::hold(Qt::Key_F8, 0);
  settleAll();
  EXPECT_FALSE(saysSending(pad));
  EXPECT_EQ(alerts.take(), QStringList(u"Buy 00728 1,500\n"_s + textOf(Text::SymbolAwaited)));
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(QuickHandsTest, WhoClearsOrClosesThePadBeforeThePriceOfTheirOrderHasComeIsToldThatItDoesNotGo) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F4,BBESTASK;F5,ORDERBUY;F8,ORDERCLEAR;");
  for (const bool closes : {false, true}) {
    SCOPED_TRACE(closes);
    const PadControls pad = readyPad(WindowKind::OrderInputHKG, "728");
    letTimePass(2);
    hands::hold(Qt::Key_F4, 0);
    letTimePass(2);
    hands::hold(Qt::Key_F5, 0);
    EXPECT_TRUE(saysSending(pad));
    letTimePass(2);
    pad.view.positionKey.clear();
    closes ? close(pad) : hands::hold(Qt::Key_F8, 0);
    settleAll();
    EXPECT_EQ(alerts.take(), QStringList(u"Buy 00728 1,000\n"_s + textOf(Text::PriceAwaited)));
    EXPECT_EQ(ordersSent(), 0);
    if (!closes) close(pad);
  }
}

TEST_F(QuickHandsTest, AnImpatientSecondPressBuysOnceWhileTheOrderWaitsForItsPrice) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F2,BBESTASKSEND;F4,BBESTASK;F5,ORDERBUY;");
  const QList<Qt::Key> cases[] = {{Qt::Key_F4, Qt::Key_F5, Qt::Key_F5}, {Qt::Key_F2, Qt::Key_F5}};
  for (const auto& keys : cases) {
    gate.requests.clear();
    const PadControls pad = readyPad(Full, "728");
    for (const Qt::Key key : keys) {
      letTimePass(2);
      hands::hold(key, 0);
    }
    letTimePass(2);
    click(buyButton(pad));
    EXPECT_EQ(ordersSent(), 0) << "at the price of before";
    EXPECT_TRUE(pad.code().hasFocus());
    settleAll();
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_EQ(ordersSent(), 1);
    closeForGood(pad);
  }
}

TEST_F(QuickHandsTest, AnOrderOfAPriceKeyGoesThoughTheNextCodeFollowsBeforeAnyAnswer) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F4,BBESTASK;F5,ORDERBUY;");
  const PadControls pad = openPad(Full);
  enter(pad.code(), u"728"_s);
  letTimePass(2);
  retype(pad.quantity(), u"1500"_s);
  hands::hold(Qt::Key_F4, 0);
  letTimePass(2);
  hands::hold(Qt::Key_F5, 0);
  letTimePass(2);
  enter(pad.code(), u"941"_s);
  settleAll();
  EXPECT_EQ(alerts.take(), QStringList());
  EXPECT_EQ(ordersSent(), 1);
  EXPECT_TRUE(ordered(R"(Symbol="00728" BuySell="B" Qty="1500" Price="41.3000")"));
  EXPECT_EQ(pad.code().text().toStdString(), "00941");
}

TEST_F(QuickHandsTest, WhoClearsTheNextOrderLeavesAloneTheOneThatWaits) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F2,BBESTASKSEND;F5,ORDERBUY;F8,ORDERCLEAR;");
  gate.answers["SPREADTABLE_LISTALL"] = kTicks;
  const std::pair<Qt::Key, bool> cases[] = {// one waits for its code, the other one for its price
                                            {Qt::Key_F5, false},
                                            {Qt::Key_F5, true},
                                            {Qt::Key_F2, false},
                                            {Qt::Key_F2, true}};
  for (const auto& [key, isElsewhere] : cases) {
    SCOPED_TRACE(testing::Message() << key << isElsewhere);
    gate.requests.clear();
    const PadControls pad = openPad(WindowKind::OrderInputHKG);
    enter(pad.code(), u"728"_s);
    if (key == Qt::Key_F2) settleAll();
    letTimePass(2);
    retype(pad.price(), u"41.3"_s);
    retype(pad.quantity(), u"1500"_s);
    hands::hold(key, 0);
    letTimePass(2);
    isElsewhere ? goOnAndChoose(pad.field(Exchange), u"SSE"_s) : retype(pad.code(), u"99"_s);
    letTimePass(2);
    hands::hold(Qt::Key_F8, 0);
    settleAll();
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_EQ(ordersSent(), 1);
    EXPECT_TRUE(ordered(R"(Symbol="00728" BuySell="B" Qty="1500" Price="41.3000")"));
    EXPECT_EQ(pad.code().text().toStdString(), "");
    EXPECT_FALSE(saysSending(pad));
    closeForGood(pad);
    forgetSymbols();
  }
}

// Half of its quantity would be left, and what is typed next might be the rest or all of it.
TEST_F(QuickHandsTest, ARefusalLeavesTheNextOrdersNumberWhole) {
  loadServiceFor("POOR");
  for (const char* refusal : {"<ERRORS><ROW ErrNo='59999' ErrDesc='No credit'/></ERRORS>",
                              "<ANSWERS><ROW Code='POOR'/></ANSWERS>"}) {  // which a service would cure
    gate.answers["ORDERS_CREATE"] = refusal;
    const PadControls pad = readyPad(WindowKind::OrderInputHKG, "728");
    letTimePass(2);
    click(buyButton(pad));
    letTimePass(2);
    retype(pad.code(), u"728"_s);
    retype(pad.quantity(), u"20"_s);
    settleAll();
    const QStringList told = alerts.take();
    EXPECT_EQ(told.size(), 1);
    EXPECT_TRUE(told.join(u'|').startsWith(u"Buy 00728 1,000 @ 41.25\n"_s)) << told.join(u'|').toStdString();
    EXPECT_FALSE(platform::frontDialog());
    focus(pad.quantity());  // which the note has taken here, without a window system
    hands::type(u"00"_s);
    EXPECT_EQ(pad.quantity().value(), 2000);
    closeForGood(pad);
  }
}

TEST_F(QuickHandsTest, TheNextCodeStaysInSymbolWhereverTheKeyboardGoesAfterAnOrder) {
  for (const char* focusAfter : {"FOCPRICE", "FOCQTY"}) {
    setOption("HV_OPT_FOCUS", focusAfter);
    const PadControls pad = readyPad(WindowKind::OrderInputHKG, "728");
    letTimePass(2);
    click(buyButton(pad));
    letTimePass(2);
    focus(pad.code());
    hands::type(u"941"_s);
    settleAll();
    EXPECT_EQ(pad.code().text().toStdString(), "941") << focusAfter;
    closeForGood(pad);
  }
}

TEST_F(QuickHandsTest, AMaximumThatComesLateLeavesTheKeyboardWhereTheUserTypes) {
  bindKey("F7", "STLMAXB");
  const PadControls pad = readyPad(WindowKind::OrderInputS1, "728");
  hands::hold(Qt::Key_F7, 0);
  letTimePass(2);
  focus(pad.price());
  pad.price().selectAll();
  strike(u"4"_s);
  settleAll();
  strike(u"2"_s);
  EXPECT_EQ(pad.price().value(), 42);
}

TEST_F(QuickHandsTest, APriceThatIsRefreshedLeavesTheKeyboardWhereItIs) {
  setOption("HV_OPT_FOCUS", "FOCQTY");
  const PadControls pad = readyPad(WindowKind::OrderInputQuickHKG, "728");
  letTimePass(2);
  pad.view.FillOrder({.exchange = u"HKG"_s, .symbol = u"00728"_s, .price = 41.2});
  EXPECT_TRUE(pad.quantity().hasFocus());
  settleAll();
  EXPECT_TRUE(pad.quantity().hasFocus());
  EXPECT_EQ(pad.price().value(), 41.2) << "what was clicked is what is bought";
  click(*pad.view.find<PriceRefresh>()->button);
  EXPECT_TRUE(pad.price().hasFocus());
  settleAll();
  EXPECT_NE(pad.price().value(), 41.2);
}

// Ten seconds after the last order of such a key, none of the prices that are awaited may get lost.
TEST_F(QuickHandsTest, APriceKeyIsAnsweredHoweverLongTheLastOrderOfOneHasGone) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F2,BBESTASKSEND;F4,BBESTASK;");
  platform::TestClock clock;
  const PadControls pad = openPad(Full);
  for (const auto key : {Qt::Key_F2, Qt::Key_F4}) {
    enter(pad.code(), u"728"_s);
    settleAll();
    clock.advance(9700ms);
    hands::hold(key, 0);
    clock.advance(200ms);
    settleAll();
  }
  EXPECT_EQ(ordersSent(), 1);
  EXPECT_DOUBLE_EQ(pad.price().value(), 41.3);
}

TEST_F(QuickHandsTest, AnOrderOfAPriceKeyGoesThoughThePadIsTurned) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F2,BBESTASKSEND;F7,TOGGLEBS;");
  const PadControls pad = readyPad(WindowKind::OrderInputS5, "728");
  letTimePass(2);
  hands::hold(Qt::Key_F2, 0);
  letTimePass(2);
  hands::hold(Qt::Key_F7, 0);
  settleAll();
  EXPECT_EQ(alerts.take(), QStringList());
  EXPECT_TRUE(ordered(R"(BuySell="B" Qty="1000" Price="41.3000")"));
  EXPECT_EQ(pad.view.side(), SellSide);
}

TEST_F(QuickHandsTest, AnOrderOfAPriceKeyGoesThoughTheNextOneIsForAnotherExchange) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F2,BBESTASKSEND;");
  const PadControls pad = readyPad(Full, "728");
  letTimePass(2);
  hands::hold(Qt::Key_F2, 0);
  letTimePass(2);
  goOnAndChoose(pad.field(Exchange), u"SSE"_s);
  hands::type(u"600018"_s);
  settleAll();
  EXPECT_EQ(alerts.take().join(u'|').toStdString(), "");
  EXPECT_TRUE(ordered(R"(Symbol="00728" BuySell="B" Qty="1000" Price="41.3000")"));
  EXPECT_EQ(pad.code().text().toStdString(), "600018");
}

// Each order clears away its exchange: on a quick line after it, on a slow one under the first digit of the next.
TEST_F(QuickHandsTest, TheNextCodeOfSixDigitsIsMeantAtTheExchangeOfTheMainland) {
  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='600519' Exchange='SSE' LotSize='100' SpreadTableCode='1'/>";
  gate.answers["SPREADTABLE_LISTALL"] =
      "<ANSWERS><ROW Exchange='SSE' SpreadTableCode='1' FromPrice='20' ToPrice='100' SpreadValue='0.05'/></ANSWERS>";
  forgetSymbols();
  const struct {
    const char *code, *exchange;
    bool isAnswered;
  } cases[] = {{"600018", "SSE", false}, {"600018", "SSE", true}, {"941", "HKG", false}};
  for (const auto& [code, exchange, isAnswered] : cases) {
    const PadControls pad = openPad(Full);
    pad.choose(pad.field(Exchange), u"SSE"_s);
    enter(pad.code(), u"600519"_s);
    settleAll();
    retype(pad.price(), u"41"_s);
    retype(pad.quantity(), u"100"_s);
    letTimePass(2);
    click(buyButton(pad));
    EXPECT_TRUE(saysSending(pad)) << alerts.take().join(u'|').toStdString();
    letTimePass(2);
    if (isAnswered) settleAll();
    enter(pad.code(), QLatin1String(code));
    EXPECT_EQ(pad.field(Exchange).currentText().toStdString(), exchange);
    EXPECT_EQ(pad.view.orderType().toStdString(), exchange == std::string("SSE") ? "EL" : "LL");
    settleAll();
    enter(pad.code(), u"728"_s);
    EXPECT_EQ(pad.field(Exchange).currentText().toStdString(), "HKG") << "the user has not chosen the other one";
    pad.choose(pad.field(Exchange), u"SSE"_s);
    enter(pad.code(), u"728"_s);
    EXPECT_EQ(pad.field(Exchange).currentText().toStdString(), "SSE") << "now they have";
    settleAll();
    closeForGood(pad);
  }
}

// The first digit of the next order's quantity begins it, where its code stays.
TEST_F(QuickHandsTest, AfterAMarketOrderForALockedCodeTheNextOneIsNone) {
  const PadControls pad = readyPad(WindowKind::OrderInputHKG, "728");
  click(pad.button("Lock Symbol"));
  auto& types = pad.field(OrderType);
  const int usual = placeMarketOrder(pad);
  retype(pad.quantity(), u"2500"_s);
  EXPECT_EQ(types.currentIndex(), usual);
  EXPECT_EQ(pad.code().text().toStdString(), "00728");
  EXPECT_EQ(pad.quantity().value(), 2500);
}

TEST_F(QuickHandsTest, OrdersThatWaitForTheirConfirmationComeUpOneAfterTheOther) {
  gate.answers["SPREADTABLE_LISTALL"] = kTicks;
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  setOption("HV_KEYSTROKE_ORDERENTRY", "F5,ORDERBUY;F6,ORDERSELL;");
  const struct {
    QString quantity;
    Qt::Key key;
    bool isQuickLine = false;
  } orders[] = {{u""_s, Qt::Key_F6}, {u"1500"_s, Qt::Key_F5}, {u"1500"_s, Qt::Key_F5, true}};
  for (const auto& [quantity, key, isQuickLine] : orders) {
    gate.requests.clear();
    const PadControls pad = openPad(WindowKind::OrderInputHKG);
    focus(pad.code());
    hands::type(u"728"_s);
    hands::hold(Qt::Key_F5, 0);
    letTimePass(2);
    if (!quantity.isEmpty()) {
      hands::type(u"728"_s);
      retype(pad.quantity(), quantity);
    }
    if (isQuickLine) settleAll();
    letTimePass(2);
    const auto place = [&, key = key] {
      hands::hold(key, 0);
      settleAll();
    };
    EXPECT_EQ(confirm(true, place), 2);
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_EQ(ordersSent(), 2);
    closeForGood(pad);
    forgetSymbols();
  }
}

// The side was chosen before the answer to a market order came, the code after it.
TEST_F(QuickHandsTest, AnOrderThatBeginsWithItsSideKeepsNoTypeOfTheLastOne) {
  const PadControls pad = readyPad(WindowKind::OrderInputLongHKG, "728");
  auto& types = pad.field(OrderType);
  const int usual = placeMarketOrder(pad);
  goOnAndChoose(pad.field(Side), u"S"_s);
  settleAll();
  letTimePass(2);
  retype(pad.code(), u"9"_s);
  EXPECT_EQ(types.currentIndex(), usual);
  EXPECT_EQ(pad.field(Side).currentText(), "S");
}

TEST_F(QuickHandsTest, AnOrderThatBeginsWithItsSideKeepsNoTermsOfTheLastOne) {
  for (const WindowKind kind : {WindowKind::OrderInputLongHKG, Oco}) {
    SCOPED_TRACE(int(kind));
    gate.requests.clear();
    const PadControls pad = readyPad(kind, "728");
    auto& validity = pad.field(TimeInForce);
    pad.choose(validity, validity.itemText(1));
    letTimePass(2);
    click(buyButton(pad));
    ASSERT_EQ(ordersSent(), 1) << qPrintable(alerts.take().join(u'|'));
    letTimePass(2);
    goOnAndChoose(pad.field(Side), u"S"_s);
    letTimePass(2);
    retype(pad.code(), u"728"_s);
    EXPECT_EQ(validity.currentIndex(), 0);
    EXPECT_EQ(pad.field(Side).currentText(), "S");
    settleAll();
    closeForGood(pad);
  }
}

// Of a price that was clicked somewhere else. As a limit order it would trade at once.
TEST_F(GlobalQuickHandsTest, TheTypeThatIsChosenWhileAnInstrumentIsLookedUpStays) {
  orderOpeners().m_orderWindowsB.CreatePool(GlobalBuy, 1);
  const PadControls pad = openTarget(GlobalBuy);
  for (const bool isChosen : {true, false}) {
    SCOPED_TRACE(isChosen);
    app.m_mainStorage.symbols.Clear();
    pad.view.ClearPad();
    if (!isChosen) pad.choose("SLO");  // for the order before
    letTimePass(2);
    orderOpeners().OpenOrderFromQuote({.exchange = "USEX", .symbol = "ACRN", .price = 12.3, .side = BuySide});
    letTimePass(2);
    if (isChosen) pad.choose("SLO");
    if (isChosen) pad.field<QAbstractButton>(Held).click();
    settleAll();
    EXPECT_EQ(pad.code().text(), "ACRN");
    EXPECT_EQ(pad.view.orderType(), isChosen ? "SLO" : "PL");
    EXPECT_EQ(pad.field<QAbstractButton>(Held).isChecked(), isChosen);
  }
}

TEST_F(QuickHandsTest, WhatWasTypedStaysWhenTheAnswerToTheCodeWasLost) {
  gate.answers["SPREADTABLE_LISTALL"] = kTicks;
  for (const WindowKind kind : {Full, Quick, WindowKind::OrderInputS2}) {
    SCOPED_TRACE(int(kind));
    forgetSymbols();
    const PadControls pad = openPad(kind);
    enter(pad.code(), "728");
    gate.forgetAnswers();
    broadcastToChildren(app.mainFrame().desktop(), WM_APP_API_DISCONNECTED);
    settle();
    retype(pad.price(), u"40.5"_s);
    retype(pad.quantity(), u"2000"_s);
    click(buyButton(pad));  // asks for the code once more
    EXPECT_TRUE(saysSending(pad));
    settleAll();
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_TRUE(ordered(R"(Qty="2000" Price="40.5000")"));
    closeForGood(pad);
  }
}

TEST_F(QuickHandsTest, APriceKeyPricesItsOrderThoughTheNextOneIsAMarketOrder) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F2,BBESTASKSEND;");
  const PadControls pad = readyPad(WindowKind::OrderInputHKG, "728");
  letTimePass(2);
  hands::hold(Qt::Key_F2, 0);
  letTimePass(2);
  retype(pad.code(), u"9"_s);
  chooseMarketOrder(pad);
  settleAll();
  EXPECT_EQ(alerts.take().join(u'|').toStdString(), "");
  EXPECT_TRUE(ordered(R"(Qty="1000" Price="41.3000")"));
}
