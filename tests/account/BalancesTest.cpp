// The cash summary, the cash balances and the asset allocation.
#include "account/PortfolioFixture.h"
#include "controls/chart/CPieChartWnd.h"
#include "resources/Text.h"
#include "shell/app/LogonChain.h"
#include "shell/app/MissingData.h"

namespace {

constexpr char kFullPortfolio[] =
    "Currency='HKD' Opening='1000' Ledger='1234.5' ClientBP='2' CashIn='10' CashOut='13' MTDInterest='4' "
    "MarketValue='5' MarginableValue='6' LoanValue='7' MarginLimit='8' PrjNW='9' CCYCnt='1'";

struct Balances : PortfolioFixture {};
struct CashAccountBalances : PortfolioFixture {
  CashAccountBalances() : PortfolioFixture("U") {}
};
struct WithoutAnAccount : PortfolioFixture {
  WithoutAnAccount() : PortfolioFixture("") {}
};

TEST_F(Balances, TheSummaryFollowsPushesAndRefreshes) {
  const ListControls summary = openList(WindowKind::CashSummaryView);
  EXPECT_EQ(summary.rows().at(1), "Ledger|N/A") << "zeros or blanks would say that there is no money";
  pushPortfolio(kFullPortfolio);
  passAMoment();
  EXPECT_EQ(summary.rows(), QStringList({"Currency|HKD", "Ledger|1,234.50", "Buying Power|2.00", "Cash In/Out|-3.00",
                                         "M.T.D Interest|4.00", "Market Value|5.00", "Marginable Asset|6.00",
                                         "Loan Value|7.00", "Margin Limit|8.00", "Projected Net Asset Value|9.00"}));
  EXPECT_FALSE(summary.says("Include Multi-Currency"));

  refresh(summary, "<ANSWER AccountID='H1' AccountType='M' Currency='HKD' Ledger='77' CCYCnt='2'/>");
  EXPECT_EQ(
      gate.requests,
      QStringList({R"(<CASH_PORTFOLIO AccountID="H1" AccountType="M" Push="0" />)",
                   R"(<INSTRUMENTBALANCE_LISTSEARCH AccountID="H1" AccountType="M" Symbol="" Exchange="" Push="0" />)",
                   R"(<CASHBALANCE_LISTSEARCH AccountID="H1" AccountType="M" Currency="" Push="0" />)"}));
  EXPECT_EQ(summary.rows().at(1), "Ledger|77.00");
  EXPECT_TRUE(summary.says("Include Multi-Currency"));
}

TEST_F(CashAccountBalances, ThereAreNoMarginFigures) {
  pushPortfolio(kFullPortfolio);
  EXPECT_EQ(openList(WindowKind::CashSummaryView).rows().mid(5),
            QStringList({"Market Value|5.00", "Short Sell Value|7.00", "Projected Net Asset Value|9.00"}));
}

TEST_F(Balances, TheSecondPageHasTheCurrenciesAndIsKept) {
  pushCash("HKD", "OnHand='1' Ledger='-1234.5' LdgT1='3' CashIn='5'");
  pushCash("CNY", "LdgT1='50'");
  pushCash("USD", "CashIn='5' CashOut='5'");
  const ListControls first = openList(WindowKind::CashSummaryView, {.instance = 1});
  first.button("Detail").click();
  const QStringList currencies{"Currency|CNY|HKD",      "Current Available|0.00|1.00", "T+1 Due|50.00|N/A",
                               "Ledger|0.00|-1,234.50", "M.T.D Interest|0.00|0.00",    "Cash In/Out|0.00|5.00"};
  EXPECT_EQ(first.rows(), currencies);
  EXPECT_EQ(openList(WindowKind::CashBalanceView).rows(), currencies);
  platform::MdiFrame::around(&first.view)->closeFrame();

  EXPECT_EQ(openList(WindowKind::CashSummaryView, {.instance = 0}).view.windowTitle(), "Integrated Balance");
  const ListControls again = openList(WindowKind::CashSummaryView, {.instance = 1});
  speak(1);
  speak(0);
  EXPECT_EQ(again.view.windowTitle(), "Cash Balance");
  EXPECT_EQ(again.rows(), currencies);
  again.button("Back").click();
  EXPECT_EQ(again.rowCount(), 10);
}

TEST_F(Balances, TheGlobalWindowsShowTheGlobalAccount) {
  const ListControls summary = openList(WindowKind::CashSummaryGlobalView);
  const ListControls cash = openList(WindowKind::CashBalanceGlobalView);
  pushCash("HKD", "Ledger='1'");
  push("PUSH_CSH_ALL",
       "<ANSWER AccountID='G1' AccountType='MG' " + QByteArray(kFullPortfolio).replace("HKD", "USD") + "/>");
  push("PUSH_CSH_BAL", "<ANSWER AccountID='G1' AccountType='MG' Currency='USD' Ledger='3' OnHand='4'/>");
  passAMoment();
  EXPECT_EQ(summary.rows().mid(3, 3), QStringList({"M.T.D Interest|4.00", "T+1 Balance|993.00", "Market Value|5.00"}));
  EXPECT_TRUE(summary.says("USD"));
  EXPECT_EQ(cash.rows(), QStringList({"Currency|USD", "Ledger|3.00", "Current Available|4.00", "M.T.D Interest|0.00",
                                      "Cash In/Out|0.00"}));
}

TEST_F(Balances, AfterADayEndAllShowTheNewDay) {
  push("PUSH_CSH_ALL", "<ANSWER AccountID='G1' AccountType='MG' Currency='USD' Ledger='1'/>");
  pushHolding("USEX", "OLD", "Ledger='1'");
  const ListControls summary = openList(WindowKind::CashSummaryGlobalView);
  const ListControls cash = openList(WindowKind::CashBalanceGlobalView);
  const ListControls holdings = openList(WindowKind::InstrumentBalanceGlobalView);
  const QByteArray account = "AccountID='G1' AccountType='MG' Currency='USD' ";
  gate.answers["CASH_PORTFOLIO"] = "<ANSWER " + account + "Ledger='2'/>";
  gate.answers["CASHBALANCE_LISTSEARCH"] = "<ANSWERS><ROW " + account + "Ledger='3'/></ANSWERS>";
  gate.answers["INSTRUMENTBALANCE_LISTSEARCH"] =
      "<ANSWERS><ROW " + account + "Exchange='USEX' Symbol='NEW' Ledger='4'/></ANSWERS>";
  push("PUSH_DAYEND", "<ANSWER Zone='ZoneB'/>");
  answerAll();
  passAMoment();
  EXPECT_EQ(summary.rows().at(0), "Ledger|2.00");
  EXPECT_EQ(cash.rows().at(1), "Ledger|3.00");
  EXPECT_EQ(holdings.column("Symbol"), QStringList{"NEW"});
}

TEST_F(Balances, ThePieHasASliceForEachKindOfAsset) {
  const std::pair<const char*, const char*> held[] = {{"EQTY", "Ledger='1' RTCCYMV='150'"},
                                                      {"ETF", "Ledger='1' RTCCYMV='1' Dly='D' DlyCCYMV='250'"},
                                                      {"CBBC", "Ledger='1' RTCCYMV='300'"},
                                                      {"WRNT", "Ledger='0' RTCCYMV='999'"},
                                                      {"BOND", "Ledger='1' RTCCYMV='200'"}};
  app.m_mainStorage.AllLoaded = true;
  const ListControls window = openList(WindowKind::AssetAllocationView);
  for (const auto& [type, figures] : held) {
    knowSymbol("HKG", type, "InstrumentType='" + QByteArray(type) + "'");
    pushHolding("HKG", type, figures);
  }
  pushHolding("HKG", "UNKNOWN", "Ledger='1' RTCCYMV='999'");
  pushPortfolio("Ledger='100'");
  passAMoment();
  EXPECT_EQ(window.field<CPieChartWnd>("Net Asset Value").accessibleDescription(),
            "Ledger Balance 100.00 10.00%\nStock 400.00 40.00%\nCBBC 300.00 30.00%\nOthers 200.00 20.00%");
}

TEST_F(Balances, AfterANewConnectionNoWindowShowsTheMoneyOfBefore) {
  app.m_mainStorage.AllLoaded = true;
  const ListControls summary = openList(WindowKind::CashSummaryView);
  const ListControls holdings = openList(WindowKind::InstrumentBalanceView);
  const auto& assets = openList(WindowKind::AssetAllocationView).field<CPieChartWnd>("Net Asset Value");
  const auto figures = [&] {
    passAMoment();
    return QStringList{summary.rows().at(1), holdings.figure("Ledger").text(), holdings.figure("Buying Power").text(),
                       assets.accessibleDescription()};
  };
  pushPortfolio(kFullPortfolio);
  EXPECT_EQ(figures(), QStringList({"Ledger|1,234.50", "1,234.50", "2.00", "Ledger Balance 1,234.50 100.00%"}));
  app.m_mainStorage.Clear();
  app.m_mainStorage.tellChanges();
  EXPECT_EQ(figures(), QStringList({"Ledger|N/A", "", "", ""}));
  pushPortfolio("Ledger='5' ClientBP='6'");
  EXPECT_EQ(figures(), QStringList({"Ledger|5.00", "5.00", "6.00", ""})) << "the holdings are still on their way";
}

TEST_F(Balances, CashThatComesByItselfIsNoLongerMissing) {
  app.m_mainStorage.AllLoaded = true;
  MissingData& missing = app.logon().missingData();
  CApiReplyData refusal;
  refusal.requestText = std::make_shared<QString>(R"(<CASH_PORTFOLIO AccountID="H1" AccountType="M" Push="0" />)");
  refusal.element = XmlNode::parse(QByteArray("<ERROR ErrNo='1'/>"));
  missing.note(refusal);
  for (const auto& [account, why] : {std::pair("G1", int(Text::ListNotLoaded)), {"H1", 0}}) {
    CApiReplyData push;
    push.API = "PUSH_CSH_ALL";
    push.element = XmlNode::parse(QByteArray("<ANSWER AccountType='M' AccountID='") + account + "'/>");
    missing.notePush(push);
    EXPECT_EQ(missing.whyIncomplete("CASH_PORTFOLIO", "H1", "M"), why ? app.GetText(why) : QString()) << account;
  }
}

TEST_F(WithoutAnAccount, EveryWindowIsEmptyAndSendsNothing) {
  int opened = 0;
  for (const WindowRow& row : WindowCatalogue::rows()) {
    if (row.kind < WindowKind::CashSummaryView || row.kind > WindowKind::PLDetailViewGlobal) continue;
    if (row.kind >= WindowKind::CashVoucherView && row.kind <= WindowKind::AdditionalServicesView) continue;  // forms
    const ListControls window = openList(row.kind);
    ++opened;
    for (QAbstractButton* button : window.view.findChildren<QPushButton*>()) button->click();
  }
  pushPortfolio(kFullPortfolio);
  passAMoment();
  EXPECT_EQ(opened, 15);
  EXPECT_EQ(gate.namesSent().filter(QRegularExpression("CASH|BALANCE|HISTORY|PL_")), QStringList());
}

}  // namespace
