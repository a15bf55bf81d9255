// Orders while the market moves: pushes come late, twice, out of order, and before the order itself.
#include <algorithm>

#include "ModelTest.h"
#include "model/options/OptionValues.h"

class OrderPushTest : public ModelTest {
 protected:
  OrderPushTest() {
    gate.answers["ORDERS_LISTBYACCOUNTID"] = "<ANSWERS/>";
    gate.answers["ORDERS_FILL_LISTBYACCOUNTID"] = "<ANSWERS/>";
    load();
  }

  static constexpr char placed[] =
      "<ANSWER API='PUSH_ORD_NEW' OrderNo='7' AccountID='H1' AccountType='M' Exchange='HKG' Symbol='00005' Side='B'"
      " Status='201' OrderQty='400' LeaveQty='400' VersionNo='1'/>";
};

TEST_F(OrderPushTest, TheHighestVersionWinsHoweverTheyCome) {
  const char* life[] = {
      placed,
      "<ANSWER API='PUSH_ORD_QUE' OrderNo='7' Status='301' VersionNo='2'/>",
      "<ANSWER API='PUSH_ORD_FIL_DET' OrderNo='7' SeqNo='1' FillQty='100'/>",
      "<ANSWER API='PUSH_ORD_FIL' OrderNo='7' Status='601' CumQty='100' LeaveQty='300' VersionNo='3'/>",
      "<ANSWER API='PUSH_ORD_FIL_DET' OrderNo='7' SeqNo='2' FillQty='300'/>",
      "<ANSWER API='PUSH_ORD_FIL' OrderNo='7' Status='801' CumQty='400' LeaveQty='0' VersionNo='4'/>",
  };
  std::array<int, std::size(life)> order{0, 1, 2, 3, 4, 5};
  const COrders* record = nullptr;
  do {
    model.orders.Clear();
    for (const int step : order) push(life[step]);
    for (const int step : order) push(life[step]);

    const COrders* filled = model.orders.GetOrder("7");
    ASSERT_TRUE(filled);
    ASSERT_TRUE(!record || filled == record);
    record = filled;
    ASSERT_EQ(filled->VersionNo, 4) << order[0] << order[1] << order[2] << order[3] << order[4] << order[5];
    ASSERT_EQ(filled->Status, 801);
    ASSERT_EQ(filled->CumQty, 400);
    ASSERT_EQ(filled->GetFills().size(), 2u);
    ASSERT_EQ(model.orders.RecentFills.size(), 2u);
    ASSERT_EQ(model.orders.GetZoneOrders("ZoneA").size(), 1u);
  } while (std::ranges::next_permutation(order).found);
}

TEST_F(OrderPushTest, AListThatIsOlderThanAPushChangesNothing) {
  push(placed);
  push("<ANSWER API='PUSH_ORD_QUE' OrderNo='7' Status='301' VersionNo='6'/>");
  file("ORDERS_LISTBYACCOUNTID", "<ANSWERS><ROW OrderNo='7' Status='201' VersionNo='5'/></ANSWERS>");
  EXPECT_EQ(model.orders.GetOrder("7")->Status, 301);
  file("ORDERS_LISTBYACCOUNTID", "<ANSWERS><ROW OrderNo='7' Status='402' VersionNo='7'/></ANSWERS>");
  EXPECT_EQ(model.orders.GetOrder("7")->Status, 402);
  EXPECT_EQ(model.orders.GetOrder("7")->Symbol, "00005");
}

TEST_F(OrderPushTest, OnlyChosenAccountsGetPushedOrders) {
  const QByteArray other = QByteArray(placed).replace("AccountType='M'", "AccountType='U'");
  push(other);
  EXPECT_EQ(model.orders.GetOrder("7"), nullptr);
  file("ORDERS_LISTBYACCOUNTID", "<ANSWERS><ROW OrderNo='7' AccountID='H1' AccountType='U'/></ANSWERS>");
  EXPECT_NE(model.orders.GetOrder("7"), nullptr);
}

