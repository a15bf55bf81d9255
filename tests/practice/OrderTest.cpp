#include <gtest/gtest.h>

#include <QRegularExpression>

#include "practice/QuietMarket.h"
#include "practice/reference/DataTable.h"

using namespace Qt::StringLiterals;

using PracticeOrders = QuietMarket;

TEST_F(PracticeOrders, TheLargestPurchaseIsToldAtOnceWhateverThePrice) {
  const auto most = [&](const char* price) {
    XmlElement question("ORDERS_MAXQTYTOBUY");
    question.attr("AccountID", client.account).attr("AccountType", client.accountType).attr("Exchange", "HKG");
    return client.ask(question.attr("Symbol", "00728").attr("Price", price).attr("Ratio", "1"))
        .attr("MaxQty")
        .toDouble();
  };
  EXPECT_GT(most("41.25"), 0);
  EXPECT_GT(most("0.000001"), most("41.25"));
}

TEST_F(PracticeOrders, AnOrderBeyondTheAccountsMeansIsReducedWhereItsClientWantsThat) {
  const auto want = [&](const char* position) {
    XmlElement wish("ACCOUNTTYPE_UPDATE_STATUSFLAG");
    wish.attr("AccountID", client.account).attr("AccountType", client.accountType);
    EXPECT_TRUE(client.ask(wish.attr("Pos", position).attr("Value", "Y")).is("ANSWER"));
  };
  const auto sale = wish("00728", "S", 20000, 41.00).attr("OrderType", "LL");
  EXPECT_FALSE(client.ask(sale).is("ANSWER"));
  want("17");
  EXPECT_EQ(push("PUSH_ORD_NEW", place(sale)).attr("OrderQty"), u"12500");
  want("16");
  const XmlNode bought = push("PUSH_ORD_NEW", place(wish("00728", "B", 1000000, 40.00).attr("OrderType", "LL")));
  EXPECT_EQ(bought.attr("Status"), u"201") << "no credit is needed";
  EXPECT_GT(bought.attr("OrderQty").toDouble(), 40000);
}

TEST_F(PracticeOrders, AnOrderIsQueuedThenFilledInPartsAndPaidFor) {
  const double cash =
      client.ask(u"<CASH_PORTFOLIO AccountID=\"880101\" AccountType=\"M\" />"_s).attr("Ledger").toDouble();
  const QString number = place(wish("00728", "B", 1500, 41.00).attr("OrderType", "LL"));
  EXPECT_EQ(push("PUSH_ORD_NEW", number).attr("Status"), u"201");
  const XmlNode queued = push("PUSH_ORD_QUE", number);
  EXPECT_EQ(queued.attr("Status"), u"301");

  move("00728", 41.00);  // somebody sells one lot at our price
  const XmlNode detail = push("PUSH_ORD_FIL_DET", number);
  EXPECT_EQ(detail.attr("FillQty"), u"500");
  const XmlNode part = push("PUSH_ORD_FIL", number);
  EXPECT_EQ(part.attr("Status"), u"601");
  EXPECT_EQ(part.attr("LeaveQty"), u"1000");
  EXPECT_GT(part.attr("VersionNo").toLongLong(), queued.attr("VersionNo").toLongLong());

  move("00728", 40.50);  // the market falls through it
  const XmlNode full = push("PUSH_ORD_FIL", number);
  EXPECT_EQ(full.attr("Status"), u"801");
  // 61,500: commission 61.50, stamp duty 62, levies and fees 1.66, 0.09, 3.47 and 2.58
  EXPECT_EQ(full.attr("TotalFees"), u"131.30");
  const XmlNode holding =
      client
          .ask(
              u"<INSTRUMENTBALANCE_LISTSEARCH AccountID=\"880101\" AccountType=\"M\" Symbol=\"00728\" Exchange=\"HKG\" />"_s)
          .firstChild();
  EXPECT_EQ(holding.attr("Ledger"), u"14000");
  const double after =
      client.ask(u"<CASH_PORTFOLIO AccountID=\"880101\" AccountType=\"M\" />"_s).attr("Ledger").toDouble();
  EXPECT_NEAR(cash - after, 61500 + 131.30, 0.005);
}

