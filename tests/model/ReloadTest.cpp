// The same records again: after a zone's day end, with other accounts, and when the link has broken.
#include "ModelTest.h"
#include "model/options/OptionValues.h"

class ReloadTest : public ModelTest {
 protected:
  void reconnect() {
    gate.forgetAnswers();
    model.Clear();
    load();
  }
};

TEST_F(ReloadTest, TheDayEndOfTheOtherZoneReloadsThatZoneAlone) {
  load();
  for (const auto& [shown, ended, gone, stays] :
       {std::tuple{"ZoneA", "ZoneB", "2001", "1001"}, {"ZoneB", "ZoneA", "1001", "2001"}}) {
    host.zone = *Zone::named(QString(shown));
    const COrders* old = model.orders.GetOrder(gone);
    ASSERT_TRUE(old);
    const auto sent = gate.requests.size();
    push(QByteArray("<ANSWER API='PUSH_DAYEND' Zone='") + ended + "'/>");
    EXPECT_FALSE(old->isLinked()) << ended;
    EXPECT_TRUE(model.orders.GetZoneOrders(ended).empty());
    EXPECT_TRUE(model.orders.GetOrder(stays)) << ended;

    const bool isHongKong = ended == QLatin1String("ZoneA");
    EXPECT_EQ(!model.balances.GetInstrumentBalance("H1", "M", "HKG", "00005"), isHongKong);
    EXPECT_EQ(!model.balances.GetPortfolio("H1", "M"), isHongKong);
    QStringList requests = sentSince(sent);
    EXPECT_EQ(requests.removeAll("<EXCHANGESTATUS_LISTALL />"), 1) << "the days have moved on";
    // Its instruments have other closing prices.
    requests.removeIf([&](const QString& request) {
      return request.startsWith("<SYMBOL_LISTSINGLE") && request.contains("Exchange=\"HKG\"") == isHongKong;
    });
    for (const QString& request : requests)
      EXPECT_TRUE(request.contains(isHongKong ? "AccountID=\"H1\" " : "AccountID=\"G1\" ")) << request.toStdString();

    answerAll();
    EXPECT_EQ(model.orders.GetOrder(gone), old) << "the same object";
    EXPECT_TRUE(old->isLinked());
    EXPECT_EQ(model.orders.GetZoneOrders(ended).size(), 1u);
    EXPECT_EQ(model.balances.GetInstrumentBalance("H1", "M", "HKG", "00005")->OnHand, 800);
  }
  EXPECT_EQ(host.told.filter("forced off").size(), 0);
  EXPECT_EQ(host.told.count("loaded"), 1);
}

TEST_F(ReloadTest, TheDayEndOfTheZoneOnScreenEndsTheSession) {
  load();
  push("<ANSWER API='PUSH_DAYEND' Zone='ZoneA'/>");
  EXPECT_EQ(host.told.last(), "forced off 200078");
  EXPECT_TRUE(model.orders.GetOrder("1001")) << "still readable behind the message";
}

