// The same order once more: the same press, another order, or one that the user is asked about.
#include "orders/GlobalPadFixture.h"
#include "orders/PadHands.h"

using namespace Qt::StringLiterals;

namespace {

template <class Fixture>
struct SameOrderTwice : PadHands<Fixture> {
  using enum PadField;

  // All stays in the pad after an order: until the answer it is the same press, and then another order.
  void pressOnForAnOrderThatStays(WindowKind kind, const char* code, std::function<void(const PadControls&)> press) {
    SCOPED_TRACE(int(kind));
    const PadControls pad = this->readyPad(kind, code);
    for (const PadField field : {Symbol, Price, Quantity}) this->click(*pad.view.fields().at(field).lock);
    const int before = this->ordersSent();
    platform::TestClock clock;
    for (int orders = 1; orders <= 3; ++orders) {
      clock.advance(std::chrono::seconds(1));
      for (int again = 0; again < 3; ++again) press(pad);
      EXPECT_EQ(this->ordersSent() - before, orders);
      this->settleAll();
    }
    this->closeForGood(pad);
  }
  void placeWithoutAnswer(const PadControls& pad, platform::TestClock& clock) {
    this->click(this->buyButton(pad));
    this->gate.forgetAnswers();
    clock.advance(std::chrono::seconds(11));
    this->settle();
  }
};
using SameOrderTwiceTest = SameOrderTwice<PadFixture>;
using GlobalSameOrderTwiceTest = SameOrderTwice<GlobalPadFixture>;

}  // namespace

TEST_F(SameOrderTwiceTest, AnImpatientHandPlacesAnOrderThatStaysInThePadOnce) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F4,BBESTASKSEND;F5,ORDERBUY;");
  pressOnForAnOrderThatStays(Full, "728", [this](const PadControls& pad) { click(buyButton(pad)); });
  pressOnForAnOrderThatStays(Full, "728", [](const PadControls&) { hands::hold(Qt::Key_F5, 0); });
  pressOnForAnOrderThatStays(Full, "728", [](const PadControls&) { hands::hold(Qt::Key_F4, 0); });
}

TEST_F(GlobalSameOrderTwiceTest, AnImpatientHandPlacesAnOrderThatStaysInThePadOnce) {
  bindGlobalKey("F5", "ORDERBUY");
  pressOnForAnOrderThatStays(WindowKind::OrderInputGlobal, "acrn",
                             [](const PadControls&) { hands::hold(Qt::Key_F5, 0); });
}

// The price may have moved since the first press.
TEST_F(SameOrderTwiceTest, APriceKeyPressedAgainBeforeItsOrderIsAnsweredMeansTheSameOrder) {
  bindKey("F5", "BBESTASKSEND");
  readyPad(Full, "728");
  sent();
  const auto pressTwice = [&] {
    for (int i = 0; i < 2; ++i) {
      letTimePass(2);
      hands::hold(Qt::Key_F5, 0);
    }
    return sent();
  };
  EXPECT_EQ(pressTwice(), QStringList("SYMBOL_GET_MARKETPRICE"));
  hands::byItself([&] { app.m_router.OnApiReplyMessage(gate.takeAnswer()); });
  settle();
  EXPECT_EQ(pressTwice(), QStringList("ORDERS_CREATE")) << "which has no answer yet";
}