TEST_F(OrderPushTest, TheLatestFillComesFirstThoughItsOrderIsOlder) {
  file("ORDERS_LISTBYACCOUNTID",
       "<ANSWERS><ROW OrderNo='7' AccountID='H1'/><ROW OrderNo='8' AccountID='H1'/></ANSWERS>");
  file("ORDERS_FILL_LISTBYACCOUNTID",
       "<ANSWERS><ROW OrderNo='7' SeqNo='1' ExecutedDateTime='20261228093000'/>"
       "<ROW OrderNo='7' SeqNo='2' ExecutedDateTime='20261228110000'/>"
       "<ROW OrderNo='8' SeqNo='1' ExecutedDateTime='20261228100000'/></ANSWERS>");
  push("<ANSWER API='PUSH_ORD_FIL_DET' OrderNo='8' SeqNo='2' ExecutedDateTime='20261228110000'/>");
  QStringList latest;
  for (const COrdersFill* fill : model.orders.RecentFills) latest << fill->OrderNo + u'.' + fill->SeqNo;
  EXPECT_EQ(latest, QStringList({"8.2", "7.2", "8.1", "7.1"}));
}

TEST_F(OrderPushTest, PushesForUnknownOrdersDoNotPileUp) {
  for (int number = 0; number < 5000; ++number)
    push(QStringLiteral("<ANSWER API='PUSH_ORD_QUE' OrderNo='%1' Status='301' VersionNo='2'/>")
             .arg(100000 + number)
             .toUtf8());
  push(QByteArray(placed).replace("'7'", "'100000'"));
  push(QByteArray(placed).replace("'7'", "'104999'"));
  EXPECT_EQ(model.orders.GetOrder("100000")->Status, 201) << "forgotten";
  EXPECT_EQ(model.orders.GetOrder("104999")->Status, 301) << "remembered";
}

TEST_F(OrderPushTest, AsksOnceForAnInstrumentThatItDoesNotKnow) {
  gate.requests.clear();
  const auto asked = [&](const char* symbol) {
    return gate.requests.filter(QStringLiteral("SYMBOL_LISTSINGLE Symbol=\"%1\"").arg(symbol)).size();
  };
  file("ORDERS_LISTBYACCOUNTID",
       "<ANSWERS><ROW OrderNo='1' Exchange='HKG' Symbol='00005'/>"
       "<ROW OrderNo='2' Exchange='HKG' Symbol='00700' TriggerSymbol='HSI'/>"
       "<ROW OrderNo='3' Exchange='HKG' Symbol='00700' TriggerSymbol='00700'/>"
       "<ROW OrderNo='4' Exchange='HKG' Symbol='00700' TriggerSymbol='00388'/></ANSWERS>");
  EXPECT_TRUE(gate.requests.isEmpty()) << "only lists that the storages have asked for lead to requests";

  gate.answers["ORDERS_LISTBYACCOUNTID"] =
      "<ANSWERS><ROW OrderNo='1' Exchange='HKG' Symbol='00005'/>"
      "<ROW OrderNo='2' Exchange='HKG' Symbol='00700' TriggerSymbol='HSI'/>"
      "<ROW OrderNo='3' Exchange='HKG' Symbol='00700' TriggerSymbol='00700'/>"
      "<ROW OrderNo='4' Exchange='HKG' Symbol='00700' TriggerSymbol='00388'/></ANSWERS>";
  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='00700' Exchange='HKG'/>";
  model.orders.RequestOrders("H1", "M");
  push("<ANSWER API='PUSH_INS_BAL' AccountID='H1' AccountType='M' Exchange='HKG' Symbol='00700'/>");
  answerUpTo("ORDERS_LISTBYACCOUNTID");
  EXPECT_EQ(asked("00700"), 1);
  EXPECT_EQ(asked("00388"), 1);
  EXPECT_EQ(asked("HSI") + asked("00005"), 0);

  answerAll();
  file("SYMBOL_LISTSINGLE", "<ANSWER Symbol='00700' Exchange='HKG' LotSize='100'/>");
  EXPECT_EQ(model.symbols.GetSymbol("00700", "HKG")->LotSize, 100);
}

