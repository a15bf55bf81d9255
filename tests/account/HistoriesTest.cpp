// The histories of orders and transactions, and the files made of them.
#include <QComboBox>
#include <QDateEdit>

#include "account/PortfolioFixture.h"
#include "support/FileChooser.h"

namespace {

constexpr char kOrderSteps[] =
    "<ANSWERS><ROW AccountID='H1' AccountType='M' Exchange='HKG' Symbol='00728' Side='B' OrderNo='88214' SeqNo='1' "
    "Action='New' Price='1234.5' Qty='1500' ActionDateTime='20261228093001' Comment='沽, too&#10;late'/>"
    "<ROW AccountType='U' Exchange='HKG'/><ROW AccountType='M' Exchange='USEX'/><ROW AccountType='M' Exchange='MOON'/>"
    "<ROW AccountID='G1' AccountType='MG' Exchange='USEX' Price='1234.5'/></ANSWERS>";

struct Histories : PortfolioFixture {
  QStringList exported(const ListControls& window) {
    window.button("Export").click();
    QStringList said;
    EXPECT_TRUE(waitFor([&] { return !(said = alerts.take()).isEmpty(); }));
    return said;
  }
  FileChooser chooser;
};

TEST_F(Histories, AWeekOfOrdersIsShownAndExported) {
  const ListControls window = openList(WindowKind::OrdersHistoryView);
  EXPECT_EQ(exported(window), QStringList{"No data to export"});
  EXPECT_EQ(gate.requests + chooser.proposed, QStringList());

  typeInto(window.field<QLineEdit>("Order No"), "88\"214");
  refresh(window, kOrderSteps);
  EXPECT_EQ(gate.requests.last(),
            R"(<ORDERS_HISTORY_EXPORT AccountID="H1" OrderNo="88214" DateFrom="20261221" DateTo="20261228" />)");
  EXPECT_EQ(window.rows(),
            QStringList{"88214|1|New|1,234.500|1,500|2026/12/28 09:30:01|沽, too\nlate|H1|M|HKG|00728|Buy"});
  EXPECT_EQ(exported(window), QStringList{"Export success"});
  EXPECT_EQ(chooser.proposed, QStringList{"Orders History.csv"});
  EXPECT_EQ(chooser.content(),
            "\xEF\xBB\xBF"
            "Order No,Seq No.,Order Action,Price,Quantity,Action Date Time,Comment,Account ID,Account Type,Exchange,"
            "Symbol,Buy/Sell\r\n88214,1,New,1234.500,1500,2026/12/28 09:30:01,沽 too late,H1,M,HKG,00728,B\r\n");

  const ListControls global = openList(WindowKind::OrdersHistoryGlobalView);
  refresh(global, kOrderSteps);
  EXPECT_EQ(global.column("Price"), QStringList{"1,234.5000"});
  exported(global);
  EXPECT_TRUE(chooser.content().endsWith("\r\n,,,1234.5000,0,,,G1,MG,USEX,,\r\n"));
}

TEST_F(Histories, TonightsOrdersAreAmongThemThoughNewYorkIsADayBehind) {
  for (const auto& [day, last] : {std::pair("20261227", "20261228"), {"20261229", "20261229"}}) {
    file("EXCHANGESTATUS_LISTALL",
         QByteArray("<ANSWERS><ROW Exchange='USEX' Description='TRADE' Date='") + day + "'/></ANSWERS>");
    refresh(openList(WindowKind::OrdersHistoryGlobalView), "<ANSWERS/>");
    EXPECT_EQ(XmlNode::parse(gate.requests.last()).attr("DateTo"), last);
  }
}

TEST_F(Histories, AFileThatCannotBeWrittenIsNoSuccess) {
  const ListControls window = openList(WindowKind::OrdersHistoryView);
  refresh(window, kOrderSteps);
  for (const QString& path : {chooser.folder.filePath("missing/list.csv"), QStringLiteral("/proc/list.csv")}) {
    chooser.path = path;
    EXPECT_EQ(exported(window), QStringList{"Export failure"});
  }
}

TEST_F(Histories, ALongListIsWrittenWholeThoughItsWindowCloses) {
  const ListControls window = openList(WindowKind::TxnHistoryView);
  const QByteArray row = "<ROW AccountType='M' Exchange='HKG' Currency='HKD' NetAmount='0.1'/>";
  refresh(window, "<ANSWERS>" + row.repeated(10000) + "</ANSWERS>");
  EXPECT_EQ(window.figure("Total Transaction Amount").text(), "(HKD) 1,000.00");
  window.button("Export").click();
  platform::MdiFrame::around(&window.view)->closeFrame();
  ASSERT_TRUE(waitFor([&] { return alerts.take() == QStringList{"Export success"}; }));
  EXPECT_EQ(chooser.content().count(",0.10,HKD\r\n"), 10000);
}

TEST_F(Histories, TheButtonsComeBackWhateverBecomesOfTheQuestion) {
  for (const WindowKind kind : {WindowKind::OrdersHistoryView, WindowKind::TxnHistoryView}) {
    const ListControls window = openList(kind);
    const auto areUsable = [&] { return window.button("Refresh").isEnabled() + window.button("Export").isEnabled(); };
    refresh(window, kOrderSteps);
    refresh(window, "<ERROR ErrNo='1' ErrDesc='closed for the night'/>");
    EXPECT_EQ(window.rowCount(), 0);
    EXPECT_TRUE(window.says("closed for the night"));
    EXPECT_EQ(alerts.take(), QStringList());

    window.button("Refresh").click();
    EXPECT_EQ(areUsable(), 0);
    gate.connected = false;
    clock.advance(std::chrono::seconds(1));
    EXPECT_EQ(areUsable(), 2);

    gate.requests.clear();
    window.button("Refresh").click();
    EXPECT_EQ(areUsable(), 2);
    EXPECT_TRUE(window.says("The connection to the server was lost"));
    EXPECT_EQ(gate.requests, QStringList());
    gate.connected = true;
  }
}

TEST_F(Histories, AnEmptyListSaysWhetherAnythingWasAsked) {
  for (const WindowKind kind : {WindowKind::TxnHistoryView, WindowKind::OrdersHistoryView, WindowKind::PLEnquiryView}) {
    const ListControls window = openList(kind);
    EXPECT_EQ(window.list().whyEmpty(), "Press Refresh to load this list.");
    window.button("Refresh").click();
    EXPECT_EQ(window.list().whyEmpty(), "Loading...");
    answerAll();
    refresh(window, "<ANSWERS/>");
    EXPECT_EQ(window.list().whyEmpty(), "No records");
    refresh(window, "<ERROR ErrNo='1' ErrDesc='closed for the night'/>");
    EXPECT_EQ(window.list().whyEmpty(), "Press Refresh to load this list.");
    settle();
    alerts.take();
  }
}

TEST_F(Histories, ATotalStandsOnlyWhereTheServerHasAnswered) {
  for (const auto& [kind, caption] :
       {std::pair(WindowKind::TxnHistoryView, "Total Transaction Amount"), {WindowKind::PLEnquiryView, "Total PL"}}) {
    const ListControls window = openList(kind);
    const auto hasTotal = [&] { return !window.figure(caption).text().isEmpty(); };
    EXPECT_FALSE(hasTotal()) << caption;
    refresh(window, "<ANSWERS/>");
    EXPECT_TRUE(hasTotal()) << caption;
    refresh(window, "<ERROR ErrNo='1' ErrDesc='closed for the night'/>");
    EXPECT_FALSE(hasTotal()) << caption;
    settle();
    alerts.take();
  }
}

TEST_F(Histories, AnAnswerOfYesterdaySaysSoWhenTheDatesGoOn) {
  const auto begin = [&](const QByteArray& day) {
    file("EXCHANGESTATUS_LISTALL", "<ANSWERS><ROW Exchange='HKG' Description='TRADE' Date='" + day + "'/></ANSWERS>");
  };
  for (const WindowKind kind : {WindowKind::TxnHistoryView, WindowKind::PLEnquiryView}) {
    const ListControls window = openList(kind);
    const auto isOld = [&] { return window.says(app.GetText(Text::AnswerOfEarlierDay)); };
    begin("20261228");
    refresh(window, "<ANSWERS/>");
    begin("20261228");
    EXPECT_FALSE(isOld());
    begin("20261229");
    EXPECT_EQ(window.field<QDateEdit>("To Date").text(), "2026/12/29");
    EXPECT_TRUE(isOld());
    refresh(window, "<ANSWERS/>");
    EXPECT_FALSE(isOld());
  }
}

TEST_F(Histories, AnAnswerSaysThatTheFieldsHaveChangedSince) {
  for (const WindowKind kind : {WindowKind::TxnHistoryView, WindowKind::PLEnquiryView}) {
    const ListControls window = openList(kind);
    const auto isOld = [&] { return window.says(app.GetText(Text::AnswerOfEarlierFields)); };
    auto& from = window.field<QDateEdit>("From Date");
    from.setDate({2026, 12, 1});
    EXPECT_FALSE(isOld()) << "nothing is shown";
    refresh(window, "<ANSWERS/>");
    EXPECT_FALSE(isOld());
    from.setDate({2026, 12, 2});
    EXPECT_TRUE(isOld());
    speak(1);
    EXPECT_TRUE(isOld()) << "in the language of now";
    speak(0);
    from.setDate({2026, 12, 1});
    EXPECT_FALSE(isOld());
    window.button("Refresh").click();
    from.setDate({2026, 12, 3});
    answerAll();
    EXPECT_TRUE(isOld()) << "changed while the answer was on its way";
    refresh(window, "<ANSWERS/>");
    EXPECT_FALSE(isOld());
  }
}

TEST_F(Histories, AnAnswerDoesNotStandUnderAnotherQuestion) {
  for (const WindowKind kind : {WindowKind::TxnHistoryView, WindowKind::PLEnquiryView}) {
    const ListControls window = openList(kind);
    refresh(window, "<ANSWERS><ROW AccountType='M' Exchange='HKG' Currency='HKD'/></ANSWERS>");
    window.button("Refresh").click();
    EXPECT_EQ(window.rowCount(), 1) << "of the same question, it is the last that is known";
    answerAll();
    window.field<QDateEdit>("From Date").setDate({2026, 12, 1});
    window.button("Refresh").click();
    EXPECT_EQ(window.rowCount(), 0);
  }
}

TEST_F(Histories, TransactionsAreAskedForAsTheFieldsSay) {
  const ListControls window = openList(WindowKind::TxnHistoryView);
  auto& exchange = window.field<QComboBox>("Exchange");
  EXPECT_EQ(exchange.count(), 3) << "the active ones of the zone";
  refresh(window, "<ANSWERS/>");
  EXPECT_EQ(gate.requests.last(), R"(<TRANSACTIONHISTORY_LIST AccountID="H1" AccountType="M" Exchange="HKG" )"
                                  R"(TransactionType="" FromDate="20260701" ToDate="20261228" Description="" />)");

  exchange.setCurrentText("SSE");
  window.field<QComboBox>("Transaction Type").setCurrentText("Instrument Voucher");
  window.field<QDateEdit>("From Date").setDate({2026, 6, 11});
  typeInto(window.field<QLineEdit>("Description"), "R&D \"x\"");
  speak(1);
  pressKey(Qt::Key_Return);
  pressKey(Qt::Key_Return);
  EXPECT_EQ(gate.requests.last(),
            R"(<TRANSACTIONHISTORY_LIST AccountID="H1" AccountType="M" Exchange="SSE" TransactionType="3" )"
            R"(FromDate="20260611" ToDate="20261208" Description="R&amp;D &quot;x&quot;" />)");
}

TEST_F(Histories, DatesCanBeTypedAcrossTheEndOfAYearButNotIntoTheFuture) {
  const ListControls window = openList(WindowKind::TxnHistoryView);
  auto &from = window.field<QDateEdit>("From Date"), &to = window.field<QDateEdit>("To Date");
  const auto retype = [&](QDateEdit& edit, const char* date) {
    edit.setFocus(Qt::TabFocusReason);
    typeInto(edit, date);
    pressKey(Qt::Key_Return);
    return (from.text() + " to " + to.text()).toStdString();
  };
  EXPECT_EQ(retype(from, "2024/07/01"), "2024/07/01 to 2024/12/28");
  EXPECT_EQ(retype(from, "2023/12/30"), "2023/12/30 to 2024/06/27");
  EXPECT_EQ(retype(to, "2027/01/05"), "2026/07/01 to 2026/12/28");

  retype(from, "2026/08/20");
  EXPECT_EQ(retype(to, "2026/09/15"), "2026/08/20 to 2026/09/15");
  EXPECT_EQ(retype(from, "2026/09/01"), "2026/09/01 to 2026/09/15") << "though it leads past the 15th";
}

TEST_F(Histories, TheTotalOfTransactionsIsInTheAccountsCurrency) {
  const ListControls window = openList(WindowKind::TxnHistoryView);
  refresh(window,
          "<ANSWERS><ROW AccountType='M' Exchange='HKG' Currency='HKD' NetAmount='-100'/>"
          "<ROW AccountType='M' Exchange='HKG' Currency='CNY' NetAmount='200'/></ANSWERS>");
  EXPECT_EQ(window.figure("Total Transaction Amount").text(), "(HKD) 117.00");
}

TEST_F(Histories, TransactionsAreShownByDateAndExportedBackwards) {
  const ListControls window = openList(WindowKind::TxnHistoryView);
  const QByteArray own = "<ROW AccountType='M' Exchange='HKG' Currency='HKD' ";
  const QByteArray answer =
      "<ANSWERS>" + own +
      "TransactionType='1' TradeDate='20261202' SettlementDate='20261204' Description='A, a' NetAmount='1100'/>" + own +
      "TransactionType='4' TradeDate='20261203' Description='B' NetAmount='-1250.5'/>" + own +
      "TransactionType='2' TradeDate='20261201' Description='C'/>"
      "<ROW AccountType='U' Exchange='HKG' NetAmount='9'/></ANSWERS>";
  refresh(window, answer);
  clickAt(window.placeOfHead("Description"));
  refresh(window, answer);
  EXPECT_EQ(window.rows(),
            QStringList({"Others|2026/12/03|B||-1,250.50|HKD", "Trade|2026/12/02|A, a|2026/12/04|1,100.00|HKD",
                         "Cash Voucher|2026/12/01|C||0.00|HKD"}));
  EXPECT_EQ(window.figure("Total Transaction Amount").text(), "(HKD) -150.50");
  EXPECT_EQ(window.figure("Total Transaction Amount").palette().color(QPalette::WindowText), look::kDown);
  exported(window);
  EXPECT_EQ(chooser.content().mid(3),
            "Transaction Type,Trade Date,Description,Settlement Date,Transaction Amount,Currency\r\n"
            "Cash Voucher,2026/12/01,C,,0.00,HKD\r\nOthers,2026/12/03,B,,-1250.50,HKD\r\n"
            "Trade,2026/12/02,A a,2026/12/04,1100.00,HKD\r\n");
}

}  // namespace