TEST_F(SameOrderTwiceTest, TheSameOrderEnteredAnewIsAskedForWhileTheFirstHasNoAnswer) {
  const PadControls pad = readyPad(Full, "728");
  const auto place = [&] {
    click(buyButton(pad));
    settle();
    return alerts.take().size();
  };
  EXPECT_EQ(place(), 0);
  EXPECT_EQ(place(), 0) << "an impatient second press";
  EXPECT_EQ(ordersSent(), 1);
  letTimePass(600);
  enter(pad.code(), u"728"_s);
  retype(pad.price(), u"41.25"_s);
  retype(pad.quantity(), u"1000"_s);
  EXPECT_EQ(place(), 1);
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(SameOrderTwiceTest, AnotherClickOnTheSamePriceIsAnotherOrderWhileTheFirstHasNoAnswer) {
  for (const bool ordersAtOnce : {true, false}) {
    SCOPED_TRACE(ordersAtOnce);
    const PadControls pad = readyPad(Full, "728");
    click(pad.button("Clear"));
    const int before = ordersSent();
    const auto clickPrice = [&] {
      pad.view.FillOrder({.exchange = u"HKG"_s, .symbol = u"00728"_s, .price = 41, .side = BuySide});
      letTimePass(600);
    };
    clickPrice();
    click(buyButton(pad));
    letTimePass(600);
    clickPrice();
    if (!ordersAtOnce) settleAll();
    EXPECT_EQ(pad.code().text(), "00728") << "the answer to the first leaves the second alone";
    click(buyButton(pad));
    settle();
    EXPECT_EQ(alerts.take().size(), ordersAtOnce ? 1 : 0) << "whether it is another one";
    settleAll();
    EXPECT_EQ(ordersSent() - before, 2);
    closeForGood(pad);
  }
}

TEST_F(SameOrderTwiceTest, TheSameOrderIsAskedForWhileItIsNotKnownWhatBecameOfTheFirst) {
  platform::TestClock clock;
  const PadControls pad = readyPad(Full, "728");
  placeWithoutAnswer(pad, clock);
  EXPECT_EQ(alerts.take(), alertOf(Text::OrderOverdue));
  alerts.confirms = false;
  for (const auto& [confirmations, level] : {std::pair("NNN", 0), {"YNN", 0}, {"NNN", 2}}) {
    setOption("HV_OPT_CONFIRM_FLAG", confirmations);
    app.m_nUserLevel = level;
    click(buyButton(pad));
    EXPECT_EQ(alerts.take(), QStringList(u"Buy 00728 1,000 @ 41.25\n"_s + textOf(Text::SameOrderOnItsWay)));
    EXPECT_EQ(ordersSent(), 1) << confirmations << level;
  }
  alerts.confirms = true;
  click(buyButton(pad));
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(SameOrderTwiceTest, AnOrderInDoubtIsAskedForAlsoAfterAnotherOneAndInAnotherPad) {
  platform::TestClock clock;
  const PadControls pad = readyPad(Full, "728");
  placeWithoutAnswer(pad, clock);
  alerts.take();
  retype(pad.quantity(), u"500"_s);
  click(buyButton(pad));
  settleAll();
  ASSERT_EQ(ordersSent(), 2);
  alerts.take();
  alerts.confirms = false;
  for (const WindowKind kind : {Full, WindowKind::OrderSimpleInputHKGBuy}) {
    click(buyButton(readyPad(kind, "728")));
    EXPECT_EQ(alerts.take(), QStringList(u"Buy 00728 1,000 @ 41.25\n"_s + textOf(Text::SameOrderOnItsWay)));
  }
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(SameOrderTwiceTest, AnOrderThatTheBookShowsIsNotInDoubtWithoutAnAnswer) {
  const QByteArray placed =
      "<ANSWERS><ROW OrderNo='9' Exchange='HKG' Symbol='00728' Side='B' OrderQty='1000' Status='301'/></ANSWERS>";
  const PadControls pad = readyPad(Full, "728");
  platform::TestClock clock;
  click(buyButton(pad));
  gate.forgetAnswers();
  file("ORDERS_LISTBYACCOUNTID", placed);
  clock.advance(std::chrono::seconds(11));
  settle();
  EXPECT_EQ(alerts.take(), QStringList());
  click(buyButton(pad));
  EXPECT_EQ(ordersSent(), 1) << "it has left the pad, as after an answer";
  click(buyButton(readyPad(Full, "728")));
  EXPECT_EQ(alerts.take(), QStringList());
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(SameOrderTwiceTest, AnOrderIsInDoubtUntilTheBookShowsIt) {
  platform::TestClock clock;
  placeWithoutAnswer(readyPad(Full, "728"), clock);
  alerts.take();
  file("ORDERS_LISTBYACCOUNTID",
       "<ANSWERS><ROW OrderNo='9' Exchange='HKG' Symbol='00728' Side='B' OrderQty='1000' Status='402'/></ANSWERS>");
  click(buyButton(readyPad(Full, "728")));
  EXPECT_EQ(alerts.take(), QStringList()) << "the user has cancelled it";
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(SameOrderTwiceTest, AnOrderInDoubtLeavesThePadOnceTheBookShowsIt) {
  platform::TestClock clock;
  for (const bool isMended : {false, true}) {
    const PadControls pad = readyPad(Full, "728");
    placeWithoutAnswer(pad, clock);
    alerts.take();
    if (isMended) retype(pad.quantity(), u"500"_s);
    const int number = isMended ? 10 : 9;
    file("ORDERS_LISTBYACCOUNTID", QStringLiteral("<ANSWERS><ROW OrderNo='%1' Exchange='HKG' Symbol='00728' Side='B' "
                                                  "OrderQty='1000' Status='301'/></ANSWERS>")
                                       .arg(number)
                                       .toUtf8());
    settle();
    EXPECT_EQ(pad.code().text(), isMended ? "00728" : "") << "what has been typed since stays";
    EXPECT_EQ(pad.quantity().text(), isMended ? "500" : "0");
    closeForGood(pad);
  }
}
