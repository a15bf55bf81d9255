// Profit and loss: the enquiry, the detail of an instrument, and its offsets.
#include <gmock/gmock.h>

#include <QComboBox>
#include <QDateEdit>

#include "account/PortfolioFixture.h"
#include "controls/edit/CFloatEdit.h"
#include "resources/Text.h"
#include "support/BrowserWatch.h"
#include "support/Dialogs.h"
#include "support/Hands.h"

namespace {

constexpr char kProfitLines[] =
    "<ANSWERS><ROW PLType='3' TradeDate='20261201' BuyQty='1000' BuyPx='41.25' BuyAmt='41250' SellQty='1' SellPx='2' "
    "SellAmt='3' Compense='4' OverallQty='5' AvgPx='6' ClosingPx='7' TotalPL='-8' Fees='9' Dividend='10'/>"
    "<ROW PLType='6' AccountID='H1' AccountType='M' Exchange='HKG' Symbol='00728' TradeDate='20261202' AvgPx='40.5'/>"
    "</ANSWERS>";
const QString kOffsetOfTheList = R"(AccountID="H1" AccountType="M" Exchange="HKG" Symbol="00728" TradeDate="20261202")";

struct Profits : PortfolioFixture {
  ListControls detailWithOffset() {
    knowSymbol("HKG", "00728", "SymbolShortName='PEARL RIVER' ClosingPrice='41.25' SpreadTableCode='1'");
    const ListControls window = openList(WindowKind::PLDetailView);
    window.field<QLineEdit>("Symbol").setText("728");
    refresh(window, kProfitLines);
    clickAt(window.placeOf("Offset", "Type"));
    gate.requests.clear();
    return window;
  }
  void inOffsetDialog(QAbstractButton& opener, std::function<void(const ListControls&, CFloatEdit&)> steps) {
    inNextDialog([&](QWidget& dialog) {
      dialog.activateWindow();
      EXPECT_TRUE(waitFor([&] { return dialog.isActiveWindow(); }));
      steps(ListControls(dialog), *dialog.findChild<CFloatEdit*>());
      EXPECT_FALSE(dialog.isVisible());
      dialog.close();
    });
    opener.click();
  }
};

TEST_F(Profits, TheEnquiryAddsUpAndLeadsToTheDetail) {
  knowSymbol("SSE", "600519", "Name1='舊窖' Name2='旧窖'");
  const ListControls window = openList(WindowKind::PLEnquiryView);
  EXPECT_EQ(window.field<QComboBox>("Exchange").count(), 2) << "those that keep profit and loss";
  window.field<QDateEdit>("To Date").setDate({2026, 6, 30});
  window.button("Refresh").click();
  EXPECT_EQ(alerts.take(), QStringList{"Invalid Date Range\nFrom Date: 2015/01/01 - 2026/06/30"});
  EXPECT_EQ(gate.requests, QStringList());

  window.field<QDateEdit>("To Date").setDate({2026, 7, 1});
  refresh(window,
          "<ANSWERS><ROW AccountType='M' Exchange='SSE' Symbol='600519' Name=' CELLAR ' NameEx='舊窖' Currency='CNY' "
          "BuyQty='2000' SellQty='1' PL='1000' Dividend='2'/>"
          "<ROW AccountType='M' Name='B' NameEx=' ' Currency='HKD' PL='11260.6'/></ANSWERS>");
  EXPECT_EQ(gate.requests.last(),
            R"(<PL_LIST AccountID="H1" AccountType="M" Exchange="HKG" FromDate="20260701" ToDate="20260701" />)");
  EXPECT_EQ(window.rows().at(0), "SSE|600519|CELLAR|2,000|1|CNY +1,000.00|CNY 2.00");
  EXPECT_EQ(window.figure("Total PL").text(), "(HKD) 12,345.60");
  speak(1);
  EXPECT_EQ(window.column(app.GetText(Text::SymbolName)), QStringList({"舊窖", "B"}));
  speak(2);
  EXPECT_EQ(window.column(app.GetText(Text::SymbolName)), QStringList({"旧窖", "B"})) << "the server names no such";
  speak(0);

  app.mainFrame().activateWindow();
  doubleClickAt(window.placeOf("600519", "Symbol"));
  ASSERT_TRUE(app.m_windows.find(WindowKind::PLDetailView));
  const ListControls detail = openList(WindowKind::PLDetailView);
  detail.button("Reset On Settled").click();
  refresh(detail, kProfitLines);
  EXPECT_EQ(gate.requests.last(), R"(<PL_LISTDETAIL AccountID="H1" AccountType="M" Exchange="SSE" Symbol="600519" )"
                                  R"(FromDate="20260701" ToDate="20260701" ResetOnSettled="N" />)");
  EXPECT_EQ(detail.rows().at(0),
            "Buy|2026/12/01|1,000|41.250|41,250.00|1|2.000|3.00|4.00|5|6.0000|7.000|-8.00|9.00|10.00");

  refresh(window, "<ERRORS><ROW ErrNo='51112'/></ERRORS>");
  EXPECT_EQ(alerts.take(), QStringList()) << "the user types in the other window";
  EXPECT_TRUE(window.says("P/L Offline"));
  openList(WindowKind::PLEnquiryView);
  refresh(window, "<ERRORS><ROW ErrNo='51112'/></ERRORS>");
  EXPECT_THAT(alerts.take().join(u' ').toStdString(), testing::HasSubstr("P/L Offline"));
  EXPECT_EQ(window.rowCount(), 0);
  EXPECT_TRUE(window.button("Refresh").isEnabled());
}

// 45,000 yen are 2,268.00 Hong Kong dollars, or 290.77 US dollars; 780 Hong Kong dollars are 100.
TEST_F(Profits, TheGlobalTotalIsInUsDollars) {
  file("CURRENCY_LISTALL", "<ANSWERS><ROW Currency='JPY' XRate='0.0504'/></ANSWERS>");
  const ListControls window = openList(WindowKind::PLEnquiryViewGlobal);
  refresh(window,
          "<ANSWERS><ROW AccountType='MG' Symbol='ACRN' Currency='USD' PL='1000.1'/>"
          "<ROW AccountType='MG' Symbol='7003' Currency='JPY' PL='-45000'/>"
          "<ROW AccountType='MG' Symbol='HKFD' Currency='HKD' PL='780'/></ANSWERS>");
  EXPECT_EQ(window.figure("Total PL").text(), "(USD) 809.33");
  EXPECT_EQ(window.column("Total PL"), QStringList({"+1,000.10", "JPY -45,000.00", "HKD +780.00"}));
}

TEST_F(Profits, TheQuestionMarkOpensTheHelpPageOfTheLanguage) {
  file("GENERALSETTINGS_LISTSELECTED",
       "<ANSWERS><ROW SettingName='PnLHelpURL_TW' SettingCategory='SYSTEM' SettingValue='http://localhost/tw'/>"
       "<ROW SettingName='PnLHelpURL_EN' SettingCategory='SYSTEM' SettingValue='file:///bin/sh'/></ANSWERS>");
  BrowserWatch browser;
  for (const auto kind :
       {WindowKind::InstrumentBalanceView, WindowKind::PLEnquiryViewGlobal, WindowKind::PLDetailView}) {
    auto& view = static_cast<CProcessorView&>(openList(kind).view);
    EXPECT_TRUE(view.captionButtons.help);
    for (const int language : {0, 1}) {
      speak(language);
      view.ShowHelp();
    }
    EXPECT_EQ(browser.take(), QStringList{"http://localhost/tw"});
  }
}

TEST_F(Profits, TheDetailNeedsASymbolAndCompletesIt) {
  const ListControls window = openList(WindowKind::PLDetailView);
  EXPECT_TRUE(window.field<QLineEdit>("Symbol").hasFocus());
  for (const char* button : {"Insert Offset", "Refresh"}) {
    window.button(button).click();
    EXPECT_EQ(alerts.take(), QStringList{"Please fill-in Symbol"}) << button;
  }
  auto& symbol = window.field<QLineEdit>("Symbol");
  typeInto(symbol, "1.");
  pressKey(Qt::Key_Return);
  EXPECT_EQ(symbol.text(), "00001");
  pressKey(Qt::Key_Return);
  EXPECT_TRUE(window.field<QDateEdit>("To Date").hasFocus());

  const ListControls global = openList(WindowKind::PLDetailViewGlobal);
  typeInto(global.field<QLineEdit>("Symbol"), " a&\"");
  refresh(global, "<ANSWERS/>");
  EXPECT_EQ(XmlNode::parse(gate.requests.last()).attr("Symbol"), "A&\"");
}

TEST_F(Profits, AnAnswerForTheSymbolBeforeIsNotShown) {
  const ListControls window = detailWithOffset();
  window.button("Refresh").click();
  app.OpenPLDetailForSymbol("5", "MOON");
  answerAll();
  EXPECT_EQ(window.field<QLineEdit>("Symbol").text(), "00005");
  EXPECT_EQ(window.rowCount(), 0);
  EXPECT_TRUE(window.button("Refresh").isEnabled());
  EXPECT_FALSE(window.button("Delete Offset").isEnabled());
}

TEST_F(Profits, AnOffsetIsInsertedOnceTheServerAgrees) {
  const ListControls window = detailWithOffset();
  inOffsetDialog(window.button("Insert Offset"), [&](const ListControls& dialog, CFloatEdit& price) {
    EXPECT_TRUE(dialog.says("PEARL RIVER"));
    pressKey(Qt::Key_Return);
    pressKey(Qt::Key_Up);
    EXPECT_EQ(price.text(), "41.3000");
    pressKey(Qt::Key_Slash);
    EXPECT_TRUE(dialog.view.findChild<QDateEdit*>()->hasFocus());

    gate.answers["PL_OFFSET_INSERT"] = "<ERROR ErrNo='1' ErrDesc='not today'/>";
    dialog.button("Confirm").click();
    dialog.button("Confirm").click();
    EXPECT_EQ(gate.requests, QStringList{R"(<PL_OFFSET_INSERT AccountID="H1" AccountType="M" Exchange="HKG" )"
                                         R"(Symbol="00728" TradeDate="20261228" Price="41.3000" />)"});
    answerAll();
    EXPECT_THAT(alerts.take().join(u' ').toStdString(), testing::HasSubstr("not today"));
    EXPECT_TRUE(dialog.view.isVisible());

    gate.answers["PL_OFFSET_INSERT"] = "<ANSWER/>";
    dialog.button("Confirm").click();
    answerAll();
  });
  EXPECT_EQ(gate.namesSent().mid(1), QStringList({"PL_OFFSET_INSERT", "PL_LISTDETAIL"}));
}

TEST_F(Profits, AnOffsetThatMayHoldIsLookedFor) {
  const ListControls window = detailWithOffset();
  inOffsetDialog(window.button("Insert Offset"), [&](const ListControls& dialog, CFloatEdit&) {
    dialog.button("Confirm").click();
    gate.forgetAnswers();
    clock.advance(std::chrono::seconds(10));
    settle();
    EXPECT_TRUE(dialog.says(app.GetText(Text::ChangeInDoubt)));
    dialog.button("Cancel").click();
  });
  EXPECT_EQ(gate.namesSent(), QStringList({"PL_OFFSET_INSERT", "PL_LISTDETAIL"}));
}

TEST_F(Profits, TheDayOfAnOffsetIsTypedWithItsSlashes) {
  const ListControls window = detailWithOffset();
  gate.answers["PL_OFFSET_INSERT"] = "<ANSWER/>";
  inOffsetDialog(window.button("Insert Offset"), [&](const ListControls& dialog, CFloatEdit&) {
    hands::type("2026/09/01");
    EXPECT_EQ(dialog.view.findChild<QDateEdit*>()->text(), "2026/09/01");
    dialog.button("Confirm").click();
    answerAll();
  });
}

TEST_F(Profits, AnOffsetKeepsItsDayAndNeedsAPrice) {
  const ListControls window = detailWithOffset();
  gate.answers["PL_OFFSET_UPDATE"] = "<ANSWER/>";
  inOffsetDialog(window.button("Modify Offset"), [&](const ListControls& dialog, CFloatEdit& price) {
    EXPECT_EQ(price.selectedText(), "40.5000");
    EXPECT_FALSE(dialog.view.findChild<QDateEdit*>()->isEnabled());
    typeInto(price, "0");
    dialog.button("Confirm").click();
    EXPECT_EQ(alerts.take(), QStringList{"Please fill-in Price"});
    typeInto(price, "39");
    dialog.button("Confirm").click();
    answerAll();
  });
  EXPECT_EQ(gate.requests.value(0), "<PL_OFFSET_UPDATE " + kOffsetOfTheList + R"( Price="39.0000" />)");
}

TEST_F(Profits, TheOffsetThatWasAskedAboutIsDeleted) {
  const ListControls window = detailWithOffset();
  alerts.confirms = false;
  window.button("Delete Offset").click();
  EXPECT_EQ(alerts.take() + gate.requests, QStringList{"Confirm to delete"});
  window.list().choose(0);
  EXPECT_FALSE(window.button("Delete Offset").isEnabled() || window.button("Modify Offset").isEnabled());

  window.list().choose(1);
  alerts.confirms = true;
  gate.answers["PL_LISTDETAIL"] = "<ANSWERS/>";
  gate.answers["PL_OFFSET_DELETE"] = "<ANSWER/>";
  window.button("Refresh").click();
  QTimer::singleShot(0, &window.view, [this] { answerAll(); });  // the rows go under the question
  window.button("Delete Offset").click();
  EXPECT_EQ(window.rowCount(), 0);
  answerAll();
  EXPECT_EQ(gate.requests.value(1), "<PL_OFFSET_DELETE " + kOffsetOfTheList + " />");
  EXPECT_EQ(gate.namesSent().mid(2), QStringList{"PL_LISTDETAIL"});
}

TEST_F(Profits, TheListFromWhichAnOffsetWasDeletedIsAskedForWhateverIsTypedMeanwhile) {
  for (const char* next : {"", "9"}) {
    const ListControls window = detailWithOffset();
    gate.answers["PL_OFFSET_DELETE"] = "<ANSWER/>";
    window.button("Delete Offset").click();
    alerts.take();
    window.field<QLineEdit>("Symbol").setText(next);
    answerAll();
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_EQ(XmlNode::parse(gate.requests.last()).attr("Symbol"), "00728") << next;
  }
}

}  // namespace