TEST_F(PracticeOrders, ChangesAndCancelsGoThroughTheirStates) {
  const QString number = place(wish("00728", "B", 2000, 40.00).attr("OrderType", "LL"));
  push("PUSH_ORD_QUE", number);
  EXPECT_TRUE(
      client
          .ask(XmlElement("ORDERS_REQUEST_MODIFY").attr("OrderNo", number).quantity("Qty", 1000).price("Price", 40.05))
          .is("ANSWER"));
  EXPECT_EQ(push("PUSH_ORD_MOD_REQ", number).attr("Status"), u"321");
  const XmlNode changed = push("PUSH_ORD_MOD_APP", number);
  EXPECT_EQ(changed.attr("Status"), u"301");
  EXPECT_EQ(changed.attr("Price"), u"40.0500");
  EXPECT_EQ(changed.attr("OrderQty"), u"1000");
  const XmlElement cancel = XmlElement("ORDERS_REQUEST_CANCEL").attr("OrderNo", number);
  EXPECT_TRUE(client.ask(cancel).is("ANSWER"));
  EXPECT_EQ(push("PUSH_ORD_MOD_REQ", number).attr("Status"), u"311");
  EXPECT_EQ(push("PUSH_ORD_MOD_APP", number).attr("Status"), u"402");
  EXPECT_EQ(client.ask(cancel).firstChild().attr("ErrNo"), u"50304");
}

TEST_F(PracticeOrders, AChangeIsJudgedLikeANewOrder) {
  const QString plain = place(wish("00728", "B", 2000, 40.00).attr("OrderType", "LL"));
  const QString waiting = place(
      wish("00941", "S", 500, 72.00).attr("OrderType", "LL").attr("TriggerCondition", "1").price("TriggerPx", 72.5));
  push("PUSH_ORD_QUE", plain);
  push("PUSH_ORD_NEW", waiting);
  const auto change = [](const QString& number, double quantity, double price) {
    return XmlElement("ORDERS_REQUEST_MODIFY").attr("OrderNo", number).quantity("Qty", quantity).price("Price", price);
  };
  const std::pair<XmlElement, const char*> cases[] = {
      {change(plain, 2000, 0), "50365"},
      {change(plain, 2000, 40.03), "50365"},
      {change(plain, 1250, 40), "50538"},
      {change(plain, 1000, 40).attr("Group", "Y"), "50538"},
      {change(plain, 2000, 40).price("TriggerPx", 41), "50565"},
      {change(plain, 2000, 40).price("OCOPx", 41).price("OCOTrigPx", 41), "50566"},
      {change(waiting, 500, 72).price("TriggerPx", 0), "50365"},
      {change(waiting, 500, 72).price("TriggerPx", 72.53), "50365"},
  };
  for (const auto& [request, refusal] : cases)
    EXPECT_EQ(client.ask(request).firstChild().attr("ErrNo"), QLatin1StringView(refusal)) << qPrintable(request.text());
  EXPECT_TRUE(client.ask(change(waiting, 500, 72).price("TriggerPx", 73)).is("ANSWER"));
}

TEST_F(PracticeOrders, AGreyBrokerServesHisOwnClientsOnHisOwnTerms) {
  const auto through = [this](const char* broker, const char* side = "B", int quantity = 2000) {
    QString order = wish("08811", side, quantity, 3.2).attr("OrderType", "EL").text();
    order.replace(uR"(InputType="N" GMBrk="N")"_s, uR"(InputType="G" GMBrk="%1")"_s.arg(QLatin1StringView(broker)));
    return client.ask(order);
  };
  EXPECT_EQ(through("Q").firstChild().attr("ErrNo"), u"50372");
  EXPECT_EQ(through("X").firstChild().attr("ErrNo"), u"50378");
  EXPECT_EQ(through("V", "S", 500).firstChild().attr("Code"), u"SSELL") << "an odd lot, but nothing of the exchange's";
  const QString number = through("V").attr("OrderNo");
  push("PUSH_ORD_QUE", number);
  const auto change =
      XmlElement("ORDERS_REQUEST_MODIFY").attr("OrderNo", number).quantity("Qty", 2000).price("Price", 3.1);
  EXPECT_EQ(client.ask(change).firstChild().attr("ErrNo"), u"50376");
  EXPECT_TRUE(client.ask(XmlElement("ORDERS_REQUEST_CANCEL").attr("OrderNo", number)).is("ANSWER"));
}

