// A market in which nothing moves but what the test moves, and a client who trades in it.
#pragma once

#include <gtest/gtest.h>

#include "practice/RawClient.h"

struct QuietMarket : testing::Test {
  QuietMarket() {
    market.run([](PracticeMarket& m) { m.orders.stepMs = 1; });
    client.enter(QStringLiteral("DEMO"), QStringLiteral("888888"));
  }

  XmlElement wish(const char* symbol, const char* side, double quantity, double price,
                  const char* timeInForce = "DAY") {
    return XmlElement("ORDERS_CREATE")
        .attr("AccountID", client.account)
        .attr("AccountType", client.accountType)
        .attr("Exchange", "HKG")
        .attr("Symbol", symbol)
        .attr("BuySell", side)
        .quantity("Qty", quantity)
        .price("Price", price)
        .attr("TimeInForce", timeInForce)
        .attr("InputType", "N")
        .attr("GMBrk", "N");
  }
  // Of the global account, in the United States.
  XmlElement usWish(const char* symbol, const char* side, const char* type, double quantity, double price) {
    return XmlElement("ORDERS_CREATE")
        .attr("AccountID", client.account)
        .attr("AccountType", "MG")
        .attr("Exchange", "USEX")
        .attr("Symbol", symbol)
        .attr("BuySell", side)
        .attr("OrderType", type)
        .attr("Qty", QString::number(quantity, 'f', 5))
        .price("Price", price)
        .attr("TimeInForce", "DAY");
  }
  QString place(const XmlElement& order) {
    const XmlNode answer = client.ask(order);
    EXPECT_TRUE(answer.is("ANSWER")) << qPrintable(answer.xml());
    return answer.attr("OrderNo");
  }
  // The next push of this kind, for this order.
  XmlNode push(const char* name, const QString& orderNo) {
    for (;;) {
      const XmlNode push = client.waitForPush(name);
      if (!push || push.attr("OrderNo") == orderNo) return push;
    }
  }
  void move(const char* symbol, double price, const char* exchange = "HKG") {
    market.run([&](PracticeMarket& m) {
      m.prices.move(*m.instruments.find(QString::fromLatin1(exchange), QString::fromLatin1(symbol)), toPrice(price));
    });
  }

  MarketThread market;
  RawClient client{market};
};
