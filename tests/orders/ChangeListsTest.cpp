// The order book's choice of statuses, and the average prices of what was filled.
#include <QCheckBox>
#include <QFileDialog>

#include "orders/ChangeFixture.h"
#include "orders/change/CFillAvgView.h"
#include "orders/change/COrderStatusFilterDlg.h"
#include "orders/change/Dialogs.h"
#include "platform/Clock.h"
#include "support/AlertWatch.h"
#include "support/FileChooser.h"

namespace {

class StatusFilterTest : public ChangeFixture {
 protected:
  StatusFilterTest() { gate.answers["ACCOUNTSETTINGS_UPDATE"] = "<ANSWER/>"; }
  QString setting() const {
    const CAccountSettings* kept = app.m_mainStorage.accounts.GetSetting("HV_ORDER_BOOK_STAUTS_FILTER");
    return kept ? kept->SettingValue : QString();
  }
};

TEST_F(StatusFilterTest, TheChoiceIsKeptOnceTheServerHasIt) {
  OrderStatusFilter statuses{};
  inNextDialog([&](QWidget& dialog) {
    button<QCheckBox>(dialog, "CANCELLED").click();
    button(dialog, "Apply").click();
    EXPECT_EQ(lastRequest("ACCOUNTSETTINGS_UPDATE"),
              R"(<ACCOUNTSETTINGS_UPDATE AccountID="H1" SettingName="HV_ORDER_BOOK_STAUTS_FILTER" )"
              R"(SettingValue="NNNNYNNNNN" />)");
    EXPECT_EQ(setting(), "");
    settleAll();
  });
  EXPECT_TRUE(chooseStatusFilter(statuses));
  EXPECT_TRUE(statuses[size_t(OrderStatusFamily::Cancelled)]);
  EXPECT_EQ(setting(), "NNNNYNNNNN");
}

TEST_F(StatusFilterTest, WhatTheServerDoesNotTakeChangesNothing) {
  OrderStatusFilter statuses{};
  gate.answers["ACCOUNTSETTINGS_UPDATE"] = "<ERRORS><ROW ErrNo='1' ErrDesc='not now'/></ERRORS>";
  COrderStatusFilterDlg dialog(statuses);
  show(dialog);
  button<QCheckBox>(dialog, "NEW").click();
  button(dialog, "Apply").click();
  EXPECT_TRUE(told([&] { settleAll(); }).contains("not now"));
  gate.connected = false;
  EXPECT_TRUE(told([&] { button(dialog, "Apply").click(); }).contains("Nothing was sent"));
  EXPECT_TRUE(dialog.isVisible());
  EXPECT_EQ(setting(), "");
}

class AverageFillsTest : public ChangeFixture {
 protected:
  static QStringList cells(const QAbstractItemView& list) {
    QStringList texts;
    for (int row = 0; row < list.model()->rowCount(); ++row) {
      QStringList line;
      for (int column = 0; column < list.model()->columnCount(); ++column)
        line << list.model()->index(row, column).data().toString();
      texts << line.join('|');
    }
    return texts;
  }
};

TEST_F(AverageFillsTest, BuysCostAndSalesBring) {
  gate.answers["ORDERS_AVERAGEPRICE_BYACCOUNT"] =
      "<ANSWERS>"
      "<ROW Exchange='HKG' Symbol='00728' Side='B' AveragePrice='1.2345678' TotalQty='1000' TotalValue='1000' "
      "Currency='HKD' XRate='1'/>"
      "<ROW Exchange='HKG' Symbol='00005' Side='S' AveragePrice='3' TotalQty='500' TotalValue='750' Currency='USD' "
      "XRate='2'/>"
      "<ROW Exchange='NYS' Symbol='F' Side='S' AveragePrice='9' TotalQty='9' TotalValue='81' Currency='USD' XRate='8'/>"
      "</ANSWERS>";
  CFillAvgView dialog(0);
  show(dialog);
  EXPECT_EQ(gate.requests.last(), R"(<ORDERS_AVERAGEPRICE_BYACCOUNT AccountID="H1" Zone="ZoneA" />)");
  EXPECT_EQ(told([&] { button(dialog, "Export").click(); }), "No data to export");
  settleAll();
  const auto lists = dialog.findChildren<GridView*>();
  EXPECT_EQ(cells(*lists[0]), QStringList({"00728|PEARL RIVER POWER|B|1.234568|1,000|1,000.00|HKD",
                                           "00005|HARBOUR BANK|S|3.000000|500|750.00|USD"}));
  EXPECT_EQ(cells(*lists[1]), QStringList({"|Buy|Sell|Total", "Net Amount (HKD)|-1,000.00|1,500.00|500.00",
                                           "Turnover (HKD)|||2,500.00"}));

  FileChooser file;
  AlertWatch alerts;
  button(dialog, "Export").click();
  ASSERT_TRUE(waitFor([&] { return alerts.take().contains("Export success"); }));
  EXPECT_EQ(file.proposed, QStringList("Average Price.csv"));
  EXPECT_EQ(file.content(),
            "\xEF\xBB\xBF"
            "Symbol,Symbol Name,Buy/Sell,Avg. Price,Quantity,Consideration,Currency\r\n"
            "00728,PEARL RIVER POWER,B,1.235,1000,1000.00,HKD\r\n"
            "00005,HARBOUR BANK,S,3.000,500,750.00,USD\r\n"
            "Net Amount (HKD),500.00\r\n"
            "Turnover (HKD),2500.00\r\n");
}

TEST_F(AverageFillsTest, ADayWithoutBuysCostsAPlainZero) {
  gate.answers["ORDERS_AVERAGEPRICE_BYACCOUNT"] = "<ANSWERS/>";
  CFillAvgView dialog(0);
  show(dialog);
  settleAll();
  EXPECT_EQ(cells(*dialog.findChildren<GridView*>()[1]).value(1), "Net Amount (HKD)|0.00|0.00|0.00");
}

TEST_F(AverageFillsTest, AListThatNeverComesSaysSo) {
  platform::TestClock clock;
  CFillAvgView dialog(0);
  show(dialog);
  const GridView& list = *dialog.findChildren<GridView*>()[0];
  EXPECT_EQ(list.whyEmpty(), app.GetText(Text::ListLoading));
  while (gate.hasAnswer()) gate.takeAnswer();
  clock.advance(std::chrono::seconds(30));
  EXPECT_EQ(list.whyEmpty(), app.GetText(Text::ServerSilent));
}

TEST_F(AverageFillsTest, ARefusalEndsIt) {
  gate.answers["ORDERS_AVERAGEPRICE_BYACCOUNT"] = "<ERROR ErrNo='1' ErrDesc='closed'/>";
  CFillAvgView dialog(0);
  show(dialog);
  EXPECT_TRUE(told([&] { settleAll(); }).contains("closed"));
  EXPECT_FALSE(dialog.isVisible());
}

}  // namespace
