#include "core/AppMessages.h"
#include "orders/PadFixture.h"
#include "orders/simple/PreClosedRetry.h"
#include "platform/Clock.h"
#include "resources/Text.h"
#include "shell/dialogs/CIdleTimeoutDlg.h"
#include "shell/views/CMdiBackground.h"
#include "shell/windows/Broadcast.h"
#include "trading/OrderOpeners.h"

using namespace std::chrono_literals;

namespace {

class SimplePadTest : public PadFixture {
 protected:
  static constexpr WindowKind Buy = WindowKind::OrderSimpleInputHKGBuy, AutoBuy = WindowKind::OrderSimpleAutoHKGBuy;
  static constexpr const char* kPreClosed = "<ERRORS><ROW ErrNo='50320' ErrDesc='Exchange Pre-closed'/></ERRORS>";

  SimplePadTest() {
    for (const WindowKind kind : {WindowKind::OrderSimpleInputHKGBuy, WindowKind::OrderSimpleInputHKGSell,
                                  WindowKind::OrderSimpleAutoHKGBuy, WindowKind::OrderSimpleAutoHKGSell})
      orderOpeners().m_orderWindowsA.CreatePool(kind, 1);
  }
  PadControls filledTarget(WindowKind kind) {
    const PadControls pad = openTarget(kind);
    enter(pad.code(), "728");
    settleAll();
    return pad;
  }
};

TEST_F(SimplePadTest, AnOrderFromAnotherWindowOpensThePadOfItsSide) {
  const COrders held = heldOriginal();
  orderOpeners().FillOrderWindow(
      {.exchange = "HKG", .symbol = "00728", .quantity = 1000, .price = 42, .side = SellSide, .copied = &held});
  settleAll();
  const PadControls pad(*app.mainFrame().findChild<COrderTicketView*>());
  EXPECT_EQ(pad.view.windowTitle(), "Sell Input");
  EXPECT_TRUE(pad.button("S").isChecked());
  click(pad.button("Sell"));
  EXPECT_TRUE(
      ordered(R"(BuySell="S" Qty="1000" Price="42.0000" OrderType="LL" Channel="1" ConfirmBox="0" IsHeld="Y")"));

  orderOpeners().ApplyPriceAction({.Side = "B"}, Zone::HongKong);
  ASSERT_TRUE(orderOpeners().m_orderWindowsA.target(BuySide));
  EXPECT_EQ(orderOpeners().m_orderWindowsA.target(BuySide)->GetView().windowTitle(), "Buy Input");
}

// Whoever buys at once afterwards must not buy what stood in the other pad.
TEST_F(SimplePadTest, AnOrderThatTheTargetPadCannotTakeGoesToOneThatCan) {
  const struct {
    WindowKind target;
    const char* exchange;
  } cases[] = {{WindowKind::OrderInputS1, "HKG"}, {Quick, "SSE"}};
  for (const auto& c : cases) {
    orderOpeners().m_orderWindowsA.CreatePool(c.target, 1);
    const PadControls target = filledTarget(c.target);
    for (const char* code : {"00005", "00011"}) {  // the second finds the pad that the first one has opened
      file("SYMBOL_LISTSINGLE", QByteArray("<ANSWER Symbol='") + code + "' Exchange='" + c.exchange +
                                    "' LotSize='100' SpreadTableCode='1'/>");
      orderOpeners().OpenOrderFromQuote({.exchange = c.exchange, .symbol = code, .price = 40});
      settleAll();
      const PadControls front = padInFront();
      EXPECT_EQ(front.view.windowTitle(), "Buy Input");
      EXPECT_EQ(front.code().text(), code);
      EXPECT_EQ(target.code().text(), "00728");
    }
    app.mainFrame().desktop().closeAll();
    settleAll();
  }
}

TEST_F(SimplePadTest, ItIsSavedOnTheSideThatItHasTurnedToAndTurnsOnlyWhereThereIsRoom) {
  bindKey("F5", "BBESTASKSEND");
  const PadControls pad = filledTarget(Buy);
  click(pad.button("B ~ S"));
  EXPECT_EQ(pad.view.windowKey, "HV_W_OrdSellHK");
  EXPECT_EQ(pad.view.GetLayoutEntry(*pad.view.GetParentFrame()).first, "HV_POS_OrdSellHK_0");
  EXPECT_EQ(orderOpeners().m_orderWindowsA.target(SellSide), &pad.view);

  openTarget(Buy);  // the only place for one
  focus(pad.price());
  press(Qt::Key_F5);
  pad.view.FillOrder({.exchange = "HKG", .symbol = "00728", .quantity = 9000, .price = 40, .side = BuySide});
  settleAll();
  EXPECT_EQ(pad.view.windowTitle(), "Sell Input");
  EXPECT_EQ(pad.quantity().value(), 500) << "a purchase must not stand there as a sale";
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(SimplePadTest, ItsBoxesCanBeKept) {
  app.m_nUserLevel = 2;
  const PadControls pad = filledTarget(Buy);
  click(pad.button("All or Nothing"));
  click(pad.button("Held"));
  doubleClick(pad.button("Held"));
  click(pad.button("Buy"));
  settleAll();
  EXPECT_TRUE(pad.button("Held").isChecked());
  EXPECT_FALSE(pad.button("All or Nothing").isChecked());
}

TEST_F(SimplePadTest, AnOrderForAnExchangeThatIsNotOpenYetIsRepeatedUntilSomethingEndsThat) {
  app.m_nOrderRetryDelay = 500;
  const struct {
    const char* name;
    std::function<void(const PadControls&)> end;
    int further;  // tries
  } cases[] = {
      {"taken", [&](auto&) { gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1'/>"; }, 1},
      {"refused", [&](auto&) { gate.answers["ORDERS_CREATE"] = "<ERROR ErrNo='1' ErrDesc='no'/>"; }, 1},
      {"cleared", [&](auto& pad) { click(pad.button("Clear")); }, 0},
      {"turned", [&](auto& pad) { click(pad.button("B ~ S")); }, 0},
      {"link lost", [&](auto&) { broadcastToChildren(app.mainFrame().desktop(), WM_APP_API_DISCONNECTED); }, 0},
  };
  platform::TestClock clock;
  const auto wait = [&] {
    settle();
    clock.advance(500ms);
    settleAll();
  };
  for (const auto& c : cases) {
    clock.advance(10s);  // what was typed into the last pad while it was sending is forgotten
    gate.answers["ORDERS_CREATE"] = kPreClosed;
    const PadControls pad = filledTarget(Buy);
    gate.requests.clear();
    enter(pad.price(), "41.2");
    click(pad.button("Buy"));
    settleAll();
    enter(pad.quantity(), "9000");
    EXPECT_EQ(pad.quantity().value(), 500) << "the pad shows the order that is being sent";
    EXPECT_TRUE(pad.view.find<PreClosedRetry>()->notice->isVisible());
    wait();
    wait();
    EXPECT_EQ(gate.requests.count(lastRequest("ORDERS_CREATE")), 3) << "what was confirmed, and nothing else";
    EXPECT_TRUE(ordered(R"(Qty="500")"));
    EXPECT_FALSE(pad.button("Buy").isEnabled());
    EXPECT_TRUE(pad.shows("PEARL RIVER POWER"));
    EXPECT_TRUE(alerts.take().isEmpty());

    c.end(pad);
    for (int i = 0; i < 3; ++i) wait();
    EXPECT_EQ(ordersSent(), 3 + c.further) << c.name;
    EXPECT_TRUE(pad.button(pad.view.side() == BuySide ? "Buy" : "Sell").isEnabled()) << c.name;
    EXPECT_FALSE(pad.quantity().isReadOnly()) << c.name;
    EXPECT_EQ(pad.price().value() == 0, pad.code().text().isEmpty()) << c.name << ": cleared as a whole, or not at all";
    EXPECT_FALSE(pad.view.find<PreClosedRetry>()->notice->isVisible()) << c.name;
    if (c.name == QLatin1String("link lost")) {
      EXPECT_EQ(alerts.take(), alertOf(Text::NotConnected));
    }
    alerts.take();
    close(pad);
  }
}

TEST_F(SimplePadTest, NoOrderThatWaitsForTheOpeningIsGivenUpWithoutAQuestion) {
  alerts.answers = false;
  app.m_nOrderRetryDelay = 500;
  gate.answers["ORDERS_CREATE"] = kPreClosed;
  platform::TestClock clock;
  const PadControls pad = filledTarget(Buy);
  CChildFrame& frame = *pad.view.GetParentFrame();
  const std::function<bool()> ways[] = {[&] { return frame.closeFrame(); },
                                        [&] { return app.mainFrame().desktop().agreesToCloseAll(); }};
  click(pad.button("Buy"));
  settleAll();
  for (const auto& close : ways) {
    const int before = ordersSent();
    inNextDialog([&](QWidget& question) {
      clock.advance(500ms);
      settleAll();
      EXPECT_EQ(ordersSent(), before) << "none is placed behind the question";
      static_cast<QDialog&>(question).accept();
    });
    EXPECT_FALSE(close());
    EXPECT_EQ(ordersSent(), before + 1) << "it goes on at once";
    settleAll();
  }

  const int before = ordersSent();
  inNextDialog([](QWidget& question) { static_cast<QDialog&>(question).reject(); });
  EXPECT_TRUE(ways[1]());
  clock.advance(5s);
  settleAll();
  EXPECT_EQ(ordersSent(), before);
  EXPECT_FALSE(pad.quantity().isReadOnly()) << "the program may stay after all";
  EXPECT_TRUE(frame.closeFrame()) << "nothing is left to ask";
}

TEST_F(SimplePadTest, ASessionThatExpiresTellsOfTheOrderThatWaitedForTheOpening) {
  app.m_nOrderRetryDelay = 500;
  gate.answers["ORDERS_CREATE"] = kPreClosed;
  platform::TestClock clock;
  click(filledTarget(Buy).button("Buy"));
  settleAll();
  CIdleTimeoutDlg dialog(0);
  dialog.show();
  clock.advance(1s);
  const auto* rest = dialog.findChild<QLabel*>("rest");
  EXPECT_TRUE(rest->isVisible());
  EXPECT_EQ(rest->text(), textOf(Text::WaitingOrderStopped));
}

TEST_F(SimplePadTest, AnOrderWithoutAnAnswerOrOfAClearedPadIsNeverRepeated) {
  app.m_nOrderRetryDelay = 500;
  gate.answers["ORDERS_CREATE"] = kPreClosed;
  platform::TestClock clock;
  const PadControls pad = filledTarget(Buy);
  click(pad.button("Buy"));
  settleAll();
  clock.advance(500ms);
  settle();
  ASSERT_EQ(ordersSent(), 2);
  clock.advance(5s);
  settle();
  click(pad.button("Clear"));
  settleAll();  // the refusal comes only now
  clock.advance(5s);
  settleAll();
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(SimplePadTest, ATryWhoseAnswerIsOverdueIsTheLastThoughItIsRefusedLater) {
  app.m_nOrderRetryDelay = 500;
  gate.answers["ORDERS_CREATE"] = kPreClosed;
  platform::TestClock clock;
  const PadControls pad = filledTarget(Buy);
  click(pad.button("Buy"));
  settleAll();
  clock.advance(500ms);
  settle();
  clock.advance(11s);
  settle();
  EXPECT_TRUE(alerts.take().join(u'|').endsWith(textOf(Text::OrderOverdue)));
  EXPECT_TRUE(pad.button("Buy").isEnabled());

  settleAll();
  EXPECT_EQ(alerts.take().size(), 1) << "the refusal";
  clock.advance(1s);
  settleAll();
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(SimplePadTest, ARefusalIsToldThoughThePadHasBeenClosed) {
  app.m_nOrderRetryDelay = 500;
  const struct {
    const char* answer;
    int alerts;
  } cases[] = {{kPreClosed, 1}, {"<ANSWERS><ROW Code='50001'/></ANSWERS>", 1}, {"<ANSWER OrderNo='1'/>", 0}};
  for (const auto& c : cases) {
    gate.answers["ORDERS_CREATE"] = c.answer;
    const PadControls pad = filledTarget(Buy);
    click(pad.button("Buy"));
    const QPointer<QWidget> view = &pad.view;
    close(pad);
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    ASSERT_FALSE(view);
    settleAll();
    EXPECT_EQ(alerts.take().size(), c.alerts) << c.answer;
  }
}

TEST_F(SimplePadTest, TheAutomatedOrderLeavesWithItsSpreadsAndItsLoop) {
  app.m_nUserLevel = 1;
  const PadControls pad = openTarget(AutoBuy);
  pad.view.FillOrder({.exchange = "HKG", .symbol = "00728", .orderType = "AO", .quantity = 1000, .price = 41});
  settleAll();
  auto &buySpread = pad.field<CFloatEdit>(PadField::BuySpread),
       &sellSpread = pad.field<CFloatEdit>(PadField::SellSpread);
  EXPECT_TRUE(buySpread.isReadOnly());
  enter(sellSpread, "23");
  focus(sellSpread);
  for (int i = 0; i < 3; ++i) press(Qt::Key_Up);
  EXPECT_EQ(sellSpread.value(), 24);
  auto &loop = pad.field<QAbstractButton>(PadField::Loop), &partly = pad.field<QAbstractButton>(PadField::PartialFill);
  loop.click();
  EXPECT_FALSE(partly.isEnabled());
  enter(buySpread, "3");
  enter(pad.field<QLineEdit>(PadField::LoopCount), "5");
  click(pad.button("Buy"));
  EXPECT_TRUE(ordered(R"(OrderType="LL")"));
  EXPECT_TRUE(ordered(R"(BuySpread="3" SellSpread="24" PartialFill="N" Loop="Y" IsAutomated="Y" MaxLoop="5")"));

  loop.click();
  EXPECT_EQ(buySpread.value(), 0);
  partly.click();
  EXPECT_FALSE(loop.isEnabled());
  click(pad.button("B ~ S"));
  EXPECT_TRUE(sellSpread.isReadOnly());
  EXPECT_EQ(sellSpread.value(), 0);
  EXPECT_FALSE(buySpread.isReadOnly());
  EXPECT_TRUE(loop.isEnabled());
}

}  // namespace
