#include "model/requests/OrderActions.h"
#include "model/requests/OrderCreation.h"
#include "platform/Clock.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace std::chrono_literals;
using testing::HasSubstr;

namespace {

OrderRequestRecord buyTwoThousand() {
  OrderRequestRecord order;
  order.AccountID = QStringLiteral("0012");
  order.Exchange = QStringLiteral("HKG");
  order.Symbol = QStringLiteral("00005");
  order.quantity = 2000;
  order.price = 3.5;
  order.OrderType = QStringLiteral("LL");
  return order;
}

std::string sent(const QString& text) { return text.toStdString(); }

TEST(OrderCreation, WritesAPlainDayOrderInFull) {
  EXPECT_EQ(sent(BuildOrdersCreateRequest(buyTwoThousand())),
            R"(<ORDERS_CREATE AccountID="0012" AccountType="" Exchange="HKG" Symbol="00005" BuySell="B" Qty="2000" )"
            R"(Price="3.5000" OrderType="LL" Channel="1" ConfirmBox="0" IsHeld="N" PreCreditCheck="N" InputType="N" )"
            R"(TimeInForce="DAY" Expiry="" GainPx="" StopPx="" TriggerPx="0.0000" TriggerCondition="0" )"
            R"(TriggerPxSession="N" ChkOnTriggered="N" AON="N" Skill="N" TradingSessionID="N" AIRefNo="0" )"
            R"(AIOrderType="N" MatchingRefNo="" CounterPartyID="" GMBrk="N" SpecialHandleCode="" TriggerSymbol="" )"
            R"(InstructionPre="" InstructionPost="" />)");
}

TEST(OrderCreation, EachFormSaysWhatItsKindOfOrderNeeds) {
  OrderRequestRecord order = buyTwoThousand();
  order.TimeInForce = QStringLiteral("GT");
  order.expiry = QDate(2025, 3, 5);
  order.InstructionPre = QStringLiteral(R"({"Time":"09:30"})");
  order.quantity = 0.123456;
  order.oneCancelsOther = true;
  EXPECT_THAT(sent(BuildOrdersCreateRequest(order)), HasSubstr(R"(Expiry="20250305000000")"));
  EXPECT_THAT(sent(BuildOrdersCreateRequest(order)),
              HasSubstr(R"(InstructionPre="{&quot;Time&quot;:&quot;09:30&quot;}")"));
  EXPECT_THAT(sent(BuildOcoOrdersCreateRequest(order)), HasSubstr(R"(OCAType="S" OCOPx="0.0000")"));
  EXPECT_THAT(sent(BuildFractionalOrdersCreateRequest(order)), HasSubstr(R"(Qty="0.12346")"));
  EXPECT_THAT(sent(BuildFractionalOrdersCreateRequest(order)), HasSubstr(R"(TimeInForce="DAY")"));
}

TEST(OrderActions, ARepeatOnTheSameOrderWaitsAsLongAsTheTraderMust) {
  const struct {
    int level;
    bool fast;
    std::chrono::milliseconds later;
    const char* priority;  // nullptr: dropped
  } cases[] = {{0, false, 800ms, nullptr}, {0, false, 1200ms, "2"},   {0, false, 6000ms, "5"},
               {1, false, 250ms, nullptr}, {1, false, 251ms, "5"},    {2, false, 150ms, nullptr},
               {2, false, 151ms, "5"},     {0, true, 100ms, nullptr}, {0, true, 150ms, "2"}};
  for (const auto& c : cases) {
    platform::TestClock clock;
    const TraderSkill trader{c.level, c.fast};
    std::optional<OrderActionRecord> last;
    const auto act = [&](const char* orderNo) {
      return BuildOrderActionRequest(OrderActionRecord(QLatin1String(orderNo), 0, 0, true, false), last, trader);
    };
    ASSERT_TRUE(act("A"));
    clock.advance(c.later);
    const std::optional<QString> repeat = act("A");
    EXPECT_EQ(repeat.has_value(), c.priority != nullptr) << c.level << ' ' << c.later.count();
    if (repeat && c.priority) {
      EXPECT_THAT(sent(*repeat), HasSubstr("Priority=\"" + std::string(c.priority) + "\""));
    }
    EXPECT_TRUE(act("B")) << "another order never waits";
  }
}

TEST(OrderActions, AnotherActionOnTheSameOrderIsNoRepeat) {
  platform::TestClock clock;
  std::optional<OrderActionRecord> last;
  const auto act = [&](double price, bool cancels) {
    const OrderActionRecord action(QStringLiteral("A"), 100, price, cancels, false);
    return BuildOrderActionRequest(action, last, {}).has_value();
  };
  EXPECT_TRUE(act(5, false));
  EXPECT_FALSE(act(5, false));
  EXPECT_TRUE(act(6, false));
  EXPECT_TRUE(act(0, true)) << "the user has thought better of it";
  EXPECT_FALSE(act(0, true));
}

}  // namespace