TEST_F(PracticeOrders, WhatIsWrongIsRefusedWithItsNumberOrCode) {
  const struct {
    const char* what;
    XmlElement order;
    const char* answer;
  } cases[] = {
      {"no such symbol", wish("99999", "B", 100, 1).attr("OrderType", "LL"), "50209"},
      {"suspended", wish("08230", "B", 10000, 0.038).attr("OrderType", "LL"), "50202"},
      {"grey, but not so marked", wish("08811", "B", 2000, 3.2).attr("OrderType", "EL"), "50210"},
      {"off the tick", wish("00728", "B", 500, 41.03).attr("OrderType", "LL"), "50365"},
      {"without a price", wish("00728", "B", 500, 0).attr("OrderType", "LL"), "50365"},
      {"far above the market", wish("00728", "B", 500, 60).attr("OrderType", "LL"), "50365"},
      {"two lots and a half", wish("00728", "B", 1250, 41).attr("OrderType", "LL"), "50360"},
      {"odd lot, odd price", wish("00728", "B", 100, 30).attr("OrderType", "LL"), "50326"},
      {"more than is held", wish("00700", "S", 100, 418).attr("OrderType", "LL"), "SSELL"},
      {"a product not opened", wish("55432", "B", 10000, 0.061).attr("OrderType", "LL"), "ACTNOCBBC"},
      {"more than the money", wish("00700", "B", 50000, 418).attr("OrderType", "LL").attr("PreCreditCheck", "1"),
       "EXCEEDPB"},
      {"at the market, once triggered",
       wish("00728", "B", 500, 0).attr("OrderType", "MO").attr("TriggerCondition", "1"), "50347"},
      {"a condition without a price", wish("00728", "B", 500, 41).attr("OrderType", "LL").attr("TriggerCondition", "1"),
       "50365"},
      {"a condition off the tick",
       wish("00728", "B", 500, 41).attr("OrderType", "LL").attr("TriggerCondition", "2").price("TriggerPx", 40.03),
       "50365"},
      {"a condition on an index, without a level",
       wish("00728", "B", 500, 41).attr("OrderType", "LL").attr("TriggerCondition", "1").attr("TriggerSymbol", "HSI"),
       "50365"},
      {"a second leg off the tick",
       wish("00728", "S", 500, 42)
           .attr("OrderType", "LL")
           .attr("OCAType", "S")
           .price("OCOPx", 40.03)
           .price("OCOTrigPx", 40.1),
       "50562"},
      {"till yesterday", wish("00728", "B", 500, 41, "GT").attr("OrderType", "LL").attr("Expiry", "20200101000000"),
       "50325"},
  };
  for (const auto& one : cases) {
    const XmlNode row = client.ask(one.order).firstChild();
    EXPECT_EQ(row.attr("ErrNo") + row.attr("Code"), QLatin1StringView(one.answer)) << one.what;
    // The number's own text says less, or something else.
    const auto hasWordsFor = [reason = row.attr("ErrDesc")](const DataRow& entry) {
      return QRegularExpression(entry.text("Pattern")).match(reason).hasMatch();
    };
    EXPECT_TRUE(row.attr("ErrDesc").isEmpty() || std::ranges::any_of(DataTable::get("errors").rows(), hasWordsFor))
        << one.what;
  }
}

TEST_F(PracticeOrders, HeldTriggeredAndTwoLeggedOrdersWaitForTheirMoment) {
  const QString held = place(wish("00728", "B", 500, 41.00).attr("OrderType", "LL").attr("IsHeld", "Y"));
  const XmlNode kept = push("PUSH_ORD_HLD", held);
  EXPECT_EQ(kept.attr("Status"), u"101");
  EXPECT_EQ(kept.attr("StatusFlag")[14], u'H');
  client.ask(XmlElement("ORDERS_HELD_TO_NEW_SINGLE").attr("OrderNo", held));
  EXPECT_EQ(push("PUSH_ORD_QUE", held).attr("Status"), u"301");

  const QString triggered = place(
      wish("00941", "S", 500, 72.00).attr("OrderType", "LL").attr("TriggerCondition", "1").price("TriggerPx", 72.5));
  EXPECT_EQ(push("PUSH_ORD_NEW", triggered).attr("Status"), u"501");
  move("00941", 72.45);
  move("00941", 72.50);
  EXPECT_EQ(push("PUSH_ORD_QUE", triggered).attr("Status"), u"301");

  // Sells at 19 for a profit, or at 18 once the market has fallen to 18.10.
  const QString twoLegs = place(wish("00914", "S", 1000, 19.00)
                                    .attr("OrderType", "LL")
                                    .attr("OCAType", "S")
                                    .price("OCOPx", 18.00)
                                    .price("OCOTrigPx", 18.10)
                                    .attr("OCOTrigCondition", "2"));
  push("PUSH_ORD_QUE", twoLegs);
  move("00914", 18.10);
  const XmlNode second = push("PUSH_ORD_MOD_APP", twoLegs);
  EXPECT_EQ(second.attr("Price"), u"18.0000");
  EXPECT_EQ(second.attr("StatusFlag")[52], u'Y');
  EXPECT_EQ(push("PUSH_ORD_FIL", twoLegs).attr("Status"), u"801");
}

