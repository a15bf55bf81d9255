#include <gtest/gtest.h>

#include "practice/QuietMarket.h"
#include "practice/control/Commands.h"

using namespace Qt::StringLiterals;

namespace {

struct PracticeUnitedStates : QuietMarket {
  XmlElement ofAccount(const char* request) {
    return XmlElement(request).attr("AccountID", client.account).attr("AccountType", "MG");
  }
  XmlNode balances(const char* symbol) {
    return client.ask(ofAccount("BALANCESFORNEWORDERS").attr("Exchange", "USEX").attr("Symbol", symbol));
  }
  OrderStatus statusOf(const QString& number) {
    return market.run([&](PracticeMarket& m) { return m.orders.find(number)->status; });
  }
  void tell(const char* command) {
    EXPECT_EQ(market.run([=](PracticeMarket& m) { return runCommand(m, QLatin1String(command)); }), u"ok");
  }
};

TEST_F(PracticeUnitedStates, AStopOrderWaitsForItsPriceThenMovesDollarsAndShares) {
  const double cash = balances("ACRN").attr("CashLedger").toDouble();
  const QString number = place(usWish("ACRN", "S", "SMO", 20, 0).price("TriggerPx", 210));
  move("ACRN", 210.01, "USEX");
  EXPECT_EQ(statusOf(number), OrderStatus::Waiting);
  move("ACRN", 210, "USEX");
  XmlNode fill;
  while ((fill = push("PUSH_ORD_FIL", number)) && fill.attr("Status") != u"801") continue;
  EXPECT_EQ(balances("ACRN").attr("Holding"), u"100");
  EXPECT_NEAR(balances("ACRN").attr("CashLedger").toDouble() - cash, fill.attr("NetAmt").toDouble(), 0.011);
  EXPECT_NEAR(fill.attr("NetAmt").toDouble(), 20 * 210, 5);
}

TEST_F(PracticeUnitedStates, BeforeTheOpeningOnlyOrdersForAllSessionsTrade) {
  tell("us-session pre");
  EXPECT_EQ(balances("ACRN").attr("RTSession"), u"PRE");
  const QString normal = place(usWish("ACRN", "B", "PL", 1, 220).attr("TradingSessionID", "N"));
  push("PUSH_ORD_QUE", normal);
  const QString early = place(usWish("ACRN", "B", "PL", 1, 220).attr("TradingSessionID", "2"));
  EXPECT_EQ(push("PUSH_ORD_FIL", early).attr("Status"), u"801");
  move("ACRN", 214, "USEX");
  EXPECT_EQ(statusOf(normal), OrderStatus::Queued);
  tell("us-session regular");
  move("ACRN", 214, "USEX");
  EXPECT_EQ(statusOf(normal), OrderStatus::Filled);
}

TEST_F(PracticeUnitedStates, FractionsThatWereBoughtByAmountCanBeSoldToTheLastDecimal) {
  for (const char* amount : {"100.00", "33.33", "7.77"}) {
    const QString number =
        place(usWish("ALPN", "B", "PL", 0, 40).attr("FractionalShare", "Y").attr("CashOrderQty", amount));
    const XmlNode fill = push("PUSH_ORD_FIL", number);
    EXPECT_NEAR(fill.attr("CumQty").toDouble() * fill.attr("ExecutedPrice").toDouble(), QByteArray(amount).toDouble(),
                0.01);
  }
  const double held = balances("ALPN").attr("Holding").toDouble();
  EXPECT_NEAR(held, 141.1 / 38.93, 0.001);
  const QString sale = place(usWish("ALPN", "S", "PL", held, 38).attr("FractionalShare", "Y"));
  EXPECT_EQ(push("PUSH_ORD_FIL", sale).attr("Status"), u"801");
  EXPECT_EQ(balances("ALPN").attr("Holding"), u"0");
}

TEST_F(PracticeUnitedStates, TheSpreadOfAnAutomatedOrderIsInCentsAlsoBelowADollar) {
  for (const auto& [price, following] : {std::pair(0.83, 0.93), {0.9512, 1.06}}) {
    const QString number = place(usWish("RVLT", "B", "PL", 100, price).attr("IsAutomated", "Y").attr("SellSpread", 10));
    market.run([&, price = price](PracticeMarket& m) { m.orders.fill(*m.orders.find(number), 100, toPrice(price)); });
    EXPECT_EQ(market.run([](PracticeMarket& m) { return m.orders.all().back().price; }), toPrice(following));
  }
}

// Each of these buys a quantity whose whole shares and rest, rounded apart, add up to slightly less.
TEST_F(PracticeUnitedStates, AFractionIsFilledWhollyAndCanBeSoldWholly) {
  for (const char* amount : {"51.00", "102.00", "104.00"}) {
    const QString number =
        place(usWish("ALPN", "B", "PL", 0, 40).attr("FractionalShare", "Y").attr("CashOrderQty", amount));
    const XmlNode fill = push("PUSH_ORD_FIL", number);
    EXPECT_EQ(fill.attr("Status"), u"801") << amount;
    const double bought = fill.attr("CumQty").toDouble();
    const QString sale = place(usWish("ALPN", "S", "PL", bought, 38).attr("FractionalShare", "Y"));
    EXPECT_EQ(push("PUSH_ORD_FIL", sale).attr("Status"), u"801") << amount;
  }
}

TEST_F(PracticeUnitedStates, WhatTheExchangeDoesNotTakeIsRefused) {
  const struct {
    const char* what;
    XmlElement order;
    const char* answer;
  } cases[] = {
      {"a type of Hong Kong", usWish("ACRN", "B", "EL", 1, 214), "50349"},
      {"four decimals above a dollar", usWish("ACRN", "B", "PL", 1, 214.1234), "50365"},
      {"a stop order without its price", usWish("ACRN", "B", "SLO", 1, 214), "50365"},
      {"a stop order in all sessions",
       usWish("ACRN", "B", "SMO", 1, 0).price("TriggerPx", 220).attr("TradingSessionID", "2"), "51313"},
      {"over the counter in all sessions", usWish("CRSM", "B", "PL", 1, 5).attr("TradingSessionID", "2"), "51313"},
      {"a share without fractions", usWish("BRYN", "B", "PL", 0.5, 12).attr("FractionalShare", "Y"), "50538"},
      {"below a dollar", usWish("RVLT", "B", "PL", 1, 0.1234), ""},
  };
  for (const auto& one : cases)
    EXPECT_EQ(client.ask(one.order).firstChild().attr("ErrNo"), QLatin1StringView(one.answer)) << one.what;
}

TEST_F(PracticeUnitedStates, ATradeIsOfTheDayThatItIsThere) {
  tell("end-day ZoneA");
  ASSERT_TRUE(push("PUSH_ORD_FIL", place(usWish("ACRN", "B", "PL", 1, 220))));
  EXPECT_TRUE(market.run(
      [](PracticeMarket& m) { return m.ledger.entries.back().tradeDate == m.calendar.tradeDate(u"ZoneB"_s); }));
}

TEST_F(PracticeUnitedStates, BuyingBeyondTheDollarsIsPointedOutAlsoOnRelease) {
  EXPECT_EQ(client.ask(usWish("ACRN", "B", "PL", 400, 200)).attr("SettleNeg"), u"N");
  const XmlNode held = client.ask(usWish("ACRN", "B", "PL", 30, 200).attr("IsHeld", "Y"));
  EXPECT_EQ(held.attr("SettleNeg"), u"Y");
  EXPECT_EQ(client.ask(XmlElement("ORDERS_HELD_TO_NEW_SINGLE").attr("OrderNo", held.attr("OrderNo"))).attr("SettleNeg"),
            u"Y");
}

}  // namespace
