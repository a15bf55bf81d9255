// Orders that are placed before the server has told what they need: the instrument, a price, the largest quantity.
#include "orders/GlobalPadFixture.h"
#include "orders/PadHands.h"

using namespace Qt::StringLiterals;

namespace {

using WaitingOrderTest = PadHands<PadFixture>;
using GlobalWaitingOrderTest = PadHands<GlobalPadFixture>;

}  // namespace

TEST_F(WaitingOrderTest, ACodeThatIsBeingLookedUpIsNotCalledInvalid) {
  platform::TestClock clock;
  for (const WindowKind kind : kHongKongPads) {
    SCOPED_TRACE(int(kind));
    gate.requests.clear();
    const PadControls pad = openPad(kind);
    if (pad.view.editorOf(Side)) pad.choose(pad.field(Side), u"B"_s);
    focus(pad.code());
    hands::type(u"941"_s);
    for (int asked = 1; asked <= 2; ++asked) {
      click(buyButton(pad));
      EXPECT_EQ(alerts.take(), QStringList());
      EXPECT_TRUE(pad.shows(app.GetText(Text::LookingUpSymbol)));
      EXPECT_FALSE(pad.code().property("invalid").toBool());
      EXPECT_EQ(gate.namesSent().count("SYMBOL_LISTSINGLE"), asked);
      gate.forgetAnswers();  // none will come
      clock.advance(std::chrono::seconds(11));
      settle();
      EXPECT_EQ(alerts.take(), QStringList(u"Buy 00941\n"_s + textOf(Text::SymbolAwaited)));
      EXPECT_FALSE(pad.shows(app.GetText(Text::LookingUpSymbol)));
    }
    EXPECT_EQ(ordersSent(), 0);
    closeForGood(pad);
  }
}

TEST_F(WaitingOrderTest, TheAnswerForACodeThatHasBeenTypedOverEndsTheWaitForIt) {
  const PadControls pad = openPad(Full);
  enter(pad.code(), "728");
  focus(pad.code());
  hands::type(u"94"_s);
  settleAll();
  EXPECT_FALSE(pad.shows(app.GetText(Text::LookingUpSymbol)));
}

TEST_F(GlobalWaitingOrderTest, APriceThatIsOnItsWayIsSeenBeforeItsOrderLeaves) {
  gate.answers["SYMBOL_LISTSINGLE"].replace("/>", " IsFractionalShare='Y'/>");
  for (const WindowKind kind : kGlobalPads) {
    SCOPED_TRACE(int(kind));
    gate.requests.clear();
    const PadControls pad = openPad(kind);
    enter(pad.code(), u"acrn"_s);
    while (!pad.view.symbol()) app.m_router.OnApiReplyMessage(gate.takeAnswer());
    settleTheRest(pad);
    retype(pad.quantity(), u"1000"_s);
    click(buyButton(pad));
    EXPECT_EQ(ordersSent(), 0);
    EXPECT_EQ(confirm(true, [this] { settleAll(); }), 1);
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_TRUE(ordered(R"(Price="12.3400")"));
    settleAll();
    close(pad);
  }
}

TEST_F(WaitingOrderTest, WhatAKnownCodeFillsInIsSeenBeforeItsOrderLeaves) {
  bindKey("F5", "ORDERBUY");
  for (const WindowKind kind : kHongKongPads) {
    if (kind == Oco) continue;  // its trigger is typed after the code
    for (const bool byKey : {true, false}) {
      SCOPED_TRACE(testing::Message() << int(kind) << (byKey ? " by key" : " by click"));
      const PadControls pad = readyPad(kind, "728");
      const bool hasKey = pad.view.keys().knows(u"ORDERBUY"_s);
      const auto buy = [&] { byKey&& hasKey ? hands::hold(Qt::Key_F5, 0) : click(buyButton(pad)); };
      pad.view.ClearPad();
      settleTheRest(pad);
      gate.requests.clear();
      focus(pad.code());
      hands::type(u"728"_s);
      const auto buyAndWait = [&] {
        buy();
        settleAll();
      };
      EXPECT_EQ(confirm(true, buyAndWait), 1);
      EXPECT_EQ(alerts.take().join(u'|').toStdString(), "");
      EXPECT_TRUE(ordered(R"(Qty="500" Price="41.2500")"));
      settleAll();
      closeForGood(pad);
    }
  }
}

