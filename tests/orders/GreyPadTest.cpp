#include "core/AppMessages.h"
#include "orders/PadHands.h"
#include "shell/windows/Broadcast.h"
#include "trading/OrderOpeners.h"

namespace {

class GreyPadTest : public PadHands<PadFixture> {
 protected:
  static constexpr WindowKind Buy = WindowKind::OrderInputGreyBuy, Compact = WindowKind::OrderInputGreyS1;

  GreyPadTest() {
    for (const WindowKind kind : {Buy, WindowKind::OrderInputGreySell, Compact})
      orderOpeners().m_orderWindowsA.CreatePool(kind, 1);
    file("EXCHANGESTATUS_LISTALL",
         "<ANSWERS><ROW Exchange='HKG' Description='ORDER' Date='20260302' Plus1='20260303'/>"
         "<ROW Exchange='HKG' Description='TRADE' Date='20260302' Plus1='20260303'/></ANSWERS>");
    file("GREY_MKT_BROKER_LISTALL", "<ANSWERS>" + broker("C", "Corvan") + broker("V", "Dravian") +
                                        broker("X", "Switched off", "N") + "</ANSWERS>");
    listStock("00728", "Y", "20260302");
  }
  static QByteArray broker(const QByteArray& code, const QByteArray& name, const QByteArray& isEnabled = "Y") {
    return "<ROW GMBrk='" + code + "' Name='" + name + "' Name1='暗盤" + code + "' Enable='" + isEnabled +
           "' AutoMatch='Y' ListSeq='" + QByteArray::number(int(code[0])) + "'/>";
  }
  void listStock(const QByteArray& code, const QByteArray& isGrey, const QByteArray& date) {
    gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='" + code +
                                        "' Exchange='HKG' SymbolShortName='NEW' Currency='HKD' LotSize='500' "
                                        "SpreadTableCode='1' IsGreyMkt='" +
                                        isGrey + "' ListingDate='" + date + "'/>";
  }
};

TEST_F(GreyPadTest, WhatIsTypedWhileAnOrderIsOutStaysAndSoDoesAllInAnotherLanguage) {
  for (const WindowKind kind : {Buy, Compact}) {
    typeOnWhileAnOrderIsOut(kind, "728");
    changeLanguage(kind, "728");
  }
}

TEST_F(GreyPadTest, UntilItIsListedAStockIsSoldInAGreyPadWhateverTheTargetIs) {
  orderOpeners().m_orderWindowsA.CreatePool(Full, 1);
  openTarget(Full);
  file("GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingName='EnableAutoSetGreyOrder' SettingCategory='SYSTEM' SettingValue='Y'/></ANSWERS>");
  for (const auto& [listed, title] : {std::pair("20260303", "Sell Grey Order"), {"20260302", "Place Order"}}) {
    listStock("08811", "Y", listed);
    file("SYMBOL_LISTSINGLE", gate.answers["SYMBOL_LISTSINGLE"]);
    orderOpeners().OpenOrderFromHolding({.exchange = "HKG", .symbol = "08811", .quantity = 500, .side = SellSide});
    settleAll();
    const PadControls front = padInFront();
    EXPECT_EQ(front.view.windowTitle(), title);
    EXPECT_EQ(front.code().text(), "08811");
  }
}

TEST_F(GreyPadTest, OnlyAGreyStockOfTheRightDayIsTaken) {
  const struct {
    const char *looksAhead, *isGrey, *listed;
    bool byFull, byCompact;
  } cases[] = {{"", "Y", "20260302", true, true},   {"", "Y", "20260303", false, false},
               {"", "N", "20260302", false, false}, {"Y", "Y", "20260302", false, true},
               {"Y", "Y", "20260303", true, false}, {"Y", "N", "20260303", false, false}};
  for (int number = 80000; const auto& c : cases) {
    const QByteArray code = QByteArray::number(++number);
    file("GENERALSETTINGS_LISTSELECTED",
         QByteArray("<ANSWERS><ROW SettingName='EnableAutoSetGreyOrder' SettingCategory='SYSTEM' SettingValue='") +
             c.looksAhead + "'/></ANSWERS>");
    listStock(code, c.isGrey, c.listed);
    for (const auto& [kind, isTaken] : {std::pair(Buy, c.byFull), std::pair(Compact, c.byCompact)}) {
      const PadControls pad = openPad(kind);
      enter(pad.code(), code);
      settleAll();
      EXPECT_TRUE(pad.shows(isTaken ? "NEW" : "Symbol not exist")) << number;
      EXPECT_EQ(pad.quantity().value(), isTaken ? 500 : 0) << number;
      close(pad);
    }
  }
}

TEST_F(GreyPadTest, TheOrderNamesTheChosenBrokerWhoStaysOnlyWhenMarked) {
  app.m_nUserLevel = 2;
  for (const WindowKind kind : {Buy, Compact}) {
    const PadControls pad = filledPad(kind);
    const QComboBox& brokers = pad.field(PadField::GreyBroker);
    EXPECT_EQ(brokers.count(), 2);
    pad.choose("Dravian");
    click(pad.button("Buy"));
    for (const char* part : {R"(Qty="500" Price="41.2500" OrderType="EL")", R"(InputType="G")", R"(GMBrk="V")"})
      EXPECT_TRUE(ordered(part));
    settleAll();
    EXPECT_EQ(brokers.currentText(), "Corvan");

    kind == Buy ? click(pad.label("Grey Mkt")) : doubleClick(pad.label("Grey Mkt"));
    pad.choose("Dravian");
    enter(pad.code(), "728");
    settleAll();
    pad.view.StepQuantity(true);
    click(pad.button("Buy"));
    settleAll();
    EXPECT_EQ(pad.code().text(), "");
    EXPECT_EQ(brokers.currentText(), "Dravian");
    close(pad);
  }
}

TEST_F(GreyPadTest, ABrokerWhoHasGoneIsNotReplacedByAnother) {
  const PadControls pad = filledPad(Buy);
  const auto refill = [this] { broadcastToChildren(app.mainFrame().desktop(), WM_APP_LANGUAGE_CHANGED), settle(); };
  pad.choose("Dravian");
  file("GREY_MKT_BROKER_LISTALL", "<ANSWERS>" + broker("A", "Newcomer") + "</ANSWERS>");
  refill();
  EXPECT_EQ(pad.field(PadField::GreyBroker).currentText(), "Dravian");

  file("GREY_MKT_BROKER_LISTALL", "<ANSWERS>" + broker("V", "Dravian", "N") + "</ANSWERS>");
  refill();
  click(pad.button("Buy"));
  EXPECT_EQ(ordersSent(), 0);
  EXPECT_EQ(focused(), &pad.field(PadField::GreyBroker));
  EXPECT_TRUE(alerts.take().isEmpty());
}

TEST_F(GreyPadTest, ASaleThatIsHandedToTheBuyPadLeavesAsASale) {
  const PadControls pad = openTarget(Buy);
  EXPECT_FALSE(pad.field(PadField::Exchange).isEnabled());
  pad.view.FillOrder({.exchange = "HKG", .symbol = "00728", .quantity = 1000, .price = 42, .side = SellSide});
  settleAll();
  EXPECT_EQ(pad.view.windowTitle(), "Sell Grey Order");
  EXPECT_EQ(pad.view.windowKey, "HV_W_OrdGreySell");
  click(pad.button("Sell"));
  EXPECT_TRUE(ordered(R"(BuySell="S" Qty="1000" Price="42.0000")"));
}

TEST_F(GreyPadTest, EachPadKnowsItsOwnKeys) {
  const struct {
    WindowKind kind;
    const char *key, *word;
    Qt::Key pressed;
    const char* button;
    double price;
    bool isTold = false;  // the order would pass for placed
  } cases[] = {{Buy, "F5", "S2NDASK", Qt::Key_F5, "Sell", 41.35},
               {Buy, "F5", "BBESTBIDP10", Qt::Key_F5, "Buy", 41.25},
               {Compact, "F5", "BBESTBIDP10", Qt::Key_F5, "Buy", 41.7},
               {Compact, "F5", "SBESTBIDM8SEND", Qt::Key_F5, "Buy", 41.25, true},
               {Buy, "F5", "PXUP", Qt::Key_F5, "Buy", 41.25},
               {Compact, "F5", "PXUP", Qt::Key_F5, "Buy", 41.3},
               {Buy, "F5", "ORDERSELL", Qt::Key_F5, "Buy", 41.25, true},
               {Buy, "F5", "ORDSUBMIT", Qt::Key_F5, "Buy", 41.25, true},
               {Buy, "Home", "TOGGLEBS", Qt::Key_Home, "Buy", 41.25},
               {Compact, "Home", "TOGGLEBS", Qt::Key_Home, "Sell", 41.25}};
  for (const auto& c : cases) {
    const PadControls pad = openTarget(c.kind);
    enter(pad.code(), "728");
    settleAll();
    bindKey(c.key, c.word);
    press(c.pressed);
    settleAll();
    EXPECT_TRUE(pad.button(c.button).isEnabled()) << c.word;
    EXPECT_DOUBLE_EQ(pad.price().value(), c.price) << c.word;
    EXPECT_EQ(alerts.take().size(), c.isTold) << c.word;
    close(pad);
    settle();
  }
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(GreyPadTest, TheKeyForThePriceStepsNoQuantity) {
  const PadControls pad = filledPad(Buy);
  bindKey("Up", "PXUP");
  for (CFloatEdit* number : {&pad.quantity(), &pad.price()}) {
    focus(*number);
    press(Qt::Key_Up);
  }
  EXPECT_EQ(pad.quantity().value(), 500);
  EXPECT_EQ(pad.price().value(), 41.3);
}

TEST_F(GreyPadTest, ArrowsLeaveTheKeyboardOnTheOrderButton) {
  const PadControls pad = filledPad(Buy);
  focus(pad.button("Buy"));
  for (const Qt::Key arrow : {Qt::Key_Left, Qt::Key_Right, Qt::Key_Up, Qt::Key_Down}) {
    press(arrow);
    EXPECT_EQ(focused(), &pad.button("Buy")) << arrow;
  }
}

TEST_F(GreyPadTest, TheLargestPurchaseIsAskedForOnlyWithAPrice) {
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='31000'/>";
  const PadControls pad = filledPad(Buy);
  click(pad.button("Max B"));
  settleAll();
  EXPECT_EQ(pad.quantity().value(), 31000);
  sent();
  pad.price().SetValue(0);
  click(pad.button("Max B"));
  EXPECT_EQ(sent(), QStringList());
}

TEST_F(GreyPadTest, TheReasonsAreToldBeforeAServiceIsOffered) {
  loadServiceFor("POOR");
  gate.answers["ORDERS_CREATE"] = "<ANSWERS><ROW Code='POOR'/></ANSWERS>";
  platform::TestClock clock;
  const PadControls pad = filledPad(Buy);
  click(pad.button("Buy"));
  settleAll();
  clock.advance(platform::kTimeToSee);
  settle();
  const QStringList told = alerts.take();
  ASSERT_EQ(told.size(), 2);
  EXPECT_TRUE(told[0].contains("POOR"));
  EXPECT_EQ(told[1], "Borrow more?");
  EXPECT_EQ(pad.quantity().value(), 500);
  EXPECT_TRUE(pad.button("Buy").isEnabled());
}

TEST_F(GreyPadTest, OnlyTheCompactPadSparesFastTradersTheAlertBeforeTheOpening) {
  app.m_bSilentPadErrors = true;
  gate.answers["ORDERS_CREATE"] = "<ERRORS><ROW ErrNo='50320' ErrDesc='Exchange Pre-closed'/></ERRORS>";
  for (const WindowKind kind : {Buy, Compact}) {
    const PadControls pad = filledPad(kind);
    pad.price().SetValue(41);
    click(pad.button("Buy"));
    settleAll();
    EXPECT_EQ(alerts.take().size(), kind == Buy ? 1 : 0);
    EXPECT_TRUE(pad.button("Buy").isEnabled());
    close(pad);
  }
  EXPECT_EQ(ordersSent(), 2);
}

}  // namespace
