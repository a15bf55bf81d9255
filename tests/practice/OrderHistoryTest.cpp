// What the market remembers of an order, for its detail window.
#include "practice/QuietMarket.h"
#include "support/MarketOrders.h"

using namespace Qt::StringLiterals;

struct PracticeOrderHistory : QuietMarket {};

TEST_F(PracticeOrderHistory, ItOutlastsTheRunAndOnlyGoodTillOrdersHaveOneOverDays) {
  QStringList numbers;
  for (const QString& timeInForce : {u"GT"_s, u"DAY"_s}) {
    numbers << market.run([&](PracticeMarket& m) {
      Order order = demoOrder(m, 'B', "00728", 2000, 39);
      order.timeInForce = timeInForce;
      order.expiry = u"20991231000000"_s;
      order.set(Order::TriggerCondition, '2');
      order.triggerPrice = toPrice(timeInForce == u"GT" ? 40.5 : 40.0);
      return m.orders.place(std::move(order)).number;
    });
    move("00728", timeInForce == u"GT" ? 40.5 : 40.0);
    ASSERT_TRUE(client.waitForPush("PUSH_ORD_QUE"));
    market.run([&](PracticeMarket& m) { m.orders.change(*m.orders.find(numbers.last()), {1500, toPrice(39.5)}); });
    ASSERT_TRUE(client.waitForPush("PUSH_ORD_MOD_APP"));
    market.run([&](PracticeMarket& m) { m.orders.fill(*m.orders.find(numbers.last()), 500, toPrice(39.5)); });
  }

  market.restart();
  RawClient again(market);
  again.enter(u"DEMO"_s, u"888888"_s);
  const auto listed = [&](const char* request, const QString& number, const char* attribute) {
    QStringList values;
    for (const XmlNode& row : again.ask(XmlElement(request).attr("OrderNo", number)).children())
      values << row.attr(attribute);
    return values.join(u' ').toStdString();
  };
  EXPECT_EQ(listed("ORDERS_HITPRICE_LISTBYORDERS", numbers[0], "Nominal"), "40.5000");
  EXPECT_EQ(listed("ORDERS_MODIFY_LISTBYORDERS", numbers[1], "Action"), "1 3");
  EXPECT_EQ(listed("ORDERSGT_MODIFY_LISTBYORDERS", numbers[0], "OldPrice"), "39.0000");
  EXPECT_EQ(listed("ORDERSGT_FILL_LISTBYORDERS", numbers[0], "FillQty"), "500");
  EXPECT_EQ(listed("ORDERSGT_MODIFY_LISTBYORDERS", numbers[1], "SeqNo"), "");
  EXPECT_EQ(listed("ORDERSGT_FILL_LISTBYORDERS", numbers[1], "SeqNo"), "");
}
