// What the other pads of the global zone do beyond the simple one.
#include <QCheckBox>
#include <QToolTip>

#include "controls/edit/DateEdits.h"
#include "orders/GlobalPadFixture.h"
#include "orders/PadHands.h"
#include "resources/Text.h"
#include "support/Listener.h"

namespace {

class GlobalPadsTest : public GlobalPadFixture {
 protected:
  using enum PadField;
  static constexpr WindowKind Turning = WindowKind::OrderInputGlobal, WithMarks = WindowKind::OrderInputGlobalS1,
                              AutoBuy = WindowKind::OrderSimpleAutoGlobalBuy,
                              GlobalOco = WindowKind::OrderInputOCOGlobal,
                              FractionBuy = WindowKind::OrderFractionalShareInputGlobalBuy,
                              FractionSell = WindowKind::OrderFractionalShareInputGlobalSell;

  GlobalPadsTest() {
    app.m_nUserLevel = 2;
    gate.answers["SYMBOL_LISTSINGLE"].replace("/>", " IsFractionalShare='Y'/>");
  }
  static CFloatEdit& number(const PadControls& pad, PadField field) { return pad.field<CFloatEdit>(field); }
  void setOrderDate(const char* day) {
    push("PUSH_EXG_STATUS", QByteArray("<ANSWER Exchange='USEX' Description='ORDER' Date='") + day + "000000'/>");
    settleAll();
  }
};

}  // namespace

TEST_F(GlobalPadsTest, ASaleThatIsHandedInTurnsThePad) {
  const COrders stop =
      original("OrdType='SMO' TriggerPx='11' Status='101' StatusFlag='NNN1" + QByteArray(10, 'N') + "H'");
  for (const WindowKind kind : {Turning, WithMarks}) {
    const PadControls pad = openPad(kind);
    const QString title = pad.view.windowTitle(), key = pad.view.windowKey;
    pad.view.FillOrder({.exchange = "USEX",
                        .symbol = "ACRN",
                        .orderType = "SMO",
                        .quantity = 12.5,
                        .side = SellSide,
                        .copied = &stop});
    settleAll();
    EXPECT_EQ(pad.view.draft(SellSide).notCopied, QString());
    click(pad.button("Sell"));
    EXPECT_TRUE(ordered(R"(BuySell="S" Qty="12" Price="0.0000" OrderType="SMO")"));
    EXPECT_TRUE(ordered(R"(IsHeld="Y")") && ordered(R"(TriggerPx="11.0000")"));
    settleAll();
    click(pad.button("B<=>S"));
    EXPECT_EQ(pad.view.side(), BuySide);
    EXPECT_EQ(pad.view.windowTitle() + pad.view.windowKey, title + key);
    close(pad);
  }
}

TEST_F(GlobalPadsTest, ACopyKeepsAllOrNoneAndItsDayWhereThePadHasThem) {
  file("EXCHANGESTATUS_LISTALL", "<ANSWERS><ROW Exchange='USEX' Description='ORDER' Date='20300304000000'/></ANSWERS>");
  COrders order = original("TimeInForce='GT' ExpiryDate='20300306000000' StatusFlag='" + QByteArray(19, 'N') + "Y'");
  order.Zone = Zone::Global;
  for (const auto& [kind, lost] : {std::pair(Turning, "Good-Till 2030/03/06"), {AutoBuy, "All Or None"}}) {
    const PadControls pad = openPad(kind);
    pad.view.FillOrder({.exchange = "USEX", .symbol = "ACRN", .quantity = 10, .price = 12, .copied = &order});
    settleAll();
    const OrderDraft copy = pad.view.draft(BuySide);
    EXPECT_EQ(copy.notCopied.toStdString(), lost);
    EXPECT_EQ(copy.allOrNothing, kind == Turning);
    EXPECT_EQ(copy.expiry, kind == Turning ? QDate() : QDate(2030, 3, 6));
  }
}