TEST_F(ReloadTest, OtherAccountsLeaveNothingOfTheFormerOnes) {
  gate.answers["ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID"] =
      "<ANSWERS><ROW AccountID='H1' Exchange='HKG' Symbol='00005' SeqNo='1' Status='1'/></ANSWERS>";
  load();
  EXPECT_TRUE(host.told.contains("alerts HK pending"));
  const CAccountType* formerType = model.accounts.GetTradingAccountType("ZoneA");
  const COrders* formerOrder = model.orders.GetOrder("1001");

  CEAccount other = eAccount("H2", "M", false);
  host.eAccounts = {&other};
  host.userId = "U2";
  gate.requests.clear();
  model.Clear();
  EXPECT_EQ(gate.requests.filter("PUSH_UNREGISTER").size(), 8) << "four kinds for each account";
  EXPECT_EQ(host.told.last(2), QStringList({"alerts HK none", "alerts global none"}));
  EXPECT_EQ(formerType->AccountID, "H1") << "windows may still read it";
  EXPECT_FALSE(formerType->isLinked());

  gate.answers["ACCOUNTTYPE_LIST_TUPLE"] =
      "<ANSWERS><ROW AccountID='H2' AccountType='M' AccountTypeStatus='1'/></ANSWERS>";
  gate.answers["CASH_PORTFOLIO"] = "<ANSWER AccountID='H2' AccountType='M' CashBP='7'/>";
  for (const char* list : {"ORDERS_LISTBYACCOUNTID", "CASHBALANCE_LISTSEARCH", "INSTRUMENTBALANCE_LISTSEARCH",
                           "ACCOUNTTRIGGERPRICE_LISTBYACCOUNTID", "ACCOUNTSETTINGS_LISTSEARCH"})
    gate.answers[list] = "<ANSWERS/>";
  load();
  EXPECT_EQ(host.told.count("loaded"), 2);
  EXPECT_TRUE(gate.requests.contains(
      "<ACCOUNTTYPE_LIST_TUPLE HAccountID=\"H2\" HAccountType=\"M\" GAccountID=\"\" GAccountType=\"\" />"));
  EXPECT_EQ(model.accounts.GetAccountIds(), QStringList("H2"));
  EXPECT_EQ(model.accounts.GetTradingAccountType("ZoneA")->AccountID, "H2");
  EXPECT_EQ(model.accounts.GetTradingAccountType("ZoneB"), nullptr);
  EXPECT_EQ(model.accounts.GetSetting("HV_POS_MnFrm"), nullptr);
  EXPECT_TRUE(model.options.current().confirmCancel) << "as for a new user";
  EXPECT_FALSE(formerOrder->isLinked());
  EXPECT_TRUE(model.orders.GetZoneOrders("ZoneA").empty());
  EXPECT_EQ(model.balances.GetInstrumentBalance("H1", "M", "HKG", "00005"), nullptr);
  EXPECT_EQ(model.balances.GetPortfolio("H2", "M")->CashBP, 7);
}

TEST_F(ReloadTest, TheLinkMayBreakAfterAnyAnswerOfTheLoad) {
  model.settings.request();
  model.RequestAll(host.userId);
  const auto answers = [&] {
    int count = 0;
    for (; gate.hasAnswer(); ++count) answer(gate.takeAnswer());
    return count;
  }();
  ASSERT_GT(answers, 50);

  for (int broken = 0; broken < answers; ++broken) {
    reconnect();
    const COrders* held = model.orders.GetOrder("1001");
    model.Clear();
    model.settings.request();
    model.RequestAll(host.userId);
    for (int i = 0; i < broken; ++i) answer(gate.takeAnswer());
    gate.connected = false;
    push("<ANSWER API='PUSH_ORD_QUE' OrderNo='1001' Status='301' VersionNo='6'/>");
    gate.connected = true;
    host.told.clear();
    reconnect();
    ASSERT_EQ(host.told.count("loaded"), 1) << broken;
    ASSERT_EQ(model.orders.GetOrder("1001"), held) << broken;
    ASSERT_EQ(model.orders.GetZoneOrders("ZoneA").size(), 1u) << broken;
    ASSERT_EQ(model.accounts.GetAccountIds().size(), 2) << broken;
    ASSERT_EQ(model.system.GetAccountClassFees("STD", "HKG", "HKD", "R").size(), 4u) << broken;
    ASSERT_EQ(model.system.GetPricePrecisions("USEX").size(), 1u) << broken;
    ASSERT_EQ(model.symbols.GetHkSpreadSteps("1")->size(), 291u) << broken;
  }
}

