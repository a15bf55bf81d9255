// The fields of the order pads: what a code brings, locks and marks, lists, and orders from other windows.
#include <QClipboard>
#include <QGuiApplication>
#include <QMenu>

#include "core/AppMessages.h"
#include "look/WidgetState.h"
#include "orders/PadFixture.h"
#include "orders/confirm/CFeeCalculatorView.h"
#include "orders/entry/BalanceFigures.h"
#include "orders/entry/Conditions.h"
#include "resources/Text.h"
#include "shell/frame/CMainFrame.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CMdiBackground.h"
#include "shell/windows/Broadcast.h"
#include "support/Listener.h"

namespace {

class PadTest : public PadFixture {
 protected:
  static bool isRed(const QWidget& field) { return field.palette().color(QPalette::Text) == look::kDown; }
  // Balances of other accounts are none of the user's.
  void logOnWithH1() {
    const_cast<std::vector<CEAccount>&>(app.GetEAccountList())
        .push_back(CEAccount::CreateFromXml(XmlNode::parse(QByteArray("<ROW AccountID='H1' AccountType='M'/>"))));
  }
  void loadShanghaiShare() {
    file("SYMBOL_LISTSINGLE", "<ANSWER Symbol='600519' Exchange='SSE' SymbolShortName='TEA' LotSize='100'/>");
  }
};

TEST_F(PadTest, ACodeBringsItsInstrumentPriceAndOneLot) {
  const PadControls pad = openPad(Quick);
  enter(pad.code(), "728");
  settleAll();
  EXPECT_EQ(pad.code().text(), "00728");
  EXPECT_EQ(sent(), QStringList({"SYMBOL_LISTSINGLE", "BALANCESFORNEWORDERS"}));
  EXPECT_EQ(pad.price().value(), 41.25);
  EXPECT_EQ(pad.quantity().value(), 500);
  enter(pad.code(), "728");
  EXPECT_TRUE(sent().isEmpty()) << "nothing has changed";
  focus(pad.code());
  pad.code().insert(QStringLiteral("７２８"));  // as a Chinese input method may write it
  press(Qt::Key_Tab);
  EXPECT_EQ(pad.code().text(), "00728");
  EXPECT_TRUE(sent().isEmpty());

  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='' Exchange='HKG'/>";
  const Listener reader;
  enter(pad.code(), "9");
  EXPECT_EQ(pad.price().value(), 0) << "the old instrument's price says nothing about this one";
  settleAll();
  EXPECT_EQ(pad.label("Symbol not exist").palette().color(QPalette::WindowText), look::kError);
  EXPECT_TRUE(look::isInvalid(&pad.code()));
  EXPECT_EQ(reader.heard, QStringList("Symbol not exist")) << "by a screen reader, once";
  focus(pad.code());
  press(Qt::Key_Backspace);
  EXPECT_FALSE(pad.shows("Symbol not exist")) << "it was said of another code";
  EXPECT_FALSE(look::isInvalid(&pad.code()));
  enter(pad.code(), "668105");
  EXPECT_TRUE(lastHas("SYMBOL_LISTSINGLE", "Symbol=\"668105\"")) << "66810 would be another one";
}

TEST_F(PadTest, WhatIsTypedBeforeTheServerAnswersStays) {
  const PadControls pad = openPad(Full);
  enter(pad.code(), "728");
  enter(pad.quantity(), "3000");
  focus(pad.price());
  type("4");
  settleAll();
  type("0.5");
  EXPECT_EQ(pad.price().value(), 40.5);
  EXPECT_EQ(pad.quantity().value(), 3000);
  EXPECT_EQ(pad.figure("Nominal"), "41.250");
}

TEST_F(PadTest, ANewDayBringsTheMarketsPriceAnewAndLeavesTheUsersOwn) {
  const PadControls pad = filledPad(Full);
  enter(pad.price(), "40.5");
  gate.answers["BALANCESFORNEWORDERS"].replace("41.25", "42.75");
  file("EXCHANGESTATUS_LISTALL", "<ANSWERS><ROW Exchange='HKG' Description='TRADE' Date='20300304'/></ANSWERS>");
  EXPECT_EQ(pad.figure("Nominal"), "");
  settleAll();
  EXPECT_EQ(pad.figure("Nominal"), "42.750");
  EXPECT_EQ(pad.price().value(), 40.5);
}

TEST_F(PadTest, ThePriceOfADayThatBeganWithoutALinkComesLater) {
  const PadControls pad = filledPad(Full);
  enter(pad.price(), "45");
  gate.connected = false;
  file("EXCHANGESTATUS_LISTALL", "<ANSWERS><ROW Exchange='HKG' Description='TRADE' Date='20300304'/></ANSWERS>");
  EXPECT_FALSE(isRed(pad.price())) << "nobody knows what is usual today";
  gate.connected = true;
  logOnWithH1();
  file("CASH_PORTFOLIO", "<ANSWER AccountID='H1' AccountType='M' Ledger='50'/>");
  settleAll();
  EXPECT_EQ(pad.figure("Nominal"), "41.250");
  EXPECT_TRUE(isRed(pad.price()));
}

TEST_F(PadTest, AClickedPriceStandsBesideTheNominalOneAndIsRedWhenItIsFarAway) {
  for (const double price : {41.3, 45.}) {
    const PadControls pad = openPad(Full);
    pad.view.FillOrder({.exchange = "HKG", .symbol = "00728", .price = price, .side = BuySide});
    settleAll();
    EXPECT_EQ(pad.figure("Nominal"), "41.250");
    EXPECT_EQ(pad.price().value(), price);
    EXPECT_EQ(isRed(pad.price()), price == 45);
    close(pad);
  }
}

TEST_F(PadTest, ItsMoneyAndHoldingsAreThoseOfNowHoweverTheyCome) {
  logOnWithH1();
  const PadControls pad = filledPad(Full);
  const auto figures = [&] {
    return QStringList{pad.figure("Buying Power"), pad.figure("Cash Ledger"), pad.figure("Holdings")}
        .join(u' ')
        .toStdString();
  };
  const QByteArray account = "AccountID='H1' AccountType='M' ";
  file("CASH_PORTFOLIO", "<ANSWER " + account + "ClientBP='100' Ledger='50'/>");
  file("INSTRUMENTBALANCE_LISTSEARCH",
       "<ANSWERS><ROW " + account + "Exchange='HKG' Symbol='00728' Ledger='700'/></ANSWERS>");
  EXPECT_EQ(figures(), "100.00 50.00 700");
  push("PUSH_CSH_ALL", "<ANSWER " + account + "ClientBP='90' Ledger='40'/>");
  EXPECT_EQ(figures(), "90.00 40.00 700");

  // 1,000 are in a sale that waits.
  push("PUSH_INS_BAL", "<ANSWER " + account + "Exchange='HKG' Symbol='00728' Ledger='2500' MaxSellLedger='1500'/>");
  pad.view.ClearPad();
  enter(pad.code(), "728");
  settleAll();
  EXPECT_EQ(pad.figure("Holdings"), "2,500") << "whatever the server counts as held when it answers the code";
  click(pad.button("Max S"));
  EXPECT_EQ(pad.quantity().value(), 1500);
}

// Some accounts can buy for more than their portfolio tells.
TEST_F(PadTest, ABuyingPowerWhoseAnswerIsLostWithTheLinkIsAskedForAgain) {
  logOnWithH1();
  file("ACCOUNTTYPE_LIST_TUPLE",
       "<ANSWERS><ROW AccountID='H1' AccountType='M' AccountTypeStatus='1' "
       "Restriction='NNNNNNNNNNNNNNNNNNNY'/></ANSWERS>");
  const PadControls pad = filledPad(Full);
  gate.answers["BUYINGPOWERAIO"] = "<ANSWER AIOBP='80'/>";
  push("PUSH_CSH_ALL", "<ANSWER AccountID='H1' AccountType='M' ClientBP='60' Ledger='50'/>");
  EXPECT_EQ(sent(), QStringList({"BUYINGPOWERAIO"}));
  gate.forgetAnswers();
  broadcastToChildren(app.mainFrame().desktop(), WM_APP_API_DISCONNECTED);
  broadcastToChildren(app.mainFrame().desktop(), WM_APP_LANGUAGE_CHANGED);  // all has been loaded anew
  settleAll();
  EXPECT_EQ(pad.figure("Buying Power"), "80.00");
}

TEST_F(PadTest, LeavingAFieldColoursThePriceAndCorrectsTheQuantity) {
  setOption("HV_OPT_AUTO_CORRECT_LOT_SIZE", "Y");
  for (const WindowKind kind : {Full, Long, Oco, Quick}) {
    const PadControls pad = filledPad(kind);
    enter(pad.price(), "42.5");  // 25 ticks above
    EXPECT_TRUE(isRed(pad.price()));
    EXPECT_EQ(pad.price().toolTip(), "More than 24 price steps from the market");
    enter(pad.price(), "42.45");
    EXPECT_FALSE(isRed(pad.price()));
    EXPECT_EQ(pad.price().toolTip(), "");
    enter(pad.quantity(), "1200");
    EXPECT_EQ(pad.quantity().value(), kind == Full || kind == Long ? 1000 : 1200);
    close(pad);
  }
}

TEST_F(PadTest, ALongFigureWidensItsField) {
  const PadControls pad = filledPad(Long);
  enter(pad.quantity(), "25000000000");
  EXPECT_TRUE(waitFor(
      [&] { return pad.quantity().width() > pad.quantity().fontMetrics().horizontalAdvance("25,000,000,000"); }));
}

// The windows beside the pad would move with each code.
TEST_F(PadTest, TheFullPadIsAsWideForADearStockAsWhenItIsEmpty) {
  for (int language = 0; language < 3; ++language) {
    app.m_pLogonInfo->Language = language;
    const PadControls pad = openPad(Full);
    const int width = pad.view.GetParentFrame()->place().width();
    auto& figures = *pad.view.find<BalanceFigures>();
    figures.nominal.show(8888.888, 3);
    figures.lotSize.show(20000, 0);
    settle();
    EXPECT_EQ(pad.view.GetParentFrame()->place().width(), width) << language;
    close(pad);
  }
}

TEST_F(PadTest, ALongPadGoesOnInASecondLineWhileTheDesktopIsNarrow) {
  CMainFrame& main = app.mainFrame();
  main.resize(1900, 1000);
  const CChildFrame* pad = openPad(Long).view.GetParentFrame();
  const QSize inOneLine = pad->place().size();
  main.resize(inOneLine.width() - 50, 1000);
  EXPECT_TRUE(waitFor(
      [&] { return pad->place().width() <= main.desktop().width() && pad->place().height() > inOneLine.height(); }));
  main.resize(1900, 1000);
  EXPECT_TRUE(waitFor([&] { return pad->place().size() == inOneLine; }));
}

TEST_F(PadTest, LocksHoldAndMarksSurviveAnOrder) {
  app.m_nUserLevel = 2;
  const PadControls pad = filledPad(Quick);
  click(pad.button("Lock Price"));
  doubleClick(pad.label("Symbol"));
  pad.view.StepPrice(true);
  EXPECT_EQ(pad.price().value(), 41.25);
  click(pad.button("Sell"));
  EXPECT_TRUE(ordered(R"(BuySell="S")"));
  settleAll();
  EXPECT_EQ(pad.code().text(), "00728");
  EXPECT_EQ(pad.price().value(), 41.25);
  EXPECT_EQ(pad.quantity().value(), 0);
  click(pad.button("Clear"));
  EXPECT_EQ(pad.code().text(), "");
  EXPECT_EQ(pad.price().value(), 41.25);
}

TEST_F(PadTest, AnotherExchangeUnlocksAndClearsEverything) {
  const PadControls pad = filledPad(Full);
  click(pad.button(">>>"));
  click(pad.button("Lock Symbol"));
  click(pad.button("Lock Quantity"));
  QComboBox& sendTime = pad.listWith("Time To Send");
  pad.choose("SSE");
  EXPECT_EQ(pad.field(PadField::Exchange).currentText(), "SSE");
  EXPECT_EQ(pad.code().text(), "");
  EXPECT_FALSE(pad.quantity().isReadOnly());
  EXPECT_EQ(sendTime.count(), 1);
  loadShanghaiShare();
  enter(pad.code(), "600519");
  EXPECT_FALSE(pad.field(PadField::TriggerCondition).isEnabled());
  EXPECT_FALSE(pad.button("All or Nothing").isEnabled());
}

TEST_F(PadTest, AMarketOrderHasNoPriceAndLastsForToday) {
  const PadControls pad = filledPad(Full);
  click(pad.button(">>>"));
  pad.choose("Good-Till");
  pad.choose("MO");
  EXPECT_TRUE(pad.price().isReadOnly());
  EXPECT_FALSE(pad.listWith("Good-Till").isEnabled());
  click(pad.button("Buy"));
  EXPECT_TRUE(ordered(R"(Price="0.0000" OrderType="MO")"));
  EXPECT_TRUE(ordered(R"(TimeInForce="DAY")"));
}

// What is typed there would be lost, and another quantity would leave.
TEST_F(PadTest, TheKeyboardIsNeverLedIntoThePriceOfAMarketOrder) {
  setOption("HV_OPT_FOCUS", "FOCPRICE");
  setOption("HV_OPT_FOCUS_MAXBUYSELL", "FOCPRICE");
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='15500'/>";
  for (const char* way : {"label", "Max B"}) {
    const PadControls pad = filledPad(Full);
    pad.choose("MO");
    turnToAnotherWindow();
    click(way == QLatin1String("label") ? static_cast<QWidget&>(pad.label("Price")) : pad.button(way));
    settleAll();
    type("2000");
    click(pad.button("Buy"));
    EXPECT_TRUE(ordered(R"(Qty="2000" Price="0.0000" OrderType="MO")")) << way;
    settleAll();
    closeForGood(pad);
  }
}

TEST_F(PadTest, AfterAMarketOrderTheKeyboardIsInThePriceOnlyIfTheNextOrderHasOne) {
  setOption("HV_OPT_FOCUS", "FOCPRICE");
  for (const bool staysMarket : {false, true}) {
    const PadControls pad = filledPad(Full);
    pad.choose("MO");
    click(pad.button("Lock Symbol"));
    if (staysMarket) click(pad.button("Lock Order Type"));
    click(pad.button("Buy"));
    type("41");
    EXPECT_EQ(staysMarket ? pad.quantity().value() : pad.price().value(), 41);
    settleAll();
    closeForGood(pad);
  }
}

TEST_F(PadTest, AnIndexOrAnotherInstrumentTriggersTheOrder) {
  const PadControls pad = filledPad(Full);
  click(pad.button(">>>"));
  pad.choose("Other Symbol");
  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='' Exchange='HKG'/>";
  auto& other = pad.field<QLineEdit>(PadField::TriggerSymbol);
  enter(other, "9");
  settleAll();
  EXPECT_EQ(alerts.take(), alertOf(Text::InvalidSymbol));
  EXPECT_EQ(focused(), &other);
  EXPECT_EQ(pad.code().text(), "00728");

  pad.choose("Index");
  pad.choose(app.GetText(Text::Hstech));
  settle();
  enter(pad.beside<CFloatEdit>(pad.label("Trigger Index")), "5000");
  broadcastToChildren(app.mainFrame().desktop(), WM_APP_LANGUAGE_CHANGED);  // which changes no order
  settle();
  click(pad.button("Buy"));
  EXPECT_TRUE(ordered(R"(TriggerPx="5000.0000" TriggerCondition="1")"));
  EXPECT_TRUE(ordered(R"(TriggerSymbol="HSTECH")"));
}

TEST_F(PadTest, NumbersThatAreTypedBeforeTheCodeStay) {
  file("SYMBOL_LISTSINGLE", "<ANSWER Symbol='00005' Exchange='HKG' LotSize='400' SpreadTableCode='1'/>");
  for (const WindowKind kind : {Full, Long, Quick}) {
    const PadControls pad = openPad(kind);
    enter(pad.quantity(), "3000");
    enter(pad.price(), "40.5");
    enter(pad.code(), "782");  // which does not exist
    settleAll();
    enter(pad.code(), "728");
    settleAll();
    EXPECT_EQ(pad.price().value(), 40.5) << int(kind);
    EXPECT_EQ(pad.quantity().value(), 3000) << int(kind);
    enter(pad.code(), "5");
    settleAll();
    EXPECT_NE(pad.price().value(), 40.5) << "which was for another share";
    EXPECT_EQ(pad.quantity().value(), 400) << int(kind);
    close(pad);
  }
}

TEST_F(PadTest, FieldsThatWereEmptiedAgainBeforeTheCodeTakeItsNumbers) {
  const PadControls pad = openPad(Full);
  for (CFloatEdit* number : {&pad.price(), &pad.quantity()}) {
    enter(*number, "728");
    enter(*number, "0");
  }
  enter(pad.code(), "728");
  settleAll();
  EXPECT_EQ(pad.price().value(), 41.25);
  EXPECT_EQ(pad.quantity().value(), 500);
}

TEST_F(PadTest, ANumberForAnOrderFromAnotherWindowDoesNotStayWithTheNextCode) {
  file("SYMBOL_LISTSINGLE", "<ANSWER Symbol='00005' Exchange='HKG' LotSize='400' SpreadTableCode='1'/>");
  const PadControls pad = openPad(Full);
  pad.view.FillOrder({.exchange = "HKG", .symbol = "00728", .quantity = 1000, .price = 41.3, .side = BuySide});
  settleAll();
  enter(pad.quantity(), "3000");
  enter(pad.code(), "5");
  settleAll();
  EXPECT_EQ(pad.quantity().value(), 400);
}

TEST_F(PadTest, AConditionThatIsChosenBeforeTheCodeStays) {
  for (const WindowKind kind : {Full, Long}) {
    const PadControls pad = openPad(kind);
    click(*pad.view.find<Conditions>()->button);
    if (pad.view.editorOf(PadField::Side)) pad.choose(pad.field(PadField::Side), "B");
    auto& condition = pad.field<QComboBox>(PadField::TriggerCondition);
    pad.choose(condition, condition.itemText(1));
    auto& trigger = pad.field<CFloatEdit>(PadField::TriggerPrice);
    enter(trigger, "45");
    enter(pad.code(), "728");
    settleAll();
    click(pad.button("Buy"));
    EXPECT_TRUE(ordered(R"(TriggerPx="45.0000" TriggerCondition="1")")) << int(kind);
    settleAll();
    close(pad);
  }
}

TEST_F(PadTest, AnOrderForTheMainlandIsFreeOfItsConditionWhenNothingElseTriggersIt) {
  const PadControls pad = filledPad(Full);
  click(pad.button(">>>"));
  pad.choose("SSE");
  loadShanghaiShare();
  enter(pad.code(), "600519");
  settleAll();
  pad.choose("Other Symbol");
  EXPECT_NE(pad.field(PadField::TriggerCondition).currentIndex(), 0);
  pad.choose("Same Symbol");
  EXPECT_EQ(pad.field(PadField::TriggerCondition).currentIndex(), 0);
}

TEST_F(PadTest, AConditionThatIsFoldedAwayShowsOnItsButton) {
  for (const WindowKind kind : {Full, Long}) {
    const PadControls pad = filledPad(kind);
    QAbstractButton& fold = *pad.view.find<Conditions>()->button;
    const QString plain = fold.text();
    click(fold);
    pad.choose("Send if price >=");
    EXPECT_FALSE(fold.text().contains(app.GetText(Text::AlgoMarker)));
    click(fold);
    EXPECT_TRUE(fold.text().contains(app.GetText(Text::AlgoMarker)));
    pad.view.ClearPad();
    EXPECT_EQ(fold.text(), plain);
    close(pad);
  }
}

TEST_F(PadTest, TheLargestQuantities) {
  gate.answers["BALANCESFORNEWORDERS"] = "<ANSWER Symbol='00728' Exchange='HKG' RTNom='41.25' Holding='12345'/>";
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='15500'/>";
  const PadControls pad = filledPad(Full);
  click(pad.button("Max S"));
  EXPECT_EQ(pad.quantity().value(), 12000);

  QTimer::singleShot(0, [] {
    auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
    menu->setActiveAction(menu->actions()[2]);
    QTest::keyClick(menu, Qt::Key_Return);
  });
  emit static_cast<CButtonToolTip&>(pad.button("Max B")).menuRequested({});
  EXPECT_TRUE(lastHas("ORDERS_MAXQTYTOBUY", R"(Ratio="0.50")"));
  EXPECT_TRUE(pad.button("1/2 Max B").isEnabled());
  settleAll();
  EXPECT_EQ(pad.quantity().value(), 15500);

  pad.quantity().SetValue(500);
  QTimer::singleShot(0, [] { QTest::keyClick(QApplication::activePopupWidget(), Qt::Key_Escape); });
  emit static_cast<CButtonToolTip&>(pad.button("1/2 Max B")).menuRequested({});
  settleAll();
  EXPECT_EQ(pad.quantity().value(), 500) << "nothing was chosen";
}

TEST_F(PadTest, TheLongPadWearsItsSide) {
  const PadControls pad = filledPad(Long);
  pad.choose("AO");
  click(pad.button("Confirm"));
  EXPECT_EQ(alerts.take(), alertOf(Text::FillInSide));
  pad.choose("S");
  EXPECT_EQ(pad.view.grab().toImage().pixelColor(2, 2), look::kSell);
  EXPECT_TRUE(pad.button("Sell").isEnabled());
  EXPECT_TRUE(pad.button("Max S").isEnabled());
  EXPECT_EQ(pad.field(PadField::OrderType).currentText(), "AO");
}

TEST_F(PadTest, TheSecondLegFollowsSideAndTrigger) {
  const PadControls pad = filledPad(Oco);
  pad.choose("S");
  EXPECT_EQ(pad.listWith("Send if price <=").currentText(), "Send if price <=");
  click(pad.button("Confirm"));
  EXPECT_EQ(alerts.take(), alertOf(Text::FillInTriggerPrice)) << "at the market's price, it would move at once";
  EXPECT_EQ(focused(), pad.view.editorOf(PadField::OcoPrice));
  enter(pad.field<QLineEdit>(PadField::OcoPrice), "40");
  click(pad.button("Confirm"));
  EXPECT_TRUE(ordered(R"(OCOPx="40.0000" OCOTrigPx="40.0000" OCOTrigCondition="2")"));
  enter(pad.code(), "5");
  EXPECT_EQ(pad.field<CFloatEdit>(PadField::OcoPrice).value(), 0);
}

TEST_F(PadTest, AnOrderFromAnotherWindowWaitsForItsInstrumentAndTheLastOneWins) {
  const PadControls pad = openPad(Full);
  pad.view.FillOrder({.exchange = "HKG", .symbol = "00005", .quantity = 800, .price = 60, .side = BuySide});
  const COrders held = heldOriginal();
  pad.view.FillOrder(
      {.exchange = "HKG", .symbol = "00728", .quantity = 1000.5, .price = 41.3, .side = SellSide, .copied = &held});
  EXPECT_FALSE(pad.button("Buy").isEnabled());
  CApiReplyData first = gate.takeAnswer();
  first.element = XmlNode::parse(QByteArray("<ANSWER Symbol='00005' Exchange='HKG' LotSize='400'/>"));
  app.m_router.OnApiReplyMessage(first);
  settleAll();
  EXPECT_EQ(pad.code().text(), "00728");
  EXPECT_EQ(pad.price().value(), 41.3);
  EXPECT_EQ(pad.quantity().value(), 1000);
  EXPECT_TRUE(pad.button("Held").isChecked());
  EXPECT_FALSE(pad.button("Buy").isEnabled());
  EXPECT_TRUE(pad.button("Sell").isEnabled());
  enter(pad.code(), "5");
  settleAll();
  EXPECT_TRUE(pad.button("Buy").isEnabled()) << "an order of the user's own";
}

TEST_F(PadTest, APadThatIsLockedToItsSymbolTakesNeitherQuantityNorLotOfAnother) {
  file("SYMBOL_LISTSINGLE", "<ANSWER Symbol='00005' Exchange='HKG' LotSize='400' SpreadTableCode='1'/>");
  for (const double quantity : {0, 800}) {
    const PadControls pad = filledPad(Full);
    click(pad.button("Lock Symbol"));
    pad.view.FillOrder({.exchange = "HKG", .symbol = "00005", .quantity = quantity, .price = 60, .side = BuySide});
    settleAll();
    EXPECT_EQ(pad.code().text(), "00728");
    EXPECT_EQ(pad.quantity().value(), 500);
    EXPECT_EQ(pad.price().value(), 0);
    close(pad);
  }
}

TEST_F(PadTest, WhatAKeyWasToDoWithTheTypedInstrumentIsNotDoneWithTheNextOne) {
  file("SYMBOL_LISTSINGLE", "<ANSWER Symbol='00005' Exchange='HKG' LotSize='400' SpreadTableCode='1'/>");
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER Symbol='00005' Exchange='HKG' MaxQty='30000'/>";
  const PadControls pad = openPad(Full);
  enter(pad.code(), "728");
  click(pad.button("Max B"));
  pad.view.FillOrder({.exchange = "HKG", .symbol = "00005", .quantity = 800, .price = 60, .side = BuySide});
  sent();
  settleAll();
  EXPECT_EQ(sent().join(u' ').toStdString(), "");
  EXPECT_EQ(pad.quantity().value(), 800);
}

TEST_F(PadTest, NothingLeavesThePadWhileAnOrderFromAnotherWindowIsOnItsWayThere) {
  const PadControls pad = filledPad(Full);
  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='00005' Exchange='HKG' LotSize='400' SpreadTableCode='1'/>";
  pad.view.FillOrder({.exchange = "HKG", .symbol = "00005", .price = 60, .side = BuySide});
  click(pad.button("Buy"));
  EXPECT_EQ(ordersSent(), 0) << "nobody means 00728 any more";
  inNextDialog([](QWidget& confirmation) { static_cast<QDialog&>(confirmation).accept(); });  // one lot has come
  settleAll();
  EXPECT_TRUE(ordered(R"(Symbol="00005")")) << qPrintable(alerts.take().join(u'|'));
  settleAll();

  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='00006' Exchange='HKG' LotSize='500' SpreadTableCode='1'/>";
  pad.view.FillOrder({.exchange = "HKG", .symbol = "00006", .price = 50, .side = BuySide});
  focus(pad.code());
  pad.code().selectAll();
  type("72");
  settleAll();
  type("8");
  EXPECT_EQ(pad.code().text(), "728") << "the user has thought better of it";

  enter(pad.code(), "5");
  settleAll();
  gate.answers["SYMBOL_LISTSINGLE"] = "<ERRORS><ROW ErrNo='1' ErrDesc='busy'/></ERRORS>";
  pad.view.FillOrder({.exchange = "HKG", .symbol = "00011", .price = 100, .side = BuySide});
  settleAll();
  click(pad.button("Buy"));
  settleAll();
  EXPECT_EQ(ordersSent(), 1) << "nor 00005, when the server tells nothing of the next one";
  EXPECT_EQ(pad.code().text(), "00011");
}

TEST_F(PadTest, QuotesDontGoBackToTheStockThatAnOrderOnItsWayReplaces) {
  struct Quote : CProcessorView {
    std::vector<qintptr> codes;
    qintptr onMessage(platform::Message& message) override {
      if (message.id == WM_APP_MINIQUOTE_SHOW_CODE) codes.push_back(message.wParam);
      return CProcessorView::onMessage(message);
    }
  };
  app.m_windows.provide<Quote>(WindowKind::MiniQuoteView);
  const Quote& quote = *open<Quote>(WindowKind::MiniQuoteView);
  const PadControls pad = filledPad(Full);
  settle();
  const auto before = ptrdiff_t(quote.codes.size());
  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='00005' Exchange='HKG' LotSize='400'/>";
  pad.view.FillOrder({.exchange = "HKG", .symbol = "00005", .price = 60, .side = BuySide});
  pad.view.ActivateOrderPad();
  settleAll();
  EXPECT_EQ(quote.codes.back(), 5);
  EXPECT_EQ(std::count(quote.codes.begin() + before, quote.codes.end(), 728), 0);
}

TEST_F(PadTest, AClickOnAPriceOfTheInstrumentInThePadChangesNothingElse) {
  const PadControls pad = filledPad(Full);
  enter(pad.quantity(), "2500");
  static_cast<QAbstractButton&>(pad.button("Held")).setChecked(true);
  const auto clickPrice = [&](double price, OrderSide side = BuySide, const char* code = "00728") {
    pad.view.FillOrder({.exchange = "HKG", .symbol = code, .price = price, .side = side});
    settleAll();
  };
  clickPrice(41.3);
  click(pad.button("Buy"));
  EXPECT_TRUE(ordered(R"(Qty="2500" Price="41.3000")"));
  EXPECT_TRUE(ordered(R"(IsHeld="Y")"));
  static_cast<QAbstractButton&>(pad.button("Held")).setChecked(false);  // for the next order
  clickPrice(41.35);
  EXPECT_EQ(pad.quantity().value(), 500) << "2,500 were for the one that is on its way";

  enter(pad.quantity(), "2500");
  pad.choose("AO");
  clickPrice(41.3);
  EXPECT_EQ(pad.quantity().value(), 2500) << "that had no price";
  EXPECT_EQ(pad.price().value(), 41.3);

  for (const OrderSide side : {SellSide, BuySide}) {
    pad.view.fields().proposeQuantity(1500, SellSide);  // as "Max S" does
    clickPrice(41.35, side);
    EXPECT_EQ(pad.quantity().value(), side == SellSide ? 1500 : 500) << "all that can be sold";
  }

  enter(pad.quantity(), "2500");
  static_cast<QAbstractButton&>(pad.button("Held")).setChecked(true);
  click(pad.button("Lock Symbol"));
  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='00005' Exchange='HKG' LotSize='400'/>";
  clickPrice(60, BuySide, "00005");
  EXPECT_EQ(pad.price().value(), 0);
  clickPrice(41.4);
  click(pad.button("Buy"));
  EXPECT_TRUE(ordered(R"(Qty="2500" Price="41.4000")")) << "of the only one that it takes";
  EXPECT_TRUE(ordered(R"(IsHeld="Y")"));
}

TEST_F(PadTest, LocksDecideWhatIsLeftOfAnOrderFromAnotherWindow) {
  file("SYMBOL_LISTSINGLE", "<ANSWER Symbol='00005' Exchange='HKG' LotSize='400'/>");
  loadShanghaiShare();
  const struct {
    WindowKind kind;
    QStringList locks;
    const char *exchange, *symbol;
    const char* shown;
  } cases[] = {
      {Full, {}, "SSE", "600519", "600519 800 at 60"},
      {Full, {"Lock Price", "Lock Quantity"}, "HKG", "00005", "00005 500 at 41.25"},
      {Full, {"Lock Symbol"}, "HKG", "00728", "00728 800 at 60"},
      {Long, {"Lock Symbol"}, "HKG", "00005", "00728 500 at 0"},
      {Full, {"Lock Symbol", "Lock Exchange"}, "HKG", "00005", "00728 500 at 0"},
      {Long, {"Lock Symbol", "Lock Price"}, "SSE", "600519", " 0 at 0"},
      {Quick, {}, "SSE", "600519", "00728 500 at 41.25"},
      {Quick, {}, "HKG", "00728", "00728 800 at 60"},
      {Quick, {"Lock Symbol"}, "HKG", "00005", "00728 500 at 0"},
      {Oco, {}, "HKG", "00005", "00728 500 at 41.25"},
  };
  for (const auto& c : cases) {
    const PadControls pad = filledPad(c.kind);
    for (const QString& lock : c.locks) click(pad.button(lock));
    pad.view.FillOrder({.exchange = c.exchange, .symbol = c.symbol, .quantity = 800, .price = 60});
    settleAll();
    const QString shown =
        QString("%1 %2 at %3").arg(pad.code().text()).arg(pad.quantity().value()).arg(pad.price().value());
    EXPECT_EQ(shown.toStdString(), c.shown) << "case " << &c - cases;
    close(pad);
  }
}

TEST_F(PadTest, AfterAClickedPriceOfTheMainlandACodeOfHongKongIsMeantThere) {
  loadShanghaiShare();
  const PadControls pad = filledPad(Full);
  pad.view.FillOrder({.exchange = "SSE", .symbol = "600519", .price = 60, .side = BuySide});
  EXPECT_EQ(pad.field(PadField::Exchange).currentText(), "SSE");
  enter(pad.code(), "728");
  EXPECT_EQ(pad.field(PadField::Exchange).currentText(), "HKG");
  EXPECT_EQ(pad.code().text(), "00728");
}

TEST_F(PadTest, ACodeIsPastedAsNewsAndChartsWriteIt) {
  loadShanghaiShare();
  const PadControls pad = filledPad(Full);
  pad.view.FillOrder({.exchange = "SSE", .symbol = "600519", .price = 60, .side = BuySide});
  const std::tuple<const char*, const char*, const char*> cases[] = {
      {"00728.HK", "HKG", "00728"}, {"600519.SH", "SSE", "600519"}, {"0728.HK", "HKG", "00728"}};
  for (const auto& [pasted, exchange, code] : cases) {
    QGuiApplication::clipboard()->setText(pasted);
    focus(pad.code());
    pad.code().selectAll();
    pad.code().paste();
    press(Qt::Key_Tab);
    EXPECT_EQ(pad.field(PadField::Exchange).currentText(), exchange) << pasted;
    EXPECT_EQ(pad.code().text(), code) << pasted;
  }
}

TEST_F(PadTest, TheFeeCalculatorIsOneWindowThatFollowsThePad) {
  const auto cell = [](int row, int column) {
    const QAbstractItemModel& list = *CFeeCalculatorView::current()->findChild<QTableView*>()->model();
    return list.index(row < 0 ? list.rowCount() + row : row, column).data().toString();
  };
  const PadControls full = filledPad(Full);
  full.button("Calculate order fee").click();
  const CFeeCalculatorView* first = CFeeCalculatorView::current();
  const PadControls other = filledPad(Long);
  other.button("Calculate order fee").click();
  EXPECT_EQ(CFeeCalculatorView::current(), first);
  enter(other.price(), "10");
  enter(other.quantity(), "1000");
  EXPECT_EQ(cell(0, 1), "10,000.00");
  EXPECT_EQ(cell(-1, 1), "10,100.00");
  EXPECT_EQ(cell(-1, 2), "9,900.00");
}

TEST_F(PadTest, APadIsAsLargeAsBeforeWhenItsZoomLevelComesBack) {
  for (const WindowKind kind : {Full, Long, Quick, WindowKind::OrderInputS1}) {
    const PadControls pad = openPad(kind);
    const auto zoom = [&](int level) {
      pad.view.SetZoomType(level);
      pad.view.ApplyZoom();
      settle();
    };
    const QSize small = pad.view.size();
    const QPoint place = pad.quantity().pos();
    zoom(2);
    enter(pad.code(), "728");
    settleAll();
    pad.view.ClearPad();
    settle();
    zoom(0);
    EXPECT_EQ(pad.view.height(), small.height()) << int(kind);
    EXPECT_EQ(pad.view.width(), small.width()) << int(kind);
    enter(pad.code(), "728");
    settleAll();
    EXPECT_EQ(pad.quantity().y(), place.y()) << int(kind);
    close(pad);
  }
}

TEST_F(PadTest, APadThatIsClearedWhileTheDataAreLoadingGetsItsOrderTypesAfterwards) {
  const PadControls pad = filledPad(Full);
  click(pad.button("Lock Price"));
  app.m_mainStorage.system.Clear();
  click(pad.button("Clear"));
  file("ORDERTYPE_LISTALL", "<ANSWERS><ROW OrdType='LL' Exchange='HKG' IsPriceRequired='Y'/></ANSWERS>");
  file("ORDERTYPECHANNEL_LISTSEARCH", "<ANSWERS><ROW OrdType='LL' Exchange='HKG' Channel='1' Active='Y'/></ANSWERS>");
  broadcastToChildren(app.mainFrame().desktop(), WM_APP_LANGUAGE_CHANGED);  // as at the end of every load
  settle();
  EXPECT_EQ(pad.field(PadField::OrderType).currentText(), "EL");
  EXPECT_EQ(pad.price().value(), 41.25);
}

TEST_F(PadTest, APadComesBackWithItsPanelAndItsMarks) {
  app.m_nUserLevel = 2;
  for (const int language : {0, 1})
    for (const int zoom : {0, 1, 2})
      for (const bool hasPanel : {true, false}) {
        app.m_pLogonInfo->Language = language;
        app.m_mainStorage.accounts.SetSetting("HV_POS_OrdInputHK", QString("0,0,300,300;%1;N;N;N;Y").arg(zoom));
        const PadControls before = openPad(Full);
        if (hasPanel) before.button(">>>").click();
        const auto saved = before.view.GetLayoutEntries(*before.view.GetParentFrame());
        close(before);
        app.m_mainStorage.accounts.SetSetting(saved[0].first, saved[0].second);
        const PadControls pad = openPad(Full);
        EXPECT_EQ(pad.field(PadField::TriggerCondition).isVisible(), hasPanel) << qPrintable(saved[0].second);
        EXPECT_TRUE(pad.label(app.GetText(Text::Price)).font().bold());
        EXPECT_FALSE(pad.label(app.GetText(Text::Quantity)).font().bold());
        close(pad);
      }
}

}  // namespace
