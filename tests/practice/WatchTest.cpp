// What the market watches for a client: price alerts, and orders that wait for the queues to look as wanted.
#include "practice/QuietMarket.h"

using namespace Qt::StringLiterals;

struct PracticeWatch : QuietMarket {};

TEST_F(PracticeWatch, AnAlertIsToldOnceItsPriceIsReachedAndKeptUntilItIsDeleted) {
  const auto alert = [&](const char* request) {
    return XmlElement(request)
        .attr("AccountID", client.account)
        .attr("AccountType", client.accountType)
        .attr("Exchange", "HKG")
        .attr("Symbol", "00728");
  };
  const XmlNode made = client.ask(alert("ACCOUNTTRIGGERPRICE_INSERT")
                                      .attr("Type", "0")
                                      .attr("Price", "42.0000")
                                      .attr("EffectiveDateTo", "20991231")
                                      .attr("TriggerCondition", "0")
                                      .attr("NotifyByEmail", "Y"));
  EXPECT_EQ(made.attr("StatusFlag"), u"YN");
  move("00728", 41.95);
  move("00728", 42.05);
  const XmlNode told = client.waitForPush("PUSH_TRIGGER_PX_TRIGGERED");
  EXPECT_EQ(told.attr("SeqNo"), made.attr("SeqNo"));
  EXPECT_EQ(told.attr("Status"), u"1");
  client.ask(alert("ACCOUNTTRIGGERPRICE_ACKNOWLEDGED").attr("SeqNo", made.attr("SeqNo")));
  EXPECT_EQ(client.waitForPush("PUSH_TRIGGER_PX_ACK").attr("Status"), u"2");

  const auto count = [](RawClient& who) {
    int alerts = 0;
    for (const XmlNode& row :
         who.ask(u"<ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID AccountID=\"880101\" AccountType=\"M\" />"_s).children()) {
      alerts += row.attr("Symbol") == u"00728";
    }
    return alerts;
  };
  market.restart();
  RawClient again(market);
  again.enter(u"DEMO"_s, u"888888"_s);
  EXPECT_EQ(count(again), 1);
  again.ask(alert("ACCOUNTTRIGGERPRICE_DELETE").attr("SeqNo", made.attr("SeqNo")));
  EXPECT_EQ(count(again), 0);
}

TEST_F(PracticeWatch, AnAIOrderPlacesItsOrderWhenEnoughHasTraded) {
  const double ask =
      market.run([](PracticeMarket& m) { return toDouble(m.instruments.find(u"HKG"_s, u"00728"_s)->quote.ask); });
  const XmlNode made = client.ask(XmlElement("AIORDERS_INSERT")
                                      .attr("AccountID", client.account)
                                      .attr("AccountType", client.accountType)
                                      .attr("Exchange", "HKG")
                                      .attr("Symbol", "00728")
                                      .price("AskPx", ask)
                                      .attr("ConditionControl", "NYNNN")
                                      .quantity("AskFilledQty", 1000)
                                      .attr("ActionExchange", "HKG")
                                      .attr("ActionSymbol", "00728")
                                      .attr("ActionSide", "B")
                                      .attr("ActionOrdType", "LL")
                                      .quantity("ActionQty", 500)
                                      .price("ActionPx", 40)
                                      .attr("Status", "1"));
  const QString number = made.attr("AIRefNo");
  EXPECT_EQ(client.waitForPush("PUSH_AIORDERS_INSERT").attr("ConditionControl"), u"NYNNN");
  move("00728", ask);  // one lot of 500
  EXPECT_FALSE(client.waitForPush("PUSH_AIORDERS_UPDATESTATUS", 50));
  move("00728", ask);
  EXPECT_EQ(client.waitForPush("PUSH_AIORDERS_UPDATESTATUS").attr("Status"), u"3");
  const XmlNode placed = client.waitForPush("PUSH_ORD_NEW");
  EXPECT_EQ(placed.attr("AIRefNo"), number);
  EXPECT_EQ(placed.attr("Price"), u"40.0000");
  EXPECT_TRUE(client.ask(XmlElement("AIORDERS_UPDATESTATUS").attr("AIRefNo", number).attr("Status", "1")).is("ERRORS"))
      << "a completed one runs again";
}