TEST_F(GlobalPadsTest, EnterWithAnotherKeyIsAHotkeyAndPressesNoButton) {
  bindGlobalKey("Alt+Enter", "ORDERCLEAR");
  const PadControls pad = filledGlobalPad(Turning);
  for (const auto held : {Qt::ShiftModifier, Qt::AltModifier}) {
    focus(pad.button("Buy"));
    EXPECT_NE(pad.quantity().value(), 0);
    press(Qt::Key_Return, held);
    EXPECT_EQ(ordersSent(), 0) << held;
  }
  EXPECT_EQ(pad.quantity().value(), 0);
}

TEST_F(GlobalPadsTest, TheKeyOfTheOtherSidePlacesNothingAndShowsWhatTurnsThePad) {
  setOption("HV_KEYSTROKE_GLOBAL_ORDERENTRY", "F5,ORDERBUY;F6,ORDERSELL;F7,TOGGLEBS;");
  const PadControls pad = filledGlobalPad(Turning);
  alerts.answers = false;
  focus(pad.button("Buy"));
  for (const int key : {Qt::Key_F6, Qt::Key_Return}) press(key);
  EXPECT_EQ(ordersSent(), 0) << "the Enter was meant for the confirmation";
  EXPECT_EQ(pad.view.side(), BuySide);
  const QString note = alerts.take().join(u' ');
  EXPECT_TRUE(note.startsWith(u"Sell ACRN 1\n") && note.contains(textOf(Text::ToggleBuySell))) << qPrintable(note);
  EXPECT_FALSE(alerts.stoppedUser);

  EXPECT_TRUE(MessageDialog::saying(note));
  const Listener reader;
  press(Qt::Key_F7);
  EXPECT_EQ(reader.heard, QStringList("Sell"));
  press(Qt::Key_F6);
  EXPECT_TRUE(ordered(R"(Symbol="ACRN" BuySell="S")"));
  EXPECT_FALSE(MessageDialog::saying(note)) << "it has been placed after all";
}

TEST_F(GlobalPadsTest, TheNoteThatAnOrderWasNotPlacedEndsInWhicheverPadItIsPlaced) {
  setOption("HV_KEYSTROKE_GLOBAL_ORDERENTRY", "F5,ORDERBUY;F6,ORDERSELL;");
  const PadControls pad = filledGlobalPad(Turning);
  alerts.answers = false;
  press(Qt::Key_F6);
  const QString note = alerts.take().join(u'|');
  enter(pad.quantity(), "2");
  press(Qt::Key_F6);
  const QString other = alerts.take().join(u'|');
  EXPECT_TRUE(MessageDialog::saying(note) && MessageDialog::saying(other));
  click(filledGlobalPad(GlobalSell).button("Sell"));
  EXPECT_TRUE(ordered(R"(Symbol="ACRN" BuySell="S" Qty="1")"));
  EXPECT_FALSE(MessageDialog::saying(note));
  EXPECT_TRUE(MessageDialog::saying(other));
}

TEST_F(GlobalPadsTest, OnlyTheSecondStyleKeepsMarkedFieldsAfterAnOrder) {
  for (const WindowKind kind : {Turning, WithMarks}) {
    const PadControls pad = filledGlobalPad(kind);
    pad.choose("All Session");
    for (const char* label : {"Symbol", "Session"}) doubleClick(pad.label(label));
    click(pad.button("Buy"));
    settleAll();
    EXPECT_EQ(pad.code().text(), kind == WithMarks ? "ACRN" : "");
    EXPECT_EQ(pad.field(Session).currentText(), kind == WithMarks ? "All Session" : "Normal");
    EXPECT_EQ(pad.quantity().value(), 0);
    close(pad);
  }
}

