// What becomes of the conditions of an order that is copied into a pad. The user has switched the confirmation off.
#include "orders/PadFixture.h"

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
