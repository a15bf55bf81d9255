// The lists of holdings. Selling needs an order pad, and is in the journeys.
#include <QScrollBar>

#include "account/PortfolioFixture.h"
#include "resources/Text.h"

namespace {

struct Holdings : PortfolioFixture {
  // 00001 has 1,000 shares, 00002 has 999 and so on.
  void holdMany(int count) {
    for (int i = 1; i <= count; ++i)
      pushHolding("HKG", QByteArray::number(i).rightJustified(5, '0'),
                  "Ledger='" + QByteArray::number(1001 - i) +
                      "' RTPx='2' DlyPx='1' RTCCYMV='22' DlyCCYMV='11' RTMktVal='20' "
                      "DlyMktVal='10' PL_Realtime='" +
                      QByteArray::number(i) + "' PL_Delay='0'");
  }
};

TEST_F(Holdings, ARowSaysWhatTheServerHasSaid) {
  pushPortfolio("Ledger='-1300' ClientBP='1284.5'");
  pushHolding("SSE", "600519", "Ledger='200' RTMktVal='500' RTCCYMV='550' PL_Realtime='-100'");
  pushHolding("HKG", "00728",
              "Ledger='12500' MaxSellLedger='12000' OnHand='11000' Executed='1500' RTPx='41.25' RTCCYMV='515625' "
              "RTMktVal='515000' PL_Realtime='8.5' Dividend='3'");
  pushHolding("HKG", "00001", "Ledger='0'");
  const ListControls window = openList(WindowKind::InstrumentBalanceView);
  EXPECT_EQ(window.rows().at(0), "|00728||12,500|12,000|41.250|515,625.00|11,000|1,500|+8.50|3.00|HKD|");
  EXPECT_EQ(window.column("Symbol"), QStringList({"00728", "600519"}));
  EXPECT_EQ(window.figure("Market Value").text(), "(HKD) 516,175.00");
  EXPECT_EQ(window.figure("Total PL").text(), "(HKD) -100.00");
  EXPECT_EQ(window.figure("Total PL").palette().color(QPalette::WindowText), look::kDown);
  EXPECT_EQ(window.figure("Buying Power").text(), "1,284.50");
  EXPECT_EQ(window.figure("Ledger").text(), "-1,300.00");

  gate.answers["SYMBOL_LISTSINGLE"] =
      "<ANSWER Symbol='00728' Exchange='HKG' SymbolShortName='Pearl River' Name1='珠江'/>";
  answerAll();
  passAMoment();
  EXPECT_EQ(window.cell("00728", "Symbol Name"), "Pearl River");

  window.button("Show non-zero remaining").click();
  EXPECT_EQ(window.column("Symbol"), QStringList{"00728"});
  EXPECT_EQ(window.figure("Total PL").text(), "(HKD) 8.50");
  speak(1);
  EXPECT_EQ(window.cell("00728", app.GetText(Text::SymbolName)), "珠江");
}

TEST_F(Holdings, RowsBelowTheTwentiethAreDelayed) {
  holdMany(25);
  const ListControls window = openList(WindowKind::InstrumentBalanceView);
  EXPECT_EQ(window.column("Ref. Price").mid(19, 2), QStringList({"2.000", "1.000*"}));
  EXPECT_EQ(window.cell("00025", "Market Value"), "11.00");
  EXPECT_EQ(window.figure("Market Value").text(), "(HKD) 495.00");
  EXPECT_EQ(window.figure("Total PL").text(), "(HKD) 210.00");

  clickAt(window.placeOfHead("Ledger"));
  EXPECT_EQ(window.cell("00025", "Ref. Price"), "2.000");
  EXPECT_EQ(window.cell("00005", "Ref. Price"), "1.000*");
  EXPECT_EQ(window.figure("Total PL").text(), "(HKD) 310.00");
}

TEST_F(Holdings, PushesLeaveSelectionAndPlaceAlone) {
  holdMany(60);
  const ListControls window = openList(WindowKind::InstrumentBalanceView);
  window.list().verticalScrollBar()->setValue(30);
  clickAt(window.placeOf("00033", "Symbol"));
  pushHolding("HKG", "00033", "Ledger='7'");
  pushHolding("HKG", "00002", "Ledger='0'");
  push("PUSH_INS_BAL", "<ANSWER AccountID='G1' AccountType='MG' Exchange='HKG' Symbol='00033' Ledger='8'/>");
  passAMoment();
  EXPECT_EQ(window.rowCount(), 59);
  EXPECT_EQ(window.cell("00033", "Ledger"), "7");
  EXPECT_EQ(window.list().selectedRows(), std::vector{window.rowOf("00033")});
  EXPECT_EQ(window.list().rowAt(0), window.rowOf("00031"));
}

TEST_F(Holdings, GlobalFiguresFollowTheQuotePlanAndTheExchange) {
  const QByteArray figures =
      "Ledger='1.5' Dly='D' DlyPx='1' DlyMktVal='10' PL='5' RTPx='2' RTMktVal='20' PL_Realtime='6' AvgCost='3' "
      "Dividend='4'";
  pushHolding("USEX", "ACRN", figures);
  pushHolding("SGEX", "D05", figures);
  pushHolding("USEX", "GONE", "Executed='-5'");
  app.USQuoteDelay = true;
  const ListControls window = openList(WindowKind::InstrumentBalanceGlobalView);
  EXPECT_EQ(window.rows(), QStringList({"|SGEX|D05|D05|1.5|1.0000|10.00|0|3.0000|0.00|0.00|USD",
                                        "|USEX|ACRN|ACRN|1.5|1.0000|10.00|0|3.0000|+5.00|4.00|USD"}));
  EXPECT_EQ(window.figure("Total PL").text(), "(USD) 5.00");
  file("CLIENTRTQ_GET_RENEWAL", "<ANSWER USQuoteDelay='N'/>");
  passAMoment();
  EXPECT_EQ(window.figure("Total PL").text(), "(USD) 6.00");
  refresh(window, "<ANSWERS><ROW AccountID='G1' AccountType='MG' Exchange='USEX' Symbol='ACRN' Currency='USD' " +
                      figures + "/></ANSWERS>");
  EXPECT_EQ(
      gate.requests.last(2),
      QStringList({R"(<INSTRUMENTBALANCE_LISTSEARCH AccountID="G1" AccountType="MG" Symbol="" Exchange="" Push="0" />)",
                   R"(<CASH_PORTFOLIO AccountID="G1" AccountType="MG" Push="0" />)"}));
  EXPECT_EQ(window.rows().at(1), "|USEX|ACRN|ACRN|1.5|2.0000|20.00|0|3.0000|+6.00|4.00|USD");
}

// A US dollar is 7.80 Hong Kong dollars, and 100 yen are 5.04: 903,600 yen are 45,541.44 Hong Kong dollars, or 5,838.65
// US dollars.
TEST_F(Holdings, TheTotalsOfAGlobalAccountAreInUsDollars) {
  file("CURRENCY_LISTALL", "<ANSWERS><ROW Currency='JPY' XRate='0.0504'/></ANSWERS>");
  file("EXCHANGE_LISTALL", "<ANSWERS><ROW Exchange='TYO' Zone='ZoneB' IsActive='Y' EvaluatePnL='Y'/></ANSWERS>");
  const std::pair<const char*, const char*> held[] = {
      {"Exchange='USEX' Symbol='ACRN' Currency='USD' Ledger='120' Dly='D'",
       "RTMktVal='25723.20' RTCCYMV='25723.20' PL_Realtime='3115.20' DlyMktVal='25000.00' DlyCCYMV='25000.00' "
       "PL='2392'"},
      {"Exchange='TYO' Symbol='7003' Currency='JPY' Ledger='300' Dly='D'",
       "RTMktVal='903600' RTCCYMV='5838.65' PL_Realtime='45000' DlyMktVal='900000' DlyCCYMV='5815.38' PL='41400'"},
      {"Exchange='USEX' Symbol='HKFD' Currency='HKD' Ledger='10' Dly='D'",
       "RTMktVal='7800.00' RTCCYMV='1000.00' PL_Realtime='-780' DlyMktVal='7800.00' DlyCCYMV='1000.00' PL='-780'"}};
  for (const auto& [what, figures] : held)
    push("PUSH_INS_BAL", QByteArray("<ANSWER AccountID='G1' AccountType='MG' ") + what + ' ' + figures + "/>");
  const std::tuple<bool, QStringList, const char*, const char*> cases[] = {
      {false, {"903,600.00", "25,723.20", "7,800.00"}, "(USD) 32,561.85", "(USD) 3,305.97"},
      {true, {"900,000.00", "25,000.00", "7,800.00"}, "(USD) 31,815.38", "(USD) 2,559.51"}};
  for (const auto& [quotesAreDelayed, marketValues, marketValue, profit] : cases) {
    app.USQuoteDelay = quotesAreDelayed;
    const ListControls window = openList(WindowKind::InstrumentBalanceGlobalView);
    passAMoment();
    EXPECT_EQ(window.figure("Market Value").text(), marketValue);
    EXPECT_EQ(window.figure("Total PL").text(), profit);
    EXPECT_EQ(window.column("Market Value"), marketValues);
    platform::MdiFrame::around(&window.view)->closeFrame();
  }
}

TEST_F(Holdings, LessThanHalfACentIsNoDebt) {
  pushPortfolio("Ledger='-0.004' ClientBP='-0.005'");
  const ListControls window = openList(WindowKind::InstrumentBalanceView);
  const std::tuple<const char*, const char*, QColor> cases[] = {{"Ledger", "0.00", look::kInk},
                                                                {"Buying Power", "-0.01", look::kDown}};
  for (const auto& [caption, text, ink] : cases) {
    EXPECT_EQ(window.figure(caption).text(), text);
    EXPECT_EQ(window.figure(caption).palette().color(QPalette::WindowText), ink) << caption;
  }
}

TEST_F(Holdings, WhoHoldsNothingReadsThatItIsWorthNothing) {
  const ListControls window = openList(WindowKind::InstrumentBalanceView);
  for (const bool isLoaded : {false, true}) {
    app.m_mainStorage.AllLoaded = isLoaded;
    window.list().whyIncomplete();  // as when it is painted
    passAMoment();
    EXPECT_EQ(window.figure("Market Value").text(), isLoaded ? "(HKD) 0.00" : "");
  }
}

TEST_F(Holdings, TheProfitButtonGoesByTheSelection) {
  holdMany(2);
  const ListControls window = openList(WindowKind::InstrumentBalanceView);
  window.list().selectAll();
  window.button("P&L Enquiry").click();
  EXPECT_EQ(app.mainFrame().desktop().frames().size(), 1u);

  window.list().choose(1);
  window.button("P&L Enquiry").click();
  ASSERT_TRUE(app.m_windows.find(WindowKind::PLDetailView));
  EXPECT_EQ(openList(WindowKind::PLDetailView).field<QLineEdit>("Symbol").text(), "00002");

  window.list().clearSelection();
  window.button("P&L Enquiry").click();
  EXPECT_TRUE(app.m_windows.find(WindowKind::PLEnquiryView));
}

TEST_F(Holdings, ADoubleClickOnTheButtonIsOneSale) {
  knowSymbol("HKG", "00728", "LotSize='500'");
  pushHolding("HKG", "00728", "Ledger='300' MaxSellLedger='300'");
  const ListControls window = openList(WindowKind::InstrumentBalanceView);
  clickAt(window.placeOf("00728", "Ledger"));
  EXPECT_EQ(alerts.take(), QStringList());
  doubleClickAt(window.placeOf("00728", ".."));
  EXPECT_EQ(alerts.take(), QStringList{"No balance to sell"});
}

}  // namespace
