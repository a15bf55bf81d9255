#include "model/requests/OrderCreation.h"
#include "orders/ticket/OrderCreator.h"
#include "orders/ticket/PadRules.h"
#include "platform/Clock.h"
#include "ticket/TicketTest.h"

using namespace std::chrono_literals;

namespace {

using Pads = int;
enum : Pads { Full = 1, Long = 2, Oco = 4, Quick = 8, Compact = 16, Simple = 32, Auto = 64, Global = 128 };
enum : Pads { Grey = 1 << 20, CompactGrey = 1 << 21 };
constexpr Pads Large = Full | Long | Simple | Auto;  // and those that go by their rules
constexpr Pads HongKong = Large | Oco | Quick | Compact;
constexpr Pads All = HongKong | Global;
const std::pair<Pads, const SubmitRules*> kPads[] = {{Grey, &kGreyPadRules},       {CompactGrey, &kCompactGreyPadRules},
                                                     {Full, &kFullPadRules},       {Long, &kLongPadRules},
                                                     {Oco, &kOcoPadRules},         {Quick, &kQuickPadRules},
                                                     {Compact, &kCompactPadRules}, {Simple, &kSimplePadRules},
                                                     {Auto, &kAutoPadRules},       {Global, &kSimpleGlobalPadRules}};

struct Case {
  const char* name;
  Pads pads;
  std::function<void(OrderDraft&)> order;
  const char* told;  // all that the user sees; "…confirm": the order is ready to leave
  std::optional<PadField> focus = {};
  OrderTrader trader = {};
};

class SubmissionTest : public TicketTest {
 protected:
  void check(const Case& c) {
    for (const auto& [pad, rules] : kPads) {
      if (!(c.pads & pad)) continue;
      OrderDraft order = draft();
      c.order(order);
      FakePadDialogs dialogs;
      const auto request = Submission(*rules, order, c.trader, dialogs).run();
      const std::string where = std::string(c.name) + ", pad " + std::to_string(pad);
      EXPECT_EQ(dialogs.told.join(u' ').toStdString(), c.told) << where;
      EXPECT_EQ(request.has_value(), QLatin1String(c.told).endsWith(QLatin1String("confirm"))) << where;
      EXPECT_EQ(dialogs.focused, c.focus) << where;
    }
  }

  void inShanghai(OrderDraft& order) const {
    order.symbol = shanghai;
    order.symbolText = shanghai->Symbol;
    order.exchangeText = shanghai->Exchange;
  }