TEST_F(GlobalPadsTest, AnAutomatedOrderIsForTheExchangesDayUnlessAnotherIsPicked) {
  file("EXCHANGESTATUS_LISTALL", "<ANSWERS><ROW Exchange='USEX' Description='ORDER' Date='20300304000000'/></ANSWERS>");
  const PadControls pad = openPad(AutoBuy);
  auto& date = pad.field<DateEdit>(Expiry);
  const auto fill = [&](const char* quantity) {
    enter(pad.code(), "acrn");
    settleAll();
    enter(pad.quantity(), quantity);
    enter(number(pad, SellSpread), "2");
  };
  fill("10");
  EXPECT_EQ(date.date(), QDate(2030, 3, 4));

  setOrderDate("20300305");
  EXPECT_EQ(date.date(), QDate(2030, 3, 5));
  click(pad.button("Buy"));
  EXPECT_TRUE(ordered(R"(TimeInForce="DAY" Expiry="")") && ordered(R"(BuySpread="0" SellSpread="2")"));
  settleAll();

  fill("20");
  date.setDate({2030, 3, 6});
  click(pad.button("Buy"));
  EXPECT_TRUE(ordered(R"(TimeInForce="GT" Expiry="20300306000000")"));
  settleAll();

  fill("30");
  date.setDate({2030, 3, 6});
  setOrderDate("20300307");
  click(pad.button("Buy"));
  EXPECT_EQ(alerts.take(), QStringList{"Invalid Date Range\nExpiry Date: 2030/03/07 - 2030/09/03"})
      << "the picked day has passed";
  EXPECT_EQ(ordersSent(), 2);

  click(pad.button("Clear"));
  EXPECT_EQ(date.date(), QDate(2030, 3, 7));
  EXPECT_EQ(number(pad, SellSpread).value(), 0);

  app.m_nUserLevel = 0;
  EXPECT_FALSE(openPad(AutoBuy).field<DateEdit>(Expiry).isEnabled());
}

TEST_F(GlobalPadsTest, TheWheelTurnsTheLoopCountEvenWhereItLeavesPricesAlone) {
  setOption("HV_OPT_NO_MOUSE_SCROLL_PRICE_QTY", "Y");
  const PadControls pad = filledGlobalPad(AutoBuy);
  pad.field<QCheckBox>(Loop).click();
  for (const PadField field : {Price, SellSpread, LoopCount}) {
    focus(number(pad, field));
    emit number(pad, field).wheelTurned(1);
  }
  EXPECT_EQ(pad.price().value(), 12.34);
  EXPECT_EQ(number(pad, SellSpread).value(), 0);
  EXPECT_EQ(number(pad, LoopCount).value(), 3);
}

TEST_F(GlobalPadsTest, InEveryPadTheWheelStepsOnlyTheFocusedNumber) {
  for (const WindowKind kind : kGlobalPads) {
    SCOPED_TRACE(int(kind));
    const PadControls pad = filledGlobalPad(kind);
    rollOverAll(pad);
    close(pad);
  }
}

TEST_F(GlobalPadsTest, TheSecondLegTakesOnlyWhatTheUserSets) {
  const PadControls pad = openPad(GlobalOco);
  pad.choose("All Session");
  focus(pad.field(Side));
  press(Qt::Key_S);
  enter(pad.code(), "acrn");
  settleAll();
  EXPECT_EQ(pad.price().value(), 12.34);
  click(pad.button("Confirm"));
  EXPECT_EQ(focused(), &number(pad, TriggerPrice)) << "at the market's price, it would trade at once";
  enter(number(pad, TriggerPrice), "11.5");
  click(pad.button("Confirm"));
  EXPECT_EQ(focused(), &number(pad, OcoPrice));
  focus(number(pad, OcoPrice));  // has lost the keyboard to the message
  press(Qt::Key_Down);           // from the latest price, 12.3456
  alerts.take();
  click(pad.button("Confirm"));
  EXPECT_EQ(alerts.take(), alertOf(Text::OcoAllSessionWarning));
  EXPECT_TRUE(ordered(R"(AccountID="US7" AccountType="G" Exchange="USEX" Symbol="ACRN" BuySell="S" Qty="1")"));
  EXPECT_TRUE(ordered(R"(OCOPx="12.3400" OCOTrigPx="11.5000" OCOTrigCondition="2" OCOTrigSession="1")"));
}

