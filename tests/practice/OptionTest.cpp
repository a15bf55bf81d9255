#include "practice/QuietMarket.h"

using namespace Qt::StringLiterals;

struct PracticeOptions : QuietMarket {
  // The attribute of each row, for a request that has all choices so far.
  QStringList ask(const char* request, const char* attribute) {
    QStringList values;
    const XmlNode answer = client.ask(XmlElement(request)
                                          .attr("Exchange", "USEX")
                                          .attr("UnderlyingSymbol", underlying)
                                          .attr("MaturityDate", maturity)
                                          .attr("PutOrCall", putOrCall));
    for (const XmlNode& row : answer.children()) values.append(row.attr(attribute));
    return values;
  }
  QString underlying, maturity, putOrCall;
};

TEST_F(PracticeOptions, AContractIsFoundStepByStepAndTraded) {
  underlying = u"ac"_s;
  ASSERT_EQ(ask("SYMBOLOPTIONS_LISTSEARCH", "UnderlyingSymbol"), QStringList{u"ACRN"_s});
  underlying = u"ACRN"_s;
  const QStringList maturities = ask("SYMBOLOPTIONS_LISTBYMATURITYDATE", "MaturityDate");
  ASSERT_EQ(maturities.size(), 3);
  EXPECT_EQ(QDate::fromString(maturities[1].left(8), u"yyyyMMdd").dayOfWeek(), Qt::Friday);
  maturity = maturities[1].left(8);
  EXPECT_EQ(ask("SYMBOLOPTIONS_LISTBYPUTORCALL", "PutOrCall"), (QStringList{u"C"_s, u"P"_s}));
  putOrCall = u"C"_s;
  const QStringList strikes = ask("SYMBOLOPTIONS_LISTBYSTRIKEPRICE", "StrikePrice");
  ASSERT_EQ(strikes.size(), 7);
  const XmlNode contract = client.ask(XmlElement("SYMBOLOPTIONS_LISTSINGLE")
                                          .attr("Exchange", "USEX")
                                          .attr("UnderlyingSymbol", underlying)
                                          .attr("MaturityDate", maturity)
                                          .attr("PutOrCall", putOrCall)
                                          .attr("StrikePrice", QString::number(strikes[3].toDouble(), 'f', 2)));
  EXPECT_EQ(contract.attr("LotSize"), u"100");
  const QString number = place(XmlElement("ORDERS_CREATE")
                                   .attr("AccountID", client.account)
                                   .attr("AccountType", "MG")
                                   .attr("Exchange", "USEX")
                                   .attr("Symbol", contract.attr("Symbol"))
                                   .attr("BuySell", "B")
                                   .quantity("Qty", 100)
                                   .attr("Price", contract.attr("ClosingPrice"))
                                   .attr("OrderType", "PL")
                                   .attr("TimeInForce", "DAY")
                                   .attr("InputType", "N")
                                   .attr("GMBrk", "N"));
  EXPECT_EQ(push("PUSH_ORD_QUE", number).attr("Status"), u"301");
}

TEST_F(PracticeOptions, AContractThatHasRunOutIsSettledAndNoLongerTraded) {
  underlying = u"ACRN"_s;
  const QStringList maturities = ask("SYMBOLOPTIONS_LISTBYMATURITYDATE", "MaturityDate");
  // The first to run out, on its last day: the call with the lowest strike, which is worth something.
  const Instrument contract = market.run([](PracticeMarket& m) {
    const Instrument& first = *std::ranges::find_if(m.instruments.all(), &Instrument::isOption);
    while (m.calendar.tradeDate(u"ZoneB"_s) < first.option.maturity) m.endDay(u"ZoneB"_s);
    return first;
  });
  const XmlElement purchase =
      usWish(contract.symbol.toLatin1().constData(), "B", "PL", 100, toDouble(contract.quote.ask));
  ASSERT_TRUE(push("PUSH_ORD_FIL", place(purchase)));
  const auto dollars = [&] {
    return market.run(
        [&](PracticeMarket& m) { return m.accounts.find(client.account, u"MG"_s)->cash[u"USD"_s].ledger; });
  };
  const double before = dollars();
  market.run([](PracticeMarket& m) { m.endDay(u"ZoneB"_s); });
  EXPECT_NEAR(dollars() - before, 100 * (214.36 - toDouble(contract.option.strike)), 0.005);
  EXPECT_EQ(ask("SYMBOLOPTIONS_LISTBYMATURITYDATE", "MaturityDate"), maturities.mid(1));
  EXPECT_EQ(client.ask(purchase).firstChild().attr("ErrNo"), u"50209");
}