TEST_F(PracticeOrders, EveryTypeOfOrderEndsAsItsTypeSays) {
  // The ask stands at 41.30, and far fewer than five million shares are to be had there.
  market.run([](PracticeMarket& m) { m.accounts.find(u"880101"_s, u"M"_s)->cash[u"HKD"_s].ledger = 1e9; });
  enum Filled { None, Some, All };
  const struct {
    const char* type;
    const char* timeInForce;
    double quantity, price;
    OrderStatus status;
    Filled filled;
  } cases[] = {
      {"EL", "DAY", 500, 41.30, OrderStatus::Filled, All},
      {"EL", "DAY", 500, 41.00, OrderStatus::Queued, None},
      {"EL", "DAY", 5'000'000, 41.30, OrderStatus::PartlyFilled, Some},
      {"SL", "DAY", 5'000'000, 41.30, OrderStatus::Filled, Some},
      {"SL", "DAY", 500, 41.00, OrderStatus::Cancelled, None},
      {"EL", "FOK", 5'000'000, 41.30, OrderStatus::Cancelled, None},
      {"AO", "DAY", 500, 0, OrderStatus::Queued, None},
      {"MO", "DAY", 500, 0, OrderStatus::Filled, All},
  };
  for (const auto& one : cases) {
    const QString number =
        place(wish("00728", "B", one.quantity, one.price, one.timeInForce).attr("OrderType", one.type));
    ASSERT_TRUE(push("PUSH_ORD_QUE", number));
    const Order order = market.run([&](PracticeMarket& m) { return *m.orders.find(number); });
    EXPECT_EQ(order.status, one.status) << one.type << ' ' << one.quantity;
    EXPECT_EQ(order.filled == 0 ? None : order.filled < one.quantity ? Some : All, one.filled) << one.type;
  }
}

TEST_F(PracticeOrders, AnOrderThatIsChangedOnItsWayStillArrives) {
  const QString number = market.run([](PracticeMarket& m) {
    Order& order = m.orders.place({.account = m.accounts.find(u"880101"_s, u"M"_s),
                                   .instrument = m.instruments.find(u"HKG"_s, u"00728"_s),
                                   .type = u"EL"_s,
                                   .quantity = 500,
                                   .price = toPrice(40)});
    m.orders.change(order, {.quantity = 500, .price = toPrice(40.05)});
    return order.number;
  });
  EXPECT_EQ(push("PUSH_ORD_QUE", number).attr("Price"), u"40.0500");
}

