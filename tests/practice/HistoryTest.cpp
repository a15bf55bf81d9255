#include "practice/QuietMarket.h"

using namespace Qt::StringLiterals;

struct PracticeHistory : QuietMarket {
  XmlElement about(const char* request, const char* symbol = "") {
    return XmlElement(request)
        .attr("AccountID", client.account)
        .attr("AccountType", client.accountType)
        .attr("Exchange", "HKG")
        .attr("Symbol", symbol);
  }
  XmlElement between(XmlElement request, int daysAgo) {
    return request.attr("FromDate", day(daysAgo))
        .attr("ToDate", day(0))
        .attr("DateFrom", day(daysAgo))
        .attr("DateTo", day(0));
  }
  QString day(int daysAgo) {
    return market.run([&](PracticeMarket& m) { return Calendar::text(m.calendar.tradeDate().addDays(-daysAgo)); });
  }
  // Of each row, these attributes.
  QStringList rowsOf(const XmlElement& request, std::initializer_list<const char*> attributes) {
    QStringList rows;
    const XmlNode answer = client.ask(request);
    for (const XmlNode& row : answer.children()) {
      QStringList values;
      for (const char* name : attributes) values << row.attr(name);
      rows << values.join(u' ');
    }
    return rows;
  }
  void trade(const char* symbol, const char* side, double quantity, double price) {
    const QString number = place(wish(symbol, side, quantity, price).attr("OrderType", "LL"));
    ASSERT_TRUE(push("PUSH_ORD_FIL", number));
  }
};

TEST_F(PracticeHistory, ThePastExplainsEveryHoldingsProfit) {
  trade("00941", "S", 500, 71.5);
  const QStringList profits = rowsOf(between(about("PL_LIST"), 180), {"Symbol", "PL"});
  const QStringList holdings = rowsOf(about("INSTRUMENTBALANCE_LISTSEARCH"), {"Symbol", "PL"});
  ASSERT_GT(holdings.size(), 10);
  for (const QString& holding : holdings) EXPECT_TRUE(profits.contains(holding)) << qPrintable(holding);
  EXPECT_TRUE(profits.contains(u"00700 -5400.00"_s)) << "bought and sold again";
}

TEST_F(PracticeHistory, TodaysFillIsInBothHistories) {
  const auto transactions = [&](const char* type, int daysAgo) {
    return rowsOf(between(about("TRANSACTIONHISTORY_LIST").attr("TransactionType", type), daysAgo),
                  {"Description", "NetAmount"});
  };
  EXPECT_EQ(transactions("", 0), QStringList());
  EXPECT_EQ(transactions("2", 180), QStringList({u"Deposit 600000.00"_s, u"Withdrawal -80000.00"_s}));
  trade("00728", "B", 500, 41.5);
  EXPECT_EQ(transactions("1", 0).filter(u"Buy 00728 500 @ "_s).size(), 1);
  EXPECT_EQ(rowsOf(between(about("ORDERS_HISTORY_EXPORT"), 0), {"SeqNo", "Action", "Symbol"}),
            QStringList({u"1 New 00728"_s, u"2 Fill 00728"_s}));
  client.ask(about("ACCOUNT_UPDATELANGUAGEPREFERENCE").attr("LanguagePreferences", "zh-CN"));
  EXPECT_EQ(rowsOf(between(about("ORDERS_HISTORY_EXPORT"), 0), {"Action"}), QStringList({u"输入"_s, u"成交"_s}));
}

TEST_F(PracticeHistory, AnOffsetSetsTheCostAndOutlivesARestart) {
  const auto offset = [&](const char* request, double price) {
    return client.ask(about(request, "00728").attr("TradeDate", day(1)).price("Price", price)).is("ANSWER");
  };
  const auto lines = [&] {
    return rowsOf(between(about("PL_LISTDETAIL", "00728"), 30), {"PLType", "AvgPx", "TotalPL"});
  };
  const QStringList before = lines();
  EXPECT_FALSE(offset("PL_OFFSET_UPDATE", 40));
  EXPECT_TRUE(offset("PL_OFFSET_INSERT", 40));
  EXPECT_FALSE(offset("PL_OFFSET_INSERT", 40));
  EXPECT_TRUE(offset("PL_OFFSET_UPDATE", 41));
  EXPECT_EQ(lines(), QStringList({u"1 41.9250 0.00"_s, u"6 41.0000 0.00"_s, u"2 41.0000 3125.00"_s}));
  EXPECT_EQ(rowsOf(about("INSTRUMENTBALANCE_LISTSEARCH", "00728"), {"PL"}), QStringList{u"3125.00"_s});
  EXPECT_TRUE(offset("PL_OFFSET_DELETE", 0));
  EXPECT_EQ(lines(), before);

  EXPECT_TRUE(offset("PL_OFFSET_INSERT", 40));
  const auto counts = [](PracticeMarket& m) { return std::pair(m.ledger.offsets.size(), m.ledger.entries.size()); };
  const auto kept = market.run(counts);
  market.restart();
  EXPECT_EQ(market.run(counts), kept);
}