  OrderTrader fast() const { return {.skill = {0, true}}; }
  OrderTrader expert() const { return {.skill = {2, false}}; }
  OrderTrader corrects() const { return {.correctsLots = true}; }
};

TEST_F(SubmissionTest, EveryPadTellsItsFirstFaultAndWhereItIs) {
  using enum PadField;
  const Case cases[] = {
      {"a good order", All, [](auto&) {}, "confirm"},
      {"no symbol, and nothing else either", All, [](auto& o) { o = OrderDraft{.account = o.account}; }, "200018",
       Symbol},
      {"another code was typed", Large | Quick | Compact, [](auto& o) { o.symbolText = "00006"; }, "200019", Symbol},
      {"another code was typed", Oco | Global, [](auto& o) { o.symbolText = "00006"; }, ""},
      {"it is being looked up", All, [](auto& o) { o.awaits.symbol.emplace(), o.symbol = nullptr; }, "200812"},
      {"the instrument is not known", All, [](auto& o) { o.symbol = nullptr; }, "200019", Symbol},
      {"no side, no price", Long | Oco, [](auto& o) { o.sideChosen = false, o.price = 0; }, "200025", Side},
      {"no order type", All & ~Quick, [](auto& o) { o.orderType.clear(); }, "200385", OrderType},
      {"no price", All, [](auto& o) { o.price = 0; }, "200016", Price},
      {"the market's price is on its way", All, [](auto& o) { o.awaits.price = true; }, "200811"},
      {"… for a fast trader", All, [](auto& o) { o.awaits.price = true; }, "200811", {}, fast()},
      {"no price is needed", Large | Compact, [](auto& o) { o.orderType = "AO", o.price = 0; }, "confirm"},
      {"no price for the second leg", Oco, [](auto& o) { o.ocoPrice = 0; }, "201371", OcoPrice},
      {"no quantity", All, [](auto& o) { o.quantity = 0; }, "200017", Quantity},
      {"less than a share", All, [](auto& o) { o.quantity = 0.3; }, "200017", Quantity},
      {"more than there are", All, [](auto& o) { o.quantity = 5e12; }, "200017", Quantity},
      {"no account", All, [](auto& o) { o.account = nullptr; }, "200680"},
      {"the second leg has no condition", Oco, [](auto& o) { o.ocoCondition = {}; }, "200025", Side},
      {"an odd lot in Shanghai", Large | Compact, [this](auto& o) { inShanghai(o), o.quantity = 1500; }, "confirm"},
      {"an odd lot in Shanghai", Oco | Quick, [this](auto& o) { inShanghai(o), o.quantity = 1500; }, "200208",
       Quantity},
      {"off tick", HongKong, [](auto& o) { o.price = 12.01; }, "200001", Price},
      {"the second leg is off tick", Oco, [](auto& o) { o.ocoPrice = 12.01; }, "200001", OcoPrice},
      {"below the table", HongKong, [](auto& o) { o.price = 0.005; }, "200001", Price},
      {"below the table, allowed",
       Full | Long | Quick,
       [](auto& o) { o.price = 0.005; },
       "confirm",
       {},
       {.mayTradeBelowTable = true}},
      {"below the table, expert", Large, [](auto& o) { o.price = 0.005; }, "confirm", {}, expert()},
      {"below the table, expert", Quick | Oco | Compact, [](auto& o) { o.price = 0.005; }, "200001", Price, expert()},
      {"more than a lot, but no whole ones", Large | Compact, [](auto& o) { o.quantity = 1500; }, "200004", Quantity},
      {"more than a lot, but no whole ones", Oco | Quick, [](auto& o) { o.quantity = 1500; }, "200208", Quantity},
      {"an odd lot", Large | Compact, [](auto& o) { o.quantity = 500; }, "200204 confirm"},
      {"a special lot",
       Full | Long,
       [](auto& o) { o.quantity = 1500, o.price = 0.005; },
       "200205 confirm",
       {},
       expert()},
      {"corrected to a lot",
       Large | Compact,
       [](auto& o) { o.quantity = 1500; },
       "quantity=1000 confirm",
       {},
       corrects()},
      {"corrected to nothing", Full | Long, [](auto& o) { o.quantity = 500; }, "quantity=0 200017", Quantity,
       corrects()},
      {"a CBBC is bought", All, [this](auto& o) { o.symbol = bull, o.symbolText = "60001"; }, "risk terms quiz CBBC"},
      {"a CBBC is sold", All,
       [this](auto& o) { o.symbol = bull, o.symbolText = "60001", o.side = SellSide, o.algo.buySpread = 1; },
       "confirm"},
      {"a shared account buys a CBBC",
       All,
       [this](auto& o) { o.symbol = bull, o.symbolText = "60001"; },
       "risk 200230",
       {},
       {.sharesAccount = true}},
      {"it would trigger itself", Full,
       [this](auto& o) {
         o.target = TriggerTarget::OtherSymbol, o.triggerSymbol = bank, o.triggerSymbolText = "00005";
       },
       "200283", TriggerSymbol},
      {"the trigger is being looked up", Full,
       [](auto& o) { o.target = TriggerTarget::OtherSymbol, o.awaits.triggerSymbol = true; }, "201331"},
      {"another trigger was typed", Full,
       [this](auto& o) {
         o.target = TriggerTarget::OtherSymbol, o.triggerSymbol = bull, o.triggerSymbolText = "60002";
       },
       "200283", TriggerSymbol},
      {"a condition without its price", Full | Long, [](auto& o) { o.condition = TriggerCondition::AtOrAbove; },
       "201371", TriggerPrice},
      {"a condition off tick", Full | Long,
       [](auto& o) { o.condition = TriggerCondition::AtOrBelow, o.triggerPrice = 12.01; }, "200282", TriggerPrice},
      {"a condition", Full | Long, [](auto& o) { o.condition = TriggerCondition::AtOrBelow, o.triggerPrice = 11.98; },
       "confirm"},
      {"an index without its level", Full,
       [](auto& o) { o.target = TriggerTarget::Index, o.condition = TriggerCondition::AtOrAbove, o.triggerPrice = 12; },
       "201381", IndexLevel},
      {"the trigger is off tick", Full,
       [this](auto& o) {
         o.condition = TriggerCondition::AtOrAbove;
         o.target = TriggerTarget::OtherSymbol, o.triggerSymbol = bull, o.triggerSymbolText = "60001";
         o.triggerPrice = 12.01;
       },
       "200282", TriggerPrice},
      {"an index without a condition", Full, [](auto& o) { o.target = TriggerTarget::Index; }, "200284",
       TriggerCondition},
      {"at a time", Full, [](auto& o) { o.sendTime = SendTime::AtTime, o.time = QTime(23, 59, 59, 999); },
       "200286 confirm"},
      {"at a time that has passed", Full, [](auto& o) { o.sendTime = SendTime::AtTime, o.time = QTime(0, 0); },
       "200286+201291 confirm"},
      {"fast: no price", Large, [](auto& o) { o.price = 0; }, "price=0", Price, fast()},
      {"fast: no price", Quick | Compact, [](auto& o) { o.price = 0; }, "", Price, fast()},
      {"fast: no price", Oco, [](auto& o) { o.price = 0; }, "200016", Price, fast()},
      {"fast: no quantity", Global, [](auto& o) { o.quantity = 0; }, "200017", Quantity, fast()},
      {"good till no date", Full | Long | Oco, [](auto& o) { o.timeInForce = "GT"; }, "200209", Expiry},
      {"fast: an odd lot", Quick | Oco, [](auto& o) { o.quantity = 1500; }, "", Quantity, fast()},
  };
  for (const Case& c : cases) check(c);
}

TEST_F(SubmissionTest, AnAutomatedOrderNeedsTheSpreadsThatItWillUse) {
  using enum PadField;
  const Case cases[] = {
      {"a purchase without the sale's", Auto, [](auto& o) { o.algo = {.buySpread = 1}; }, "200046", SellSpread},
      {"a sale without the purchase's", Auto, [](auto& o) { o.side = SellSide, o.algo = {.sellSpread = 1}; }, "200045",
       BuySpread},
      {"a loop needs both", Auto, [](auto& o) { o.algo = {.sellSpread = 1, .loop = true}; }, "200045", BuySpread},
      {"one loop", Auto,
       [](auto& o) {
         o.algo = {1, 1, false, true, 1};
       },
       "200051", LoopCount},
      {"a hundred loops", Auto,
       [](auto& o) {
         o.algo = {1, 1, false, true, 100};
       },
       "200050", LoopCount},
      {"no loop, whatever its count", Auto,
       [](auto& o) {
         o.algo = {0, 24, false, false, 100};
       },
       "confirm"},
      {"too wide", Auto,
       [](auto& o) {
         o.algo = {25, 25};
       },
       "200049", SellSpread},
      {"too wide", Auto,
       [](auto& o) {
         o.algo = {25, 24};
       },
       "200048", BuySpread},
  };
  for (const Case& c : cases) check(c);
}

TEST_F(SubmissionTest, TheGreyMarketNeedsABrokerAndSellsNoOddLotUnasked) {
  using enum PadField;
  constexpr Pads Both = Grey | CompactGrey;
  const Case cases[] = {
      {"a good order", Both, [](auto&) {}, "confirm"},
      {"no broker, and nothing else either", Both, [](auto& o) { o = {}; }, "", GreyBroker},
      {"no symbol", Both, [](auto& o) { o.symbolText.clear(); }, "200018", Symbol},
      {"another code was typed", Both, [](auto& o) { o.symbolText = "00006"; }, "200019", Symbol},
      {"no price", Both, [](auto& o) { o.price = 0.000001; }, "200016", Price},
      {"no quantity", Both, [](auto& o) { o.quantity = 0; }, "200017", Quantity},
      {"below the table, expert", Both, [](auto& o) { o.price = 0.005; }, "200001", Price, expert()},
      {"fast: off tick", Both, [](auto& o) { o.price = 12.01; }, "price=0", Price, fast()},
      {"an odd lot is bought", Both, [](auto& o) { o.quantity = 500; }, "200002", Quantity},
      {"an odd lot is sold", Both, [](auto& o) { o.side = SellSide, o.quantity = 500; }, "200005 confirm"},
      {"more than that", Both, [](auto& o) { o.side = SellSide, o.quantity = 1500; }, "200004", Quantity},
      {"not corrected", Grey, [](auto& o) { o.quantity = 1500; }, "200002", Quantity, corrects()},
      {"corrected", CompactGrey, [](auto& o) { o.quantity = 1500; }, "quantity=1000 confirm", {}, corrects()},
      {"… to no purchase", CompactGrey, [](auto& o) { o.quantity = 500; }, "quantity=0 200002", Quantity, corrects()},
      {"… to no sale", CompactGrey, [](auto& o) { o.side = SellSide, o.quantity = 500; }, "quantity=0 200017", Quantity,
       corrects()},
  };
  for (const Case& c : cases) check(c);
}

TEST_F(SubmissionTest, TheGlobalZoneHasRulesOfItsOwn) {
  using enum PadField;
  CSymbol option = *bank, overTheCounter = *bank, withoutLots = *bank;
  option.SecurityType = QStringLiteral("OPT");
  overTheCounter.IsOTC = true;
  withoutLots.LotSize = 0;
  const auto sellOption = [&](const char* type) {
    return [&option, type](auto& o) { o.symbol = &option, o.side = SellSide, o.orderType = type, o.stopPrice = 1; };
  };
  const Case cases[] = {
      {"any price", Global, [](auto& o) { o.price = 12.0001; }, "confirm"},
      {"the middle price", Global, [](auto& o) { o.orderType = "MIDPX", o.price = 0; }, "confirm"},
      {"no stop price", Global, [](auto& o) { o.orderType = "SMO"; }, "200028", StopPrice},
      {"an odd lot is bought", Global, [](auto& o) { o.quantity = 500; }, "200002", Quantity},
      {"an odd lot is sold", Global, [](auto& o) { o.side = SellSide, o.quantity = 500; }, "200005 confirm"},
      {"more than that", Global, [](auto& o) { o.side = SellSide, o.quantity = 1500; }, "200004", Quantity},
      {"no lot size", Global, [&](auto& o) { o.symbol = &withoutLots; }, "200019", Symbol},
      {"an option without the right", Global, [&](auto& o) { o.symbol = &option; }, "200042", Symbol},
      {"an option is sold", Global, sellOption("PL"), "confirm"},
      {"at the market", Global, sellOption("MO"), "200040", OrderType},
      {"at a stop", Global, sellOption("SMO"), "200041", OrderType},
      {"at a stop, with a limit", Global, sellOption("SLO"), "200258", OrderType},
      {"all sessions", Global, [](auto& o) { o.session = "2"; }, "confirm"},
      {"… over the counter", Global, [&](auto& o) { o.session = "2", o.symbol = &overTheCounter; }, "200052", Session},
      {"… an option", Global, [&](auto& o) { o.session = "2", sellOption("PL")(o); }, "200053", Session},
      {"… all or none", Global, [](auto& o) { o.session = "2", o.allOrNothing = true; }, "200054", Session},
      {"… a stop", Global, [](auto& o) { o.session = "2", o.orderType = "SLO", o.stopPrice = 1; }, "200055", Session},
  };
  for (const Case& c : cases) check(c);
}

TEST_F(SubmissionTest, SendsWhatWasConfirmed) {
  OrderDraft order = draft();
  order.target = TriggerTarget::Index;
  order.condition = TriggerCondition::AtOrAbove;
  order.index = QStringLiteral("HSTECH");
  order.indexLevel = 5000;
  order.triggerSymbolText = QStringLiteral("00001");  // left over from another target
  order.sendTime = SendTime::AtTime;
  order.time = QTime(9, 35);
  order.ocoCondition = TriggerCondition::None;
  FakePadDialogs dialogs;
  const auto request = Submission(kFullPadRules, order, {.skill = {1, false}}, dialogs).run();
  ASSERT_TRUE(request);
  EXPECT_EQ(BuildOrdersCreateRequest(*request), BuildOrdersCreateRequest(*dialogs.confirmed));
  EXPECT_EQ(sendTimeOf(*request), QTime(9, 35));
  EXPECT_EQ(request->OrderType, u"LL");
  EXPECT_EQ(request->TriggerSymbol, u"HSTECH");
  EXPECT_EQ(request->triggerPrice, 5000);
  EXPECT_EQ(request->TriggerPxSession, u"2");
  EXPECT_EQ(request->ConfirmBox, u"1");
  EXPECT_EQ(request->Skill, u"S");
  EXPECT_EQ(request->InstructionPre, uR"({"name":"timeorder", "time":"093500"})");

  dialogs.says = false;
  EXPECT_FALSE(Submission(kQuickPadRules, draft(), {}, dialogs).run());
  const auto unasked = Submission(kQuickPadRules, draft(), {.confirms = false}, dialogs).run();
  ASSERT_TRUE(unasked);
  EXPECT_EQ(unasked->ConfirmBox, u"0");
}

TEST_F(SubmissionTest, TheRequestSpeaksTheServersLanguage) {
  CSymbol bond = *bank;
  bond.InstrumentType = QStringLiteral("TBOND");
  const struct {
    const SubmitRules& pad;
    std::function<void(OrderDraft&)> order;
    const char* part;  // of the request
    OrderTrader trader = {};
  } cases[] = {
      {kQuickPadRules, [](auto& o) { o.price = 3.5; }, R"(BuySell="B" Qty="2000" Price="3.5000" OrderType="LL")"},
      {kQuickPadRules, [this](auto& o) { inShanghai(o); }, R"(OrderType="EL")"},
      {kLongPadRules, [](auto& o) { o.timeInForce = "GT", o.expiry = QDate(2025, 3, 5); }, R"("20250305000000")"},
      {kFullPadRules, [](auto& o) { o.triggerSymbolText = "00001"; }, R"(TriggerSymbol="")"},
      {kFullPadRules, [](auto& o) { o.quantity = 1500; }, R"(Qty="1000")", corrects()},
      {kFullPadRules, [](auto&) {}, R"(PreCreditCheck="N")"},
      {kFullPadRules, [](auto& o) { o.quantity = 500; }, R"(PreCreditCheck="1")"},
      {kFullPadRules, [](auto& o) { o.quantity = 500; }, R"(PreCreditCheck="N")", {.mayTradeBelowTable = true}},
      {kCompactPadRules, [](auto&) {}, R"(OrderType="LL")"},
      {kAutoPadRules, [](auto& o) { o.algo.partialFill = true; },
       R"(BuySpread="0" SellSpread="2" PartialFill="Y" Loop="N" IsAutomated="Y" MaxLoop="0" AlgoAction="N")"},
      {kSimpleGlobalPadRules, [](auto& o) { o.session = "2"; }, R"(TradingSessionID="2")"},
      {kSimpleGlobalPadRules, [&](auto& o) { o.symbol = &bond, o.side = SellSide; }, R"(SpecialHandleCode="128")"},
      {kOcoPadRules, [](auto&) {}, R"(PreCreditCheck="1")", expert()},
      {kOcoPadRules, [](auto& o) { o.ocoCondition = TriggerCondition::AtOrBelow, o.ocoTriggerPrice = 11; },
       R"(OCAType="S" OCOPx="11.0000" OCOTrigPx="11.0000" OCOTrigCondition="2" OCOTrigSession="2" SpecialHandleCode="21")"},
  };
  for (const auto& c : cases) {
    OrderDraft order = draft();
    c.order(order);
    FakePadDialogs dialogs;
    const auto record = Submission(c.pad, order, c.trader, dialogs).run();
    ASSERT_TRUE(record) << c.part;
    const QString request = *OrderCreator().create(*record, c.pad.form, {c.trader.skill, c.trader.mayTradeBelowTable});
    EXPECT_TRUE(request.contains(QLatin1String(c.part))) << c.part << " in " << qPrintable(request);
  }
}

TEST(OrderCreator, DropsARepeatThatComesTooSoon) {
  OrderRequestRecord order;
  order.Symbol = QStringLiteral("00005");
  order.quantity = 1000;
  order.price = 12;
  const struct {
    OrderCreator::Terms terms;
    std::chrono::milliseconds later;
    bool sent;
  } cases[] = {{{.skill = {0}}, 500ms, false},
               {{.skill = {0}}, 501ms, true},
               {{.skill = {1}}, 250ms, false},
               {{.skill = {2}}, 150ms, false},
               {{.skill = {2}}, 151ms, true},
               {{.skill = {0, true}}, 101ms, true},
               {{.skill = {0}, .doublesAllowed = true}, 0ms, true}};
  for (const auto& c : cases) {
    platform::TestClock clock;
    OrderCreator creator;
    ASSERT_TRUE(creator.create(order, OrderCreator::Form::Plain, c.terms));
    clock.advance(c.later);
    EXPECT_EQ(creator.create(order, OrderCreator::Form::Plain, c.terms).has_value(), c.sent) << c.later.count();
    OrderRequestRecord oneTickUp = order;
    oneTickUp.price = 12.02;
    EXPECT_TRUE(creator.create(oneTickUp, OrderCreator::Form::Plain, c.terms));
  }

  // A dropped repeat starts no new wait.
  platform::TestClock clock;
  OrderCreator creator;
  const auto place = [&] { return creator.create(order, OrderCreator::Form::Plain, {.skill = {1}}).has_value(); };
  EXPECT_TRUE(place());
  clock.advance(200ms);
  EXPECT_FALSE(place());
  clock.advance(200ms);
  EXPECT_TRUE(place());
}

}  // namespace