TEST_F(PracticeOrders, NoWayLeadsPastTheCreditDesk) {
  const double power =
      client.ask(u"<BUYINGPOWERAIO AccountID=\"880101\" AccountType=\"M\" />"_s).attr("AIOBP").toDouble();
  const double aLotTooMany = std::ceil(power / 40 / 500) * 500;
  const auto buy = [&](double quantity) { return wish("00728", "B", quantity, 40).attr("OrderType", "LL"); };

  const QString held = place(buy(2 * aLotTooMany).attr("IsHeld", "Y"));
  client.ask(XmlElement("ORDERS_HELD_TO_NEW_SINGLE").attr("OrderNo", held));
  EXPECT_EQ(push("PUSH_ORD_STATUS_UPD", held).attr("Status"), u"209");
  EXPECT_EQ(push("PUSH_ORD_REJ", held).attr("RejectCode"), u"EXCEEDPB");

  // A little is lent; the order still waits for its price then.
  const QString lent = place(buy(aLotTooMany).attr("TriggerCondition", "2").price("TriggerPx", 39));
  EXPECT_EQ(push("PUSH_ORD_NEW_CRD", lent).attr("Status"), u"209");
  EXPECT_EQ(push("PUSH_ORD_STATUS_UPD", lent).attr("Status"), u"501");
  client.ask(XmlElement("ORDERS_REQUEST_CANCEL").attr("OrderNo", lent));
  push("PUSH_ORD_MOD_APP", lent);

  const auto change = [&](const QString& number, double quantity, double price) {
    const XmlElement request = XmlElement("ORDERS_REQUEST_MODIFY").attr("OrderNo", number);
    return client.ask(XmlElement(request).quantity("Qty", quantity).price("Price", price)).firstChild().attr("ErrNo");
  };
  const QString small = place(buy(500));
  EXPECT_EQ(change(small, 2 * aLotTooMany, 40), u"50331");
  EXPECT_EQ(change(small, 0, 40), u"50538");
  EXPECT_EQ(change(small, aLotTooMany - 1000, 40), u"");
  const QString sale = place(wish("00728", "S", 500, 43).attr("OrderType", "LL"));  // of 12,500
  EXPECT_EQ(change(sale, 13000, 43), u"50321");
  EXPECT_EQ(change(sale, 12500, 43), u"");
}

TEST_F(PracticeOrders, AHeldOrderKeepsItsTriggerWhichMayLieFarFromTheMarket) {
  const QString number = place(wish("00728", "B", 500, 45.00)
                                   .attr("OrderType", "LL")
                                   .attr("IsHeld", "Y")
                                   .attr("TriggerCondition", "1")
                                   .price("TriggerPx", 44.90));
  client.ask(XmlElement("ORDERS_HELD_TO_NEW_SINGLE").attr("OrderNo", number));
  EXPECT_EQ(push("PUSH_ORD_STATUS_UPD", number).attr("Status"), u"501");
  move("00728", 44.90);
  EXPECT_EQ(push("PUSH_ORD_FIL", number).attr("Status"), u"801");
}

TEST_F(PracticeOrders, GoodTillOrdersOutliveTheDayAndARestart) {
  const QString day = place(wish("00728", "B", 500, 40.00).attr("OrderType", "LL"));
  const QString expiry = QDate::currentDate().addDays(30).toString(u"yyyyMMdd") + u"000000"_s;
  const QString till = place(wish("00728", "B", 500, 40.05, "GT").attr("OrderType", "LL").attr("Expiry", expiry));
  push("PUSH_ORD_QUE", till);
  const auto numbers = [&](RawClient& who) {
    QStringList found;
    for (const XmlNode& row :
         who.ask(u"<ORDERS_LISTBYACCOUNTID AccountID=\"880101\" AccountType=\"M\" Zone=\"\" />"_s).children())
      found.append(row.attr("OrderNo"));
    return found;
  };
  EXPECT_EQ(numbers(client), (QStringList{day, till}));
  market.run([](PracticeMarket& m) { m.endDay(); });
  EXPECT_TRUE(client.waitForPush("PUSH_DAYEND"));
  EXPECT_EQ(numbers(client), QStringList{till});
  market.restart();
  RawClient again(market);
  again.enter(u"DEMO"_s, u"888888"_s);
  EXPECT_EQ(numbers(again), QStringList{till});
}

TEST_F(PracticeOrders, WhatAGoodTillOrderHasTradedBeforeIsNotOfToday) {
  const QString expiry = QDate::currentDate().addDays(30).toString(u"yyyyMMdd") + u"000000"_s;
  const QString number = place(wish("00728", "B", 1500, 41.00, "GT").attr("OrderType", "LL").attr("Expiry", expiry));
  push("PUSH_ORD_QUE", number);
  move("00728", 41.00);
  EXPECT_EQ(push("PUSH_ORD_FIL", number).attr("DayCumQty"), u"500");
  market.run([](PracticeMarket& m) { m.endDay(); });
  move("00728", 41.00);
  const XmlNode today = push("PUSH_ORD_FIL", number);
  EXPECT_EQ(today.attr("DayOrderQty"), u"1000");
  EXPECT_EQ(today.attr("DayCumQty"), u"500");
  EXPECT_EQ(today.attr("CumQty"), u"1000");
}