TEST_F(GlobalPadsTest, TheSecondPriceLastsAsLongAsItsInstrument) {
  bindGlobalKey("F7", "CLEARFIELD");
  const PadControls pad = filledGlobalPad(GlobalOco);
  pad.setSecondLeg(12.34);
  click(pad.button("Lock Symbol"));
  click(pad.button("Clear"));
  EXPECT_EQ(number(pad, TriggerPrice).value(), 0);
  EXPECT_EQ(number(pad, OcoPrice).value(), 12.34);
  focus(number(pad, OcoPrice));
  press(Qt::Key_F7);
  EXPECT_EQ(number(pad, OcoPrice).value(), 0);

  enter(number(pad, OcoPrice), "13");
  click(pad.button("Lock Symbol"));
  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='TB0531' Exchange='USEX' InstrumentType='TBOND' LotSize='1'/>";
  enter(pad.code(), "TB0531");
  settleAll();
  EXPECT_TRUE(pad.shows("Symbol not exist"));
  EXPECT_EQ(number(pad, OcoPrice).value(), 0);
}

TEST_F(GlobalPadsTest, NoKeySendsAnOrderWithTwoLegs) {
  setOption("HV_KEYSTROKE_GLOBAL_ORDERENTRY", "F5,ORDERBUY;F6,ORDSUBMIT;");
  const PadControls pad = filledGlobalPad(GlobalOco);
  pad.choose("B");
  pad.setSecondLeg(12.5);
  focus(pad.button("Confirm"));
  for (const int key : {Qt::Key_F5, Qt::Key_F6, Qt::Key_Return}) press(key);
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(GlobalPadsTest, AnAmountIsNeitherProposedNorMultiplied) {
  setOption("HV_KEYSTROKE_GLOBAL_ORDERENTRY", "F2,FILL3ZERO;F3,QTYUP;F4,TOGGLEBS;F5,ORDERBUY;");
  const PadControls pad = filledGlobalPad(FractionBuy);
  EXPECT_EQ(pad.quantity().value(), 0);
  focus(pad.quantity());
  pad.quantity().selectAll();
  type("100");
  press(Qt::Key_Period, Qt::KeypadModifier);
  type("5");
  for (const int key : {Qt::Key_F2, Qt::Key_F3, Qt::Key_F4, Qt::Key_Up, Qt::Key_F5}) press(key);
  EXPECT_TRUE(ordered(R"(BuySell="B" Qty="0.00000" Price="12.3400")") && ordered(R"(CashOrderQty="100.50")"));
}

TEST_F(GlobalPadsTest, AllOfAFractionIsNeverMoreThanIsHeld) {
  const_cast<std::vector<CEAccount>&>(app.GetEAccountList())  // as if it had been chosen at the logon
      .push_back(CEAccount::CreateFromXml(XmlNode::parse(QByteArray("<ROW AccountID='US7' AccountType='G'/>"))));
  file("INSTRUMENTBALANCE_LISTBYACCOUNTID",
       "<ANSWERS><ROW AccountID='US7' AccountType='G' Exchange='USEX' Symbol='ACRN' Ledger='2.466519'/></ANSWERS>");
  const PadControls pad = openPad(FractionSell);
  enter(pad.code(), "acrn");
  click(pad.button("Max S"));  // before the answer to the code
  settleAll();
  click(pad.button("Sell"));
  EXPECT_TRUE(ordered(R"(BuySell="S" Qty="2.46651")") && ordered(R"(CashOrderQty="0.00")"));
}
