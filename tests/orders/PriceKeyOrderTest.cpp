// Orders by a key that fetches their price.
#include "orders/PadHands.h"
#include "trading/OrderOpeners.h"

using namespace Qt::StringLiterals;

namespace {

using PriceKeyOrderTest = PadHands<PadFixture>;

}  // namespace

TEST_F(PriceKeyOrderTest, APriceKeyRightAfterTheCodeShowsWhatTheCodeHasFilledIn) {
  bindKey("F5", "BBESTASKSEND");
  for (const int time : {1, 2}) {  // from then on the code is known
    SCOPED_TRACE(time);
    gate.requests.clear();
    const PadControls pad = openPad(WindowKind::OrderInputHKG);
    pad.quantity().SetValue(7);  // of another instrument
    focus(pad.code());
    hands::type(u"728"_s);
    const auto press = [this] {
      hands::hold(Qt::Key_F5, 0);
      settleAll();
    };
    EXPECT_EQ(confirm(true, press), 1);
    EXPECT_EQ(alerts.take().join(u'|').toStdString(), "");
    EXPECT_TRUE(ordered(R"(Qty="500" Price="41.3000")"));
    closeForGood(pad);
  }
}

TEST_F(PriceKeyOrderTest, APriceKeyRightAfterTheCodeSendsAtOnceWhenItAloneFillsThePad) {
  own2500Shares();
  const struct {
    const char *word, *order;
    bool locksQuantity;
  } cases[] = {{"BBESTASKSEND", R"(BuySell="B" Qty="1000" Price="41.3000")", true},  // the code is new
               {"BBESTASKSEND", R"(BuySell="B" Qty="1000" Price="41.3000")", true},
               {"SHBESTBIDSEND", R"(BuySell="S" Qty="2500" Price="41.2000")", false}};
  for (const auto& c : cases) {
    bindKey("F5", c.word);
    const PadControls pad = openPad(WindowKind::OrderInputHKG);
    retype(pad.price(), u"9"_s);  // of another instrument
    retype(pad.quantity(), u"1000"_s);
    if (c.locksQuantity) click(pad.button("Lock Quantity"));
    focus(pad.code());
    hands::type(u"728"_s);
    hands::hold(Qt::Key_F5, 0);
    settleAll();
    EXPECT_EQ(alerts.take().join(u'|').toStdString(), "") << c.word;
    EXPECT_TRUE(ordered(c.order)) << c.word;
    gate.requests.clear();
    closeForGood(pad);
  }
}

TEST_F(PriceKeyOrderTest, APriceKeyWorksAlsoWhenThePriceComesBeforeItsInstrument) {
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='15500'/>";
  setOption("HV_KEYSTROKE_ORDERENTRY", "F4,MAXB;F5,BBESTASK;");
  const PadControls pad = openPad(WindowKind::OrderInputHKG);
  focus(pad.code());
  hands::type(u"728"_s);
  hands::hold(Qt::Key_F4, 0);
  hands::hold(Qt::Key_F5, 0);
  const CApiReplyData instrument = gate.takeAnswer();
  ASSERT_EQ(instrument.API, "SYMBOL_LISTSINGLE");
  answerAll();
  settle();
  hands::byItself([&] { app.m_router.OnApiReplyMessage(instrument); });
  settleAll();
  EXPECT_EQ(pad.price().value(), 41.3);
  EXPECT_EQ(pad.quantity().value(), 15500) << "the key before it";
}

TEST_F(PriceKeyOrderTest, APriceKeyWaitsForTheLargestQuantity) {
  own2500Shares();
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='15500'/>";
  setOption("HV_KEYSTROKE_ORDERENTRY",
            "F2,BBESTASKSEND;F3,SBESTBIDSEND;F4,MAXB;F5,MAXS;F6,STLMAXB;F7,STLMAXS;F8,ORDERCLEAR;");
  using enum WindowKind;
  const struct {
    WindowKind kind;
    Qt::Key most, sends;
    const char* order;
  } cases[] = {{OrderInputHKG, Qt::Key_F4, Qt::Key_F2, R"(BuySell="B" Qty="15500" Price="41.3000")"},
               {OrderInputHKG, Qt::Key_F5, Qt::Key_F3, R"(BuySell="S" Qty="2500" Price="41.2000")"},
               {OrderSimpleInputHKGBuy, Qt::Key_F4, Qt::Key_F2, R"(BuySell="B" Qty="15500" Price="41.3000")"},
               {OrderInputS2, Qt::Key_F6, Qt::Key_F2, R"(BuySell="B" Qty="31000" Price="41.3000")"}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.order + std::to_string(int(c.kind)));
    gate.requests.clear();
    const PadControls pad = openPad(c.kind);
    enter(pad.code(), u"728"_s);
    for (const Qt::Key key : {c.most, c.sends}) {
      letTimePass(2);
      hands::hold(key, 0);
    }
    EXPECT_EQ(ordersSent(), 0);
    settleAll();
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_TRUE(ordered(c.order));
    closeForGood(pad);
  }
}

