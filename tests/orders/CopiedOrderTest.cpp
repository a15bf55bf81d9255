// What becomes of the conditions of an order that is copied into a pad. The user has switched the confirmation off.
#include "orders/PadFixture.h"
#include "orders/parts/TimeInForceFields.h"

using namespace Qt::StringLiterals;

namespace {

class CopiedOrderTest : public PadFixture {
 protected:
  CopiedOrderTest() { bindKey("F5", "ORDERBUY"); }
  static void copy(const PadControls& pad, const QByteArray& attributes) {
    const COrders order = original(attributes);
    pad.view.FillOrder({.exchange = u"HKG"_s, .symbol = u"00728"_s, .quantity = 1000, .price = 41.3, .copied = &order});
  }
  int shownOnBuying() {
    return confirm(false, [this] {
      press(Qt::Key_F5);
      settleAll();
    });
  }
};

}  // namespace

TEST_F(CopiedOrderTest, APadTakesWhatItHasAFieldForAndNamesTheRest) {
  const QDate day = orderDays(u"HKG"_s).last;
  const QByteArray flags = QByteArray(14, 'N') + "HNNNNY";
  const struct {
    WindowKind pad;
    const char* lost;
  } cases[] = {{Full, ""},
               {Long, ""},
               {WindowKind::OrderSimpleInputHKGBuy, "Good-Till %1"},
               {Quick, "All or Nothing, Good-Till %1, Held"}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.lost);
    const PadControls pad = openPad(c.pad);
    copy(pad, "Status='101' TimeInForce='GT' ExpiryDate='" + day.toString(u"yyyyMMdd").toLatin1() +
                  "000000' StatusFlag='" + flags + "'");
    settleAll();
    const QString lost = QString::fromLatin1(c.lost).replace(u"%1"_s, day.toString(u"yyyy/MM/dd"));
    EXPECT_EQ(pad.view.draft(BuySide).notCopied.toStdString(), lost.toStdString());
    if (c.pad != Full) continue;
    pad.button("All or Nothing").click();
    EXPECT_EQ(shownOnBuying(), 0) << "the user has seen that it was copied, and wants it otherwise";
    EXPECT_TRUE(ordered(R"(AON="N")") && ordered((R"(Expiry=")" + day.toString(u"yyyyMMdd")).toLatin1()));
  }
}

TEST_F(CopiedOrderTest, AConditionThatTheUserHasSetAnewIsNotMissed) {
  const PadControls pad = openPad(Full);
  copy(pad, "TriggerPx='42.5' StatusFlag='NNN1'");
  settleAll();
  EXPECT_EQ(shownOnBuying(), 1);
  click(pad.button(">>>"));
  pad.choose("Send if price >=");
  enter(pad.field<QLineEdit>(PadField::TriggerPrice), "43");
  EXPECT_EQ(shownOnBuying(), 0);
  EXPECT_TRUE(ordered(R"(TriggerPx="43)"));

  copy(pad, "TriggerPx='42.5' StatusFlag='NNN1'");
  EXPECT_EQ(shownOnBuying(), 1) << "that condition was for the order before";
}

TEST_F(CopiedOrderTest, WhoHasConfirmedItWithoutItsConditionIsNotAskedAgain) {
  const PadControls pad = openPad(Full);
  copy(pad, "TriggerPx='42.5' StatusFlag='NNN1'");
  settleAll();
  gate.answers["ORDERS_CREATE"] = "<ERROR ErrNo='1' ErrDesc='closed'/>";
  platform::TestClock clock;
  const auto buy = [&](bool accepts) {
    return confirm(accepts, [&] {
      press(Qt::Key_F5);
      settleAll();
      clock.advance(std::chrono::milliseconds(700));  // a refusal can be seen
      settleAll();
    });
  };
  EXPECT_EQ(buy(false), 1);
  EXPECT_EQ(buy(true), 1) << "a no may have been an Enter by habit";
  EXPECT_EQ(ordersSent(), 1);
  EXPECT_EQ(buy(true), 0);
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(CopiedOrderTest, ItTakesNothingOfTheOrderThatStoodInThePadButWhatIsLocked) {
  const PadControls pad = openPad(WindowKind::OrderSimpleAutoHKGBuy);
  enter(pad.code(), "728");
  settleAll();
  enter(pad.quantity(), "500");
  pad.view.fields().at(PadField::Quantity).lock->click();
  enter(pad.field<CFloatEdit>(PadField::SellSpread), "5");
  pad.button("Loop (max 99)").click();
  EXPECT_NE(pad.view.draft(BuySide).algo, AlgoTerms());
  copy(pad, "");
  settleAll();
  EXPECT_EQ(pad.view.draft(BuySide).algo, AlgoTerms());
  EXPECT_EQ(pad.quantity().value(), 500);
  EXPECT_EQ(pad.price().value(), 41.3);
}

TEST_F(CopiedOrderTest, WhatItLacksIsRememberedWhenAnotherOrderLeaves) {
  const PadControls pad = openPad(Full);
  enter(pad.code(), "728");
  enter(pad.price(), "41");
  enter(pad.quantity(), "500");
  press(Qt::Key_F5);
  EXPECT_EQ(ordersSent(), 0) << "its code is being looked up";
  copy(pad, "TriggerPx='42.5' StatusFlag='NNN1'");
  settleAll();
  EXPECT_EQ(ordersSent(), 1);
  EXPECT_EQ(shownOnBuying(), 1);
  EXPECT_EQ(ordersSent(), 1);
}
