#include <QAbstractItemView>
#include <QCheckBox>

#include "model/options/OptionValues.h"
#include "orders/GlobalPadFixture.h"
#include "orders/confirm/CFeeCalculatorView.h"
#include "orders/confirm/COrderConfirm.h"
#include "platform/Clock.h"
#include "resources/Text.h"
#include "trading/OrderOpeners.h"

using namespace Qt::StringLiterals;

namespace {

class SimpleGlobalPadTest : public GlobalPadFixture {
 protected:
  static std::string typesOf(const PadControls& pad) {
    QStringList types;
    const QComboBox& list = pad.field(PadField::OrderType);
    for (int i = 0; i < list.count(); ++i) types << list.itemText(i);
    return types.join(u' ').toStdString();
  }
};

TEST_F(SimpleGlobalPadTest, ACodeBringsItsCutPriceAndTheOrderGoesToTheGlobalAccount) {
  bindGlobalKey("C", "ORDERCLEAR");  // a letter of the code
  const PadControls pad = filledGlobalPad(GlobalBuy);
  EXPECT_EQ(pad.code().text(), "ACRN");
  EXPECT_TRUE(pad.shows("USD"));
  EXPECT_EQ(pad.price().value(), 12.34);
  click(pad.button("Buy"));
  EXPECT_TRUE(ordered(R"(AccountID="US7" AccountType="G" Exchange="USEX" Symbol="ACRN" BuySell="B" Qty="1")"
                      R"( Price="12.3400" OrderType="PL")"));
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1' SettleNeg='Y'/>";
  settleAll();
  EXPECT_TRUE(alerts.take().join(u'|').endsWith(textOf(Text::SettlementCurrencyShort)));

  app.USQuoteDelay = true;
  enter(pad.code(), "ACRN");
  settleAll();
  EXPECT_EQ(pad.price().value(), 12);
  press(Qt::Key_C);  // outside the code
  EXPECT_EQ(pad.code().text(), "");
}

TEST_F(SimpleGlobalPadTest, TheOrderTypesFollowSideAndAccount) {
  orderOpeners().m_orderWindowsB.CreatePool(WindowKind::OrderSimpleInputGlobalBuy, 1);
  orderOpeners().m_orderWindowsB.CreatePool(WindowKind::OrderSimpleInputGlobalSell, 1);
  const PadControls pad = openTarget(GlobalBuy);
  EXPECT_EQ(typesOf(pad), "MO PL SLO");
  pad.choose("SLO");
  pad.choose("All Session");
  file("GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingName='HV_EnableMidPxAccPrefix' SettingCategory='SYSTEM' SettingValue='US77, US'/>"
       "</ANSWERS>");
  click(pad.button("B<=>S"));
  EXPECT_EQ(pad.view.windowTitle(), "Sell Input");
  EXPECT_EQ(typesOf(pad), "MIDPX MO PL SLO SMO");
  EXPECT_TRUE(pad.button("Max S").isEnabled());

  // As a limit order it would trade at once.
  EXPECT_EQ(pad.view.orderType(), "SLO");
  EXPECT_EQ(pad.view.draft(SellSide).session, "2");
  pad.choose("SMO");
  click(pad.button("B<=>S"));
  EXPECT_EQ(pad.view.orderType(), "PL");
  click(pad.button("B<=>S"));
  EXPECT_EQ(pad.view.orderType(), "SMO") << "turned by mistake";
  click(pad.button("B<=>S"));
  pad.choose("SLO");
  click(pad.button("B<=>S"));
  EXPECT_EQ(pad.view.orderType(), "SLO") << "chosen since";
}

TEST_F(SimpleGlobalPadTest, AStopPriceIsConfirmedAndSentOnlyWithAStopOrder) {
  platform::TestClock clock;
  const PadControls pad = openPad(GlobalSell);
  const COrders stop = original("TriggerPx='0.125'");
  pad.view.FillOrder({.exchange = "USEX",
                      .symbol = "ACRN",
                      .orderType = "SLO",
                      .quantity = 12.5,
                      .price = 0.1234,
                      .side = SellSide,
                      .copied = &stop});
  settleAll();
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  inNextDialog([](QWidget& dialog) {
    EXPECT_TRUE(dynamic_cast<COrderConfirmGlobal*>(&dialog));
    const QString lines = confirmedLines(dialog).join(u'|');
    EXPECT_TRUE(
        lines.contains("Order Price 0.1234|Order Qty 12|Order Type SLO|All Or None No|Stop Price 0.1250|"
                       "Session Normal"))
        << qPrintable(lines);
    static_cast<QDialog&>(dialog).accept();
  });
  gate.answers["ORDERS_CREATE"] = "<ERROR ErrNo='1' ErrDesc='no'/>";
  click(pad.button("Sell"));
  EXPECT_TRUE(ordered(R"(BuySell="S" Qty="12" Price="0.1234" OrderType="SLO")"));
  EXPECT_TRUE(ordered(R"(TriggerPx="0.1250" TriggerCondition="0")"));
  settleAll();
  clock.advance(platform::kTimeToSee);
  settle();

  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  pad.choose("MO");
  click(pad.button("Sell"));
  EXPECT_TRUE(ordered(R"(Price="0.0000" OrderType="MO")"));
  EXPECT_TRUE(ordered(R"(TriggerPx="0.0000")"));
}

TEST_F(SimpleGlobalPadTest, AStopPriceIsTypedRightAfterItsOrderTypeAndStepsFromTheMarketsPrice) {
  bindGlobalKey("F5", "ORDERBUY");
  const PadControls pad = filledGlobalPad(GlobalBuy);
  focus(pad.field(PadField::OrderType));
  pad.choose("SLO");
  press(Qt::Key_Return);
  auto& stop = pad.field<CFloatEdit>(PadField::StopPrice);
  EXPECT_EQ(focused(), &stop);
  press(Qt::Key_Up);
  EXPECT_EQ(stop.value(), 12.36);
  focus(pad.field(PadField::OrderType));
  type("12.5");
  press(Qt::Key_F5);
  EXPECT_TRUE(ordered(R"(TriggerPx="12.5000")"));
}

TEST_F(SimpleGlobalPadTest, AStopOrderStaysOneInAnotherLanguage) {
  const PadControls pad = filledGlobalPad(GlobalSell);
  pad.choose("SLO");
  pad.choose("All Session");
  pad.choose("USEX");
  for (const int language : {0, 1}) {  // the first as after a lost link, and for new hotkeys
    app.m_pLogonInfo->Language = language;
    app.mainFrame().RefreshLanguage();
    settleAll();
    EXPECT_EQ(pad.view.orderType(), "SLO");
    EXPECT_EQ(pad.view.draft(SellSide).session, "2");
    EXPECT_EQ(pad.field(PadField::Session).currentText(), app.GetText(Text::AllSession));
  }
}

TEST_F(SimpleGlobalPadTest, ALockedInstrumentGetsNeitherPriceOfAnother) {
  const PadControls pad = filledGlobalPad(GlobalSell);
  click(*pad.view.fields().at(PadField::Symbol).lock);
  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='BRYN' Exchange='USEX' LotSize='1'/>";
  const COrders stop = original("TriggerPx='300'");
  pad.view.FillOrder(
      {.exchange = "USEX", .symbol = "BRYN", .orderType = "SMO", .quantity = 5, .side = SellSide, .copied = &stop});
  settleAll();
  click(pad.button("Sell"));
  EXPECT_EQ(alerts.take(), alertOf(Text::FillInPrice));
}

TEST_F(SimpleGlobalPadTest, AStopPriceGoesWithItsInstrument) {
  const PadControls pad = filledGlobalPad(GlobalSell);
  pad.choose("SMO");
  pad.field<CFloatEdit>(PadField::StopPrice).SetValue(12);
  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='BRYN' Exchange='USEX' LotSize='1'/>";
  enter(pad.code(), "BRYN");
  settleAll();
  click(pad.button("Sell"));
  EXPECT_EQ(alerts.take(), alertOf(Text::FillInStopPrice));
}

TEST_F(SimpleGlobalPadTest, WhatNoOrderTypeBeginsWithChoosesNone) {
  const PadControls pad = openPad(GlobalBuy);
  QComboBox& types = pad.field(PadField::OrderType);
  for (const auto& [typed, chosen] : {std::pair("mo", "MO"), {"mx", "PL"}, {"sl", "SLO"}}) {
    focus(types);
    types.setCurrentText("PL");
    types.showPopup();
    QTest::keyClicks(types.view(), typed);
    QTest::keyClick(types.view(), Qt::Key_Return);
    types.hidePopup();
    EXPECT_EQ(types.currentText(), chosen) << typed;
  }
}

// The user types on in the rhythm of their hands, whatever the messages say.
TEST_F(SimpleGlobalPadTest, OrdersForTheOtherSideBuyNothingWhenTheNextOnesFollowAtOnce) {
  bindGlobalKey("F6", "ORDERSELL");
  const PadControls pad = openPad(WindowKind::OrderInputGlobal);
  pad.view.sides().turnTo(BuySide);
  focus(pad.code());
  for (const char* price : {"4.35", "12.5", "7"}) {
    for (const char* typed : {"acrn", price, "500"}) {
      type(typed);
      if (typed != QByteArray("500")) press(Qt::Key_Return);
    }
    press(Qt::Key_F6);
    EXPECT_EQ(alerts.take().size(), 1);
    EXPECT_EQ(pad.code().text(), "ACRN");
    EXPECT_EQ(pad.price().value(), QByteArray(price).toDouble());
  }
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(SimpleGlobalPadTest, NothingIsSentWhereNoExchangeIsOpenToTrading) {
  file("EXCHANGE_LISTALL", "<ANSWERS><ROW Exchange='USEX' Zone='ZoneB' IsActive='Y' AllowTrade='N'/></ANSWERS>");
  const PadControls pad = filledGlobalPad(GlobalBuy);
  click(pad.button("Buy"));
  settleAll();
  EXPECT_EQ(ordersSent(), 0);
  EXPECT_FALSE(alerts.take().isEmpty());
}

// The pad lists no exchange then, but its main one is open.
TEST_F(SimpleGlobalPadTest, AnOrderIsPlacedAlsoWhereTheListOfValiditiesWasLost) {
  for (const CTimeInForce& time : app.m_mainStorage.system.GetTimeInForceMap())
    const_cast<CTimeInForce&>(time).IsChannelAvailable = false;
  app.m_mainStorage.AllLoaded = true;
  const PadControls pad = filledGlobalPad(GlobalBuy);
  click(pad.button("Buy"));
  EXPECT_TRUE(ordered(R"(Exchange="USEX" Symbol="ACRN")"));
}

TEST_F(SimpleGlobalPadTest, AnInstrumentWithAnAliasIsNotTraded) {
  file("SYMBOLALIAS_LISTALL",
       "<ANSWERS><ROW Source='X' Exchange='USEX' Symbol='ACRN' SecurityType='CS' AliasSymbol='ACRN.N'/></ANSWERS>");
  const PadControls pad = filledGlobalPad(GlobalBuy);
  EXPECT_TRUE(pad.shows("Symbol not exist"));
  EXPECT_EQ(pad.price().value(), 0);
  click(pad.button("Buy"));
  EXPECT_EQ(alerts.take(), alertOf(Text::InvalidSymbol));
}

TEST_F(SimpleGlobalPadTest, ABondWaitsForItsTermsWithThreeBoxes) {
  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='ACRN' Exchange='USEX' InstrumentType='TBOND' LotSize='1'/>";
  const PadControls pad = filledGlobalPad(GlobalBuy);
  qApp->removeEventFilter(&alerts);
  int boxes = 0;
  inNextDialog([&](QWidget& question) {
    static_cast<QDialog&>(question).accept();
    inNextDialog([&](QWidget& terms) {
      for (const QCheckBox* box : terms.findChildren<QCheckBox*>()) boxes += box->isVisible();
      static_cast<QDialog&>(terms).reject();
    });
  });
  click(pad.button("Buy"));
  EXPECT_EQ(boxes, 3);
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(SimpleGlobalPadTest, TheLargestPurchaseIsAskedForTheChosenSession) {
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER Symbol='ACRN' MaxQty='810'/>";
  const PadControls pad = filledGlobalPad(GlobalBuy);
  pad.choose("All Session");
  pad.choose("MO");
  click(pad.button("Max B"));
  EXPECT_TRUE(lastHas("ORDERS_MAXQTYTOBUY", R"(Ratio="1.00" TradingSessionID="2" OrderType="MO")"));
  settleAll();
  EXPECT_EQ(pad.quantity().value(), 810);
}

TEST_F(SimpleGlobalPadTest, AServiceIsOnlyRemindedOfAndTheTickCountsWithCancel) {
  loadServiceFor("POOR");
  gate.answers["ORDERS_CREATE"] = "<ANSWERS><ROW Code='POOR'/></ANSWERS>";
  platform::TestClock clock;
  const PadControls pad = filledGlobalPad(GlobalBuy);
  qApp->removeEventFilter(&alerts);
  click(pad.button("Buy"));
  settleAll();
  clock.advance(platform::kTimeToSee);
  settleAll();
  MessageDialog* offer = MessageDialog::saying(u"Borrow more?"_s);
  ASSERT_TRUE(offer);
  offer->findChild<QCheckBox*>()->click();
  offer->reject();
  EXPECT_TRUE(app.m_mainStorage.options.current().noRemindExtraCredit);
  EXPECT_TRUE(pad.button("Buy").isEnabled());
}

TEST_F(SimpleGlobalPadTest, EachZoneHasItsOwnFeeCalculatorAndAccount) {
  filledGlobalPad(GlobalBuy);
  CFeeCalculatorView::open(Zone::Global, "USEX", "ACRN", 10, 100);
  EXPECT_FALSE(CFeeCalculatorView::current(Zone::HongKong));
  ASSERT_TRUE(dynamic_cast<CFeeCalculatorGlobalView*>(CFeeCalculatorView::current(Zone::Global)));
  const QAbstractItemModel& list = *CFeeCalculatorView::current(Zone::Global)->findChild<QTableView*>()->model();
  EXPECT_EQ(list.index(0, 1).data().toString(), "1,000.00");
}

}  // namespace