// However the server's answers overtake each other.
TEST_F(ReloadTest, TheLoadEndsWithItsLastAnswerWhicheverThatIs) {
  load();
  const QStringList asked = gate.namesSent();
  for (const QString& late : QSet<QString>(asked.begin(), asked.end())) {
    if (late.startsWith(u"PUSH_") || late == u"CLIENTRTQ_GET_RENEWAL" || late == u"SYMBOL_LISTSINGLE") continue;
    reconnect();
    model.Clear();
    host.told.clear();
    model.settings.request();
    model.RequestAll(host.userId);
    std::vector<CApiReplyData> held;
    while (gate.hasAnswer()) {
      CApiReplyData reply = gate.takeAnswer();
      reply.API == late ? held.push_back(std::move(reply)) : answer(std::move(reply));
    }
    ASSERT_FALSE(held.empty()) << late.toStdString();
    EXPECT_EQ(host.told.count("loaded"), late == u"ACCOUNTSETTINGS_LISTSEARCH") << late.toStdString();
    for (const CApiReplyData& reply : held) answer(reply);
    answerAll();
    EXPECT_EQ(host.told.count("loaded"), 1) << late.toStdString();
    EXPECT_TRUE(host.unanswered.isEmpty()) << late.toStdString();
    ASSERT_EQ(model.orders.GetZoneOrders("ZoneA").size(), 1u) << late.toStdString();
    EXPECT_EQ(model.orders.GetZoneOrders("ZoneA").front()->Fills.records().size(), 1u) << late.toStdString();
    EXPECT_TRUE(model.orders.GetOrder("1001")->GetActiveAlgo()) << late.toStdString();
    EXPECT_TRUE(model.accounts.GetTradingAccountType("ZoneA")) << late.toStdString();
    EXPECT_TRUE(model.accounts.GetAccountService("H1", "M", "S2")) << late.toStdString();
    EXPECT_EQ(model.system.GetAccountClassFees("STD", "HKG", "HKD", "R").size(), 4u) << late.toStdString();
  }
}

TEST_F(ReloadTest, ALoadGoesOnWithoutWhatTheServerNeverAnswers) {
  platform::TestClock clock;
  load();
  model.Clear();
  host.told.clear();
  host.changes.clear();
  model.settings.request();
  model.RequestAll(host.userId);
  while (gate.hasAnswer()) {
    CApiReplyData reply = gate.takeAnswer();
    clock.advance(std::chrono::seconds(14));  // a slow server is not a silent one
    const bool isLast = reply.API == u"NEW_VERSION_GET_INFO";
    if (reply.API != u"ORDERS_LISTBYACCOUNTID") answer(std::move(reply));
    if (isLast) break;
  }
  EXPECT_FALSE(host.told.contains("loaded"));
  clock.advance(std::chrono::seconds(30));
  EXPECT_TRUE(host.told.contains("loaded"));
  EXPECT_EQ(host.unanswered.filter("<ORDERS_LISTBYACCOUNTID").size(), host.unanswered.size());
  EXPECT_FALSE(host.unanswered.isEmpty());
  EXPECT_TRUE(std::ranges::any_of(host.changes, &ModelChanges::orderLists))
      << "windows must not go on showing the orders of before";
}

TEST_F(ReloadTest, AnOrderThatIsPushedBeforeItsExchangeIsKnownStillComesIntoTheBook) {
  load();
  model.Clear();
  push("<ANSWER API='PUSH_ORD_NEW' OrderNo='1001' AccountID='H1' AccountType='M' Exchange='HKG' VersionNo='9'/>");
  load();
  ASSERT_EQ(model.orders.GetZoneOrders("ZoneA").size(), 1u);
  EXPECT_EQ(model.orders.GetZoneOrders("ZoneA").front()->VersionNo, 9);
}

TEST_F(ReloadTest, TicksAndZoneListsStayWhereWindowsHaveFoundThem) {
  load();
  const CSpreadTable* table = model.symbols.GetSpreadTable("1", "HKG");
  const std::vector<int>* steps = model.symbols.GetHkSpreadSteps("1");
  const auto& orders = model.orders.GetZoneOrders("ZoneA");
  model.Clear();
  EXPECT_EQ(model.symbols.GetSpreadTable("1", "HKG"), nullptr);
  EXPECT_FALSE(table->IsOnTick(0.25));
  load();
  file("SPREADTABLE_LISTALL", gate.answers["SPREADTABLE_LISTALL"]);
  EXPECT_EQ(model.symbols.GetSpreadTable("1", "HKG"), table);
  EXPECT_EQ(table->GetRows().size(), 2u) << "a second list starts the table anew";
  EXPECT_EQ(model.symbols.GetHkSpreadSteps("1"), steps);
  EXPECT_EQ(&model.orders.GetZoneOrders("ZoneA"), &orders);
}