TEST_F(PriceKeyOrderTest, TheConfirmationOfAPriceKeyShowsTheLargestQuantityThatHasComeMeanwhile) {
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='15500'/>";
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  setOption("HV_KEYSTROKE_ORDERENTRY", "F2,BBESTASKSEND;F4,MAXB;");
  readyPad(Full, "728");
  for (const Qt::Key key : {Qt::Key_F4, Qt::Key_F2}) {
    letTimePass(2);
    hands::hold(key, 0);
  }
  inNextDialog([](QWidget& confirmation) { static_cast<QDialog&>(confirmation).accept(); });
  settleAll();
  EXPECT_TRUE(ordered(R"(Qty="15500" Price="41.3000")"));
}

TEST_F(PriceKeyOrderTest, AKeyForTheHoldingSellsNoMoreThanTheLockedQuantity) {
  own2500Shares();
  bindKey("F5", "SHBESTBIDSEND");
  for (const bool goesOn : {false, true}) {
    SCOPED_TRACE(goesOn);
    gate.requests.clear();
    const PadControls pad = readyPad(Full, "728");
    retype(pad.quantity(), u"500"_s);
    click(pad.button("Lock Quantity"));
    letTimePass(2);
    hands::hold(Qt::Key_F5, 0);
    letTimePass(2);
    if (goesOn) hands::type(u"914"_s);  // before the price has come
    settleAll();
    EXPECT_TRUE(ordered(R"(BuySell="S" Qty="500" Price="41.2000")"));
    closeForGood(pad);
  }
}

TEST_F(PriceKeyOrderTest, AKeyForTheHoldingThatIsPressedInAnotherWindowSellsTheQuantityInThePad) {
  own2500Shares();
  bindKey("F5", "SHBESTBID");
  orderOpeners().m_orderWindowsA.CreatePool(Full, 1);
  const PadControls pad = openTarget(Full);
  enter(pad.code(), "728");
  settleAll();
  turnToAnotherWindow();
  press(Qt::Key_F5);
  settleAll();
  EXPECT_EQ(pad.price().value(), 41.2);
  EXPECT_EQ(pad.quantity().value(), 500);
}

TEST_F(PriceKeyOrderTest, TheNextOrderIsTypedWhileAPriceKeyWaitsForItsPrice) {
  bindKey("F5", "BBESTASKSEND");
  for (const WindowKind kind : {Full, Quick, WindowKind::OrderInputS2, WindowKind::OrderSimpleInputHKGBuy}) {
    SCOPED_TRACE(int(kind));
    gate.requests.clear();
    const PadControls pad = readyPad(kind, "728");
    letTimePass(2);
    hands::hold(Qt::Key_F5, 0);
    letTimePass(2);
    hands::type(u"914"_s);
    hands::hold(Qt::Key_Tab, 0);
    settleAll();
    EXPECT_EQ(alerts.take().join(u'|').toStdString(), "");
    EXPECT_TRUE(ordered(R"(Symbol="00728" BuySell="B" Qty="1000" Price="41.3000")"));
    EXPECT_EQ(pad.code().text().toStdString(), "00914");
    closeForGood(pad);
  }
}

// The price has come, and the order is about to leave.
TEST_F(PriceKeyOrderTest, TheNextCodeMayBeginBetweenThePriceOfAKeyAndItsOrder) {
  bindKey("F5", "BBESTASKSEND");
  const PadControls pad = readyPad(Full, "728");
  letTimePass(2);
  hands::hold(Qt::Key_F5, 0);
  letTimePass(2);
  hands::byItself([&] { app.m_router.OnApiReplyMessage(gate.takeAnswer()); });
  hands::type(u"9"_s);
  settleAll();
  hands::type(u"14"_s);
  EXPECT_EQ(ordersSent(), 1);
  EXPECT_TRUE(ordered(R"(Symbol="00728" BuySell="B" Qty="1000" Price="41.3000")"));
  EXPECT_EQ(pad.code().text().toStdString(), "914");
  EXPECT_EQ(pad.quantity().value(), 0);
}

TEST_F(PriceKeyOrderTest, TheOrderAfterAPriceKeyMayBeForTheOtherSide) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F5,BBESTASKSEND;F6,ORDERSELL;");
  const PadControls pad = readyPad(Full, "728");
  letTimePass(2);
  hands::hold(Qt::Key_F5, 0);
  letTimePass(2);
  hands::type(u"728"_s);
  hands::hold(Qt::Key_Tab, 0);
  retype(pad.price(), u"41.5"_s);
  retype(pad.quantity(), u"500"_s);
  hands::hold(Qt::Key_F6, 0);
  settleAll();
  EXPECT_EQ(alerts.take().join(u'|').toStdString(), "");
  EXPECT_EQ(ordersSent(), 2);
  EXPECT_TRUE(
      gate.requests.filter(u"ORDERS_CREATE"_s).join(u' ').contains(uR"(BuySell="S" Qty="500" Price="41.5000")"_s));
}

TEST_F(PriceKeyOrderTest, AnOrderWhosePriceComesWhileAnotherOneIsAskedAboutIsAskedAboutNext) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "SBESTBIDSEND");
  const PadControls pad = readyPad(Quick, "728");
  hands::hold(Qt::Key_F5, 0);
  inNextDialog([&](QWidget& dialog) {
    settleAll();
    inNextDialog([](QWidget& next) { static_cast<QDialog&>(next).accept(); });
    dialog.close();
  });
  click(buyButton(pad));
  settleAll();
  EXPECT_EQ(alerts.take(), QStringList());
  EXPECT_EQ(ordersSent(), 1);
  EXPECT_TRUE(ordered(R"(BuySell="S" Qty="1000" Price="41.2000")"));
}