TEST_F(WaitingOrderTest, AnOrderLeavesAtOnceWhenOnlyItsCodeIsNew) {
  bindKey("F5", "ORDERBUY");
  for (const bool byKey : {true, false}) {
    const PadControls pad = readyPad(Full, "728");
    click(pad.button("Lock Price"));
    click(pad.button("Lock Quantity"));
    pad.view.ClearPad();
    gate.requests.clear();
    focus(pad.code());
    hands::type(u"728"_s);
    byKey ? hands::hold(Qt::Key_F5, 0) : click(buyButton(pad));
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_TRUE(ordered(R"(Qty="1000" Price="41.2500")")) << byKey;
    settleAll();
    close(pad);
  }
}

// Price and quantity were typed after the code was asked for, and confirmed in a dialog that opened with its answer.
TEST_F(WaitingOrderTest, AnOrderThatHasWaitedForItsCodeLeavesThePadOnceItIsAccepted) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "ORDERBUY");
  const PadControls pad = openPad(WindowKind::OrderInputHKG);
  enter(pad.code(), u"728"_s);
  letTimePass(2);
  retype(pad.price(), u"41"_s);
  retype(pad.quantity(), u"500"_s);
  letTimePass(2);
  hands::hold(Qt::Key_F5, 0);
  EXPECT_EQ(ordersSent(), 0);
  inNextDialog([](QWidget& dialog) {
    const platform::Turn user(platform::Turn::User);
    static_cast<QDialog&>(dialog).accept();
  });
  settleAll();
  EXPECT_TRUE(ordered(R"(Qty="500" Price="41.0000")"));
  EXPECT_EQ(pad.code().text().toStdString(), "");
  EXPECT_EQ(pad.quantity().value(), 0);
}

TEST_F(WaitingOrderTest, TheLargestQuantityIsFoundRightAfterTheCode) {
  own2500Shares();
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='15500'/>";
  using enum WindowKind;
  const struct {
    WindowKind kind;
    const char* word;
    double quantity;
  } cases[] = {{OrderInputHKG, "MAXB", 15500},          {OrderInputHKG, "MAXS", 2500},
               {OrderSimpleInputHKGBuy, "MAXB", 15500}, {OrderSimpleInputHKGSell, "MAXS", 2500},
               {OrderInputS2, "STLMAXB", 31000},        {OrderInputS2, "STL12MAXS", 1000}};
  for (const bool hasTypedOne : {false, true}) {
    for (const auto& c : cases) {
      SCOPED_TRACE(c.word + std::to_string(int(c.kind)) + (hasTypedOne ? " in place of a typed one" : ""));
      bindKey("F5", c.word);
      const PadControls pad = openPad(c.kind);
      focus(pad.code());
      hands::type(u"00728"_s);
      letTimePass(2);
      if (hasTypedOne) retype(pad.quantity(), u"7"_s);
      letTimePass(2);
      hands::hold(Qt::Key_F5, 0);
      settleAll();
      EXPECT_EQ(pad.quantity().value(), c.quantity);
      if (c.kind == OrderInputS2) {
        EXPECT_TRUE(pad.quantity().hasFocus()) << "the next digits are for the quantity";
      }
      closeForGood(pad);
    }
  }
}