TEST_F(OrderPushTest, TellsTheUserWithTheSoundsThatHeHasChosen) {
  model.options.edited().queuedSound = {.kind = SoundChoice::BuiltIn};
  model.options.edited().fillSound = {.kind = SoundChoice::BuiltIn, .builtIn = "IDR_WAV_FEX2"};
  model.options.edited().alertSound = {.kind = SoundChoice::File, .file = "https://example.com/a.wav"};
  model.options.Save();
  host.told.clear();
  push(placed);
  push("<ANSWER API='PUSH_ORD_QUE' OrderNo='7' Status='301' VersionNo='2'/>");
  push("<ANSWER API='PUSH_ORD_FIL' OrderNo='7' Status='601' VersionNo='3'/>");
  push("<ANSWER API='PUSH_ORD_FIL' OrderNo='7' Status='601' VersionNo='3'/>");
  push("<ANSWER API='PUSH_ORD_REJ' OrderNo='7' Status='401' VersionNo='4'/>");
  EXPECT_EQ(host.told, QStringList({"sound IDR_WAV_DING", "sound IDR_WAV_FEX2"}));
  EXPECT_TRUE(model.orders.GetOrder("7")->NeedsAttention);
}

TEST_F(OrderPushTest, AListOfAIOrdersReplacesThoseOfItsAccountAlone) {
  for (const char* order :
       {"AIRefNo='1' AccountID='H1' AccountType='M'", "AIRefNo='2' AccountID='G1' AccountType='MG'"})
    push(QByteArray("<ANSWER API='PUSH_AIORDERS_INSERT' ") + order + "/>");
  gate.answers["AIORDERS_LISTBYACCOUNTID"] =
      "<ANSWERS><ROW AIRefNo='3' Status='1'/><ROW AIRefNo='003' Status='4'/></ANSWERS>";
  model.orders.RequestOrders("H1", "M");
  answerAll();
  EXPECT_EQ(model.orders.GetAIOrder(1), nullptr);
  EXPECT_NE(model.orders.GetAIOrder(2), nullptr);
  EXPECT_TRUE(model.orders.GetAIOrder(3)->CanStop) << "the first row holds";
}

TEST_F(OrderPushTest, AChangeAheadOfTheListDoesNotHideItsAIOrder) {
  push("<ANSWER API='PUSH_AIORDERS_UPDATESTATUS' AIRefNo='1' Status='2'/>");
  gate.answers["AIORDERS_LISTBYACCOUNTID"] =
      "<ANSWERS><ROW AIRefNo='1' AccountID='H1' AccountType='M' Symbol='00005' Status='2'/></ANSWERS>";
  model.orders.RequestOrders("H1", "M");
  answerAll();
  EXPECT_EQ(model.orders.GetAIOrder(1)->Symbol, "00005");
}

TEST_F(OrderPushTest, PartsOfACombinedOrderAreShownAndPlannedAsOne) {
  model.orders.SetGroupingEnabled(true);
  const auto part = [](const char* number, int quantity) {
    return QStringLiteral(
               "<ROW OrderNo='%1' ROrderNo='7' Exchange='HKG' Status='301' Price='5' OrderQty='%2' LeaveQty='%2'"
               " StatusFlag='%3Y'/>")
        .arg(number)
        .arg(quantity)
        .arg(QString(23, u'N'))
        .toUtf8();
  };
  file("ORDERS_LISTBYACCOUNTID", "<ANSWERS>" + part("7", 300) + part("8", 500) + "</ANSWERS>");
  ASSERT_EQ(model.orders.GetZoneOrders("ZoneA").size(), 1u);
  const COrders* whole = model.orders.GetZoneOrders("ZoneA").front();
  EXPECT_EQ(whole->OrderQty, 800);
  EXPECT_EQ(FormatStatusText(whole->GetStatusDisplay()), "*** text 600301");
  const CombinedOrder& group = *model.orders.GetOrderGroup("7");
  EXPECT_EQ(group.PlanQtyReduction(400), (std::vector<QtyPlanEntry>{{"7", 0, 0}, {"8", 400, 5}}));
  EXPECT_EQ(group.PlanQtyIncrease(900), (std::vector<QtyPlanEntry>{{"8", 600, 5}}));
  EXPECT_TRUE(group.PlanQtyIncrease(800).empty());
  model.orders.ClearZone("ZoneA");
  EXPECT_FALSE(whole->isLinked());
}
