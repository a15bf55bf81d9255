#include "orders/ticket/GlobalPadRules.h"

#include "resources/Text.h"
#include "ticket/TicketTest.h"

namespace {

class GlobalPadRulesTest : public TicketTest {
 protected:
  using Change = std::function<void(OrderDraft&)>;

  // Right for each of the three pads, whichever side it is on.
  OrderDraft goodOrder() {
    share = *bank;
    share.IsFractionalShare = true;
    OrderDraft order = draft();
    order.symbol = &share;
    order.orderType = "PL";
    order.amount = 100;
    order.algo = {.buySpread = 1, .sellSpread = 2};
    order.ocoCondition = TriggerCondition::AtOrAbove;
    order.ocoPrice = order.ocoTriggerPrice = 12.1;
    return order;
  }
  // Empty when nothing is sent.
  QString request(const SubmitRules& pad, const Change& change) {
    OrderDraft order = goodOrder();
    change(order);
    const auto record = Submission(pad, order, {.skill = {0, true}, .confirms = false}, dialogs).run();
    return record ? *OrderCreator().create(*record, pad.form, {}) : QString();
  }

  const SubmitRules &automated = kGlobalAutoPadRules, &oco = kGlobalOcoPadRules, &fractional = kFractionalPadRules;
  CSymbol share;
  FakePadDialogs dialogs;
};

}  // namespace

TEST_F(GlobalPadRulesTest, TheFirstFaultIsToldAndWhereItIs) {
  using enum PadField;
  const auto option = [this](auto&) { share.SecurityType = "OPT"; };
  const struct {
    const SubmitRules& pad;
    Change change;
    QList<int> told;
    std::optional<PadField> focus;
  } cases[] = {
      {automated, [](auto& o) { o.symbolText = "OTHER"; }, {Text::InvalidSymbol}, Symbol},
      {automated, [](auto& o) { o.orderType.clear(); }, {Text::ChooseOrderType}, OrderType},
      {automated, [](auto& o) { o.price = 0; }, {Text::FillInPrice}, Price},
      {automated, [](auto& o) { o.quantity = 1500, o.algo = {}; }, {Text::CannotBuyOddLot}, Quantity},
      {automated, [this](auto&) { share.LotSize = 0; }, {Text::InvalidSymbol}, Symbol},
      {automated, option, {Text::OptionsNotAllowed}, Symbol},
      {automated, [this](auto& o) { o.session = "2", share.IsOTC = true; }, {Text::NoOtcInAllSession}, Session},
      {automated, [](auto& o) { o.timeInForce = "GT"; }, {Text::InvalidDateRange}, Expiry},
      {automated, [](auto& o) { o.algo.sellSpread = 0; }, {Text::SellSpreadIsZero}, SellSpread},
      {automated, [](auto& o) { o.algo.loop = true, o.algo.loopCount = 100; }, {Text::TooManyLoops}, LoopCount},
      {automated, [](auto& o) { o.account = nullptr; }, {Text::NoTradingAccount}, {}},

      {oco, [](auto& o) { o.symbolText = "OTHER", o.price = 0; }, {}, {}},
      {oco, option, {Text::OptionsNotAllowed}, Symbol},
      {oco,
       [](auto& o) { o.session = "2", o.allOrNothing = true, o.sideChosen = false; },
       {Text::OcoAllSessionWarning, Text::NoAllOrNoneInAllSession},
       Session},
      {oco, [](auto& o) { o.sideChosen = false, o.price = 0; }, {Text::FillInSide}, Side},
      {oco, [](auto& o) { o.price = o.ocoPrice = 0; }, {Text::FillInPrice}, Price},
      {oco, [](auto& o) { o.ocoTriggerPrice = o.ocoPrice = 0; }, {Text::FillInTriggerPrice}, TriggerPrice},
      {oco, [](auto& o) { o.ocoPrice = o.quantity = 0; }, {Text::FillInNewOrderPrice}, OcoPrice},
      {oco, [](auto& o) { o.quantity = 0.4; }, {Text::FillInQuantity}, Quantity},
      {oco, [](auto& o) { o.ocoTriggerPrice = 12.01; }, {Text::TriggerNotOnSpread}, TriggerPrice},
      {oco, [](auto& o) { o.price = 12.01; }, {Text::PriceNotOnSpread}, Price},
      {oco, [](auto& o) { o.ocoPrice = 12.01; }, {Text::PriceNotOnSpread}, OcoPrice},

      {fractional, [](auto& o) { o.price = 0; }, {Text::FillInPrice}, Price},
      {fractional, [](auto& o) { o.amount = 0.004; }, {Text::FillInAmount}, Quantity},
      {fractional, [](auto& o) { o.side = SellSide, o.quantity = 0.000004; }, {Text::FillInQuantity}, Quantity},
      {fractional, [this](auto&) { share.IsFractionalShare = false; }, {Text::FractionalNotAllowed}, Symbol},
      {fractional, [](auto& o) { o.symbolText = "OTHER"; }, {}, {}},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    dialogs = {};
    QStringList told;
    for (const int text : c.told) told << QString::number(text);
    EXPECT_EQ(request(c.pad, c.change).toStdString(), "");
    EXPECT_EQ(dialogs.told.join(u' ').toStdString(), told.join(u' ').toStdString());
    EXPECT_EQ(dialogs.focused, c.focus);
  }

  dialogs.says = false;
  EXPECT_EQ(request(oco, [](auto& o) { o.session = "2"; }), "") << "the warning about thin trading was heeded";
}

TEST_F(GlobalPadRulesTest, WhatTheRequestsSay) {
  const struct {
    const SubmitRules& pad;
    Change change;
    QStringList parts;
  } cases[] = {
      {automated,
       [](auto& o) { o.price = 0.1234, o.session = "2"; },
       {R"(Price="0.1234" OrderType="PL")", R"(TradingSessionID="2")",
        R"(BuySpread="1" SellSpread="2" PartialFill="N" Loop="N" IsAutomated="Y" MaxLoop="0")"}},
      {oco,
       [](auto& o) { o.quantity = 1500; },
       {R"(Qty="1500")", R"(OCAType="S" OCOPx="12.1000" OCOTrigPx="12.1000" OCOTrigCondition="1" OCOTrigSession="2")"}},
      {oco, [](auto& o) { o.session = "2"; }, {R"(OCOTrigSession="1" SpecialHandleCode="21")"}},
      {fractional,
       [](auto& o) { o.quantity = 0; },
       {R"(BuySell="B" Qty="0.00000")", R"(FractionalShare="Y" CashOrderQty="100.00")"}},
      {fractional,
       [](auto& o) { o.side = SellSide, o.amount = 0, o.quantity = 0.00001; },
       {R"(BuySell="S" Qty="0.00001")", R"(CashOrderQty="0.00")"}},
  };
  for (const auto& c : cases) {
    const QString sent = request(c.pad, c.change);
    for (const QString& part : c.parts) EXPECT_TRUE(sent.contains(part)) << qPrintable(part + " in " + sent);
  }
}