TEST_F(WaitingOrderTest, AnOrderForTheLargestQuantityLeavesWithThatAndNotWithTheOneBefore) {
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='15500'/>";
  for (const WindowKind kind : {Full, WindowKind::OrderSimpleInputHKGBuy}) {
    SCOPED_TRACE(int(kind));
    gate.requests.clear();
    const PadControls pad = readyPad(kind, "728");
    letTimePass(2);
    click(pad.button("Max B"));
    click(buyButton(pad));
    EXPECT_EQ(ordersSent(), 0);
    settleAll();
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_TRUE(ordered(R"(Qty="15500")"));

    enter(pad.code(), u"728"_s);
    settleAll();
    letTimePass(2);
    click(pad.button("Max B"));
    letTimePass(2);
    retype(pad.quantity(), u"500"_s);
    click(buyButton(pad));
    EXPECT_TRUE(ordered(R"(Qty="500")")) << "who types another one awaits none";
    settleAll();

    gate.requests.clear();
    enter(pad.code(), u"728"_s);
    letTimePass(2);
    click(pad.button("Max B"));
    letTimePass(2);
    retype(pad.quantity(), u"1000"_s);
    inNextDialog([](QWidget& confirmation) { static_cast<QDialog&>(confirmation).accept(); });
    click(buyButton(pad));
    settleAll();
    EXPECT_TRUE(ordered(R"(Qty="1000")")) << "nor while the code is being looked up";
    closeForGood(pad);
  }
}

TEST_F(WaitingOrderTest, AQuantityThatWasTypedSinceIsNotReplacedByTheLargestOneWhenTheCodeHasCome) {
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='15500'/>";
  bindKey("F5", "MAXB");
  const PadControls pad = openPad(Full);
  focus(pad.code());
  hands::type(u"00728"_s);
  letTimePass(2);
  retype(pad.price(), u"41"_s);
  hands::hold(Qt::Key_F5, 0);
  letTimePass(2);
  retype(pad.quantity(), u"500"_s);
  letTimePass(2);
  while (!pad.view.symbol()) app.m_router.OnApiReplyMessage(gate.takeAnswer());
  settle();
  click(buyButton(pad));
  settleAll();
  EXPECT_TRUE(ordered(R"(Qty="500" Price="41.0000")"));
}

TEST_F(WaitingOrderTest, AStepOfThePriceIsKeptWhenTheCodeIsLookedUpAgain) {
  platform::TestClock clock;
  bindKey("F5", "PXUP");
  const PadControls pad = openPad(Full);
  focus(pad.code());
  hands::type(u"00728"_s);
  retype(pad.price(), u"41"_s);
  retype(pad.quantity(), u"500"_s);
  gate.forgetAnswers();
  clock.advance(std::chrono::seconds(11));
  settle();
  hands::hold(Qt::Key_F5, 0);
  clock.advance(std::chrono::milliseconds(2));
  click(buyButton(pad));
  settleAll();
  EXPECT_TRUE(ordered(R"(Qty="500" Price="41.0500")"));
}

TEST_F(WaitingOrderTest, ALateAnswerUndoesNothingThatWasChosenSince) {
  own2500Shares();
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='15500'/>";
  gate.answers["SYMBOL_GET_MARKETPRICE"] = "<ANSWER Symbol='00728' Exchange='HKG' Nominal='42' Bid='42' Ask='42.05'/>";
  const auto clickPrice = [](const PadControls& pad) {
    pad.view.FillOrder({.exchange = u"HKG"_s, .symbol = u"00728"_s, .price = 41, .side = BuySide});
  };
  const auto clear = [this](const PadControls& pad) {
    click(pad.button("Clear"));
    enter(pad.code(), "728");
  };
  const struct {
    const char* word;
    std::function<void(const PadControls&)> next;
    double quantity, price;
  } cases[] = {{"MAXB", [this](const PadControls& pad) { click(pad.button("Max S")); }, 2500, 41.25},
               {"MAXB", clickPrice, 1000, 41},
               {"MAXB", clear, 500, 41.25},
               {"BBESTASK", clickPrice, 1000, 41}};
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    const PadControls pad = readyPad(WindowKind::OrderInputHKG, "728");
    bindKey("F5", c.word);
    focus(pad.price());
    hands::hold(Qt::Key_F5, 0);
    letTimePass(600);
    c.next(pad);
    settleAll();
    EXPECT_EQ(pad.quantity().value(), c.quantity);
    EXPECT_EQ(pad.price().value(), c.price);
    closeForGood(pad);
  }
}
