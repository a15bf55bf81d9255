#include "ModelTest.h"
#include "model/options/OptionValues.h"
#include "model/requests/Requests.h"

class StartupLoadTest : public ModelTest {};

TEST_F(StartupLoadTest, FilesEveryListAndOpensTheLayoutOnce) {
  load();
  EXPECT_EQ(host.told.count("settings loaded"), 1);
  EXPECT_EQ(host.told.count("loaded"), 1);
  for (const auto& [api, element] : gate.answers) EXPECT_TRUE(gate.namesSent().contains(api)) << api.toStdString();

  const CSystemStorage& system = model.system;
  EXPECT_EQ(model.system.FormatErrorText("Over the limit 500 today", 1), "Limit 500");
  EXPECT_EQ(system.GetExchange("USEX")->Zone, "ZoneB");
  EXPECT_EQ(system.GetExchangeStatus("HKG", "TRADE")->Status, "1");
  EXPECT_EQ(system.GetSystemAccountType("M")->BaseCurrency, "HKD");
  EXPECT_TRUE(system.GetOrderType("LL", "HKG")->Active);
  EXPECT_EQ(system.GetOrderType("XX", "HKG"), nullptr);
  EXPECT_TRUE(system.GetTimeInForce("DAY", "HKG")->IsChannelAvailable);
  EXPECT_EQ(system.GetCurrency("USD")->XRate, 7.8);
  EXPECT_EQ(system.GetBroker("B1")->Name, "One");
  EXPECT_EQ(system.GetGreyMarketBrokers().front()->GMBrk, "Q");
  EXPECT_TRUE(system.IsGreyMarketAuthorized("P", "H1", "AE1"));
  EXPECT_FALSE(system.IsGreyMarketAuthorized("Q", "H1", "AE1"));
  EXPECT_EQ(system.GetZone("ZoneA")->DepositCutOffTime, "1600");
  ASSERT_EQ(system.GetZoneCurrencies("ZoneA").size(), 2u);
  EXPECT_EQ(system.GetZoneCurrencies("ZoneA")[1]->MinValue, 2);
  EXPECT_EQ(system.GetPricePrecisions("USEX").size(), 1u);
  EXPECT_EQ(system.GetBank("004")->BankName, "Bank");
  EXPECT_EQ(system.GetFee("COM")->MinValue, 100);
  EXPECT_EQ(system.GetAccountClassFees("STD", "HKG", "HKD", "R").size(), 4u);
  EXPECT_EQ(system.GetZoneAccountTypes("ZoneB"), QSet<QString>{"MG"});
  EXPECT_EQ(system.GetDepositMethod("1")->Description, "Cheque");
  EXPECT_TRUE(system.GetService("S1")->IsOpenToUser);
  EXPECT_TRUE(system.GetService("S1")->RejectCodes.contains("50999"));
  EXPECT_EQ(system.CountOpenServices("ZoneA", *model.accounts.GetAccountType("H1", "M")), 1);
  EXPECT_EQ(system.GetSystemSettingValue("DefaultAccountClassID"), "STD");
  EXPECT_EQ(system.GetNewVersionInfo(), "2.0.0.70;1");

  CAccountStorage& accounts = model.accounts;
  EXPECT_EQ(accounts.GetAccountIds(), QStringList({"H1", "G1"}));
  EXPECT_EQ(accounts.GetAccount("H1")->UserLevel, 2);
  EXPECT_EQ(accounts.GetTradingAccountType("ZoneB")->AccountID, "G1");
  EXPECT_EQ(accounts.GetAccountContacts("M").size(), 1u);
  EXPECT_EQ(accounts.GetAccountQuote()->QuoteProvider, "AAStocks");
  EXPECT_EQ(accounts.GetAccountBanks().size(), 1u);
  EXPECT_EQ(accounts.GetAccountService("H1", "M", "S2")->Status, "1");
  EXPECT_EQ(accounts.GetAccountService("H1", "M", "S1")->Status, "0");
  EXPECT_EQ(accounts.GetAccountService("H1", "M", "S9"), nullptr);
  EXPECT_EQ(accounts.GetTriggerPrice("H1", "HKG", "00005", 1)->Price, 60);
  EXPECT_TRUE(accounts.GetClientGreyMarket("P")->Blocked);
  EXPECT_EQ(accounts.GetQuoteUsage()->QuoteCount, 3);
  EXPECT_EQ(accounts.GetRestrictedExchanges().front()->Exchange, "SZSE");
  EXPECT_EQ(accounts.GetSetting("HV_POS_MnFrm")->SettingValue, "1,2,3,4");
  EXPECT_TRUE(host.told.contains("service offered"));
  EXPECT_TRUE(host.told.contains("US quote delayed 1 due 0"));

  EXPECT_EQ(model.orders.GetOrder("1001")->Zone, "ZoneA");
  EXPECT_EQ(model.orders.GetZoneOrders("ZoneB").front()->OrderNo, "2001");
  EXPECT_EQ(model.orders.GetOrder("1001")->Fills.records().size(), 1u);
  EXPECT_NE(model.orders.GetOrder("1001")->GetActiveAlgo(), nullptr);
  EXPECT_EQ(model.orders.RecentFills.size(), 1u);
  EXPECT_EQ(model.orders.GetAIOrder(7)->Symbol, "00005");
  EXPECT_EQ(model.balances.GetPortfolio("H1", "M")->CashBP, 5000);
  EXPECT_EQ(model.balances.CountCashBalances("H1", "M"), 1);
  EXPECT_EQ(model.balances.GetInstrumentBalance("H1", "M", "HKG", "00005")->OnHand, 800);
  EXPECT_EQ(model.symbols.GetSymbol("00005", "HKG")->LotSize, 400);
  EXPECT_EQ(model.symbols.GetSymbol("00005", "HKG")->TickUp(0.25, 1), 0.255);
  EXPECT_EQ(model.symbols.GetGreyMarketSymbols("HKG").size(), 1u);
  EXPECT_TRUE(model.symbols.HasSymbolAlias("HKG", "00005", "EQTY"));
  EXPECT_FALSE(model.symbols.HasSymbolAlias("HKG", "00001", "EQTY"));
  ASSERT_NE(model.symbols.GetHkSpreadSteps("1"), nullptr);
  EXPECT_EQ(model.symbols.GetHkSpreadSteps("1")->size(), 291u);
  EXPECT_EQ(model.symbols.GetHkSpreadSteps("1")->back(), 500);
  EXPECT_TRUE(model.options.current().confirmPlace);
  EXPECT_FALSE(model.options.current().confirmCancel);
}

TEST_F(StartupLoadTest, ServicesThatCameOnlyWhenAskedForAgainBringThoseOfTheAccounts) {
  const auto services = std::exchange(gate.answers["SERVICES_LISTBYACCOUNTID"], "<ERRORS><ROW ErrNo='1'/></ERRORS>");
  load();
  EXPECT_EQ(model.accounts.GetAccountService("H1", "M", "S2"), nullptr);
  gate.answers["SERVICES_LISTBYACCOUNTID"] = services;
  model.Ask(BuildServicesListRequest("H1"));
  answerAll();
  ASSERT_TRUE(model.accounts.GetAccountService("H1", "M", "S2"));
  EXPECT_EQ(model.accounts.GetAccountService("H1", "M", "S2")->Status, "1");
}

TEST_F(StartupLoadTest, AsksInTheOrderThatTheListsRelyOn) {
  model.RequestAll(host.userId);
  const QStringList first = gate.namesSent();
  for (const auto& [earlier, later] : {std::pair{"FEES_LISTALL", "ACCOUNTCLASSFEES_LISTALL"},
                                       {"EXCHANGE_LISTALL", "EXCHANGEACCOUNTTYPE_LISTALL"},
                                       {"DEPOSITMETHOD_LISTALL", "ACCOUNTTYPE_LIST_TUPLE"}})
    EXPECT_LT(first.indexOf(earlier), first.indexOf(later)) << earlier;
  EXPECT_EQ(first.indexOf("DEPOSITMETHOD_LISTALL"), 19);

  answerUpTo("ACCOUNTTYPE_LIST_TUPLE");
  QStringList pushes;
  for (const QString& request : gate.requests.mid(gate.namesSent().indexOf("PUSH_REGISTER"), 8)) {
    const XmlNode element = XmlNode::parse(request);
    pushes << element.attr("TargetCode") + (element.is("PUSH_REGISTER") ? u'+' : u'-') + element.attr("RegisterType");
  }
  EXPECT_EQ(pushes.join(u' '), "H1+4 H1-6 H1-7 H1+12 G1+4 G1-6 G1-7 G1+12");
  EXPECT_LT(gate.namesSent().lastIndexOf("PUSH_REGISTER"), gate.namesSent().indexOf("ORDERS_LISTBYACCOUNTID"));
  EXPECT_EQ(gate.namesSent().last(), "NEW_VERSION_GET_INFO");
}

TEST_F(StartupLoadTest, AsksEveryHourAboutUsQuotesWhileThereIsAGlobalAccount) {
  platform::TestClock clock;
  const auto askedInTwoHours = [&] {
    load();
    gate.requests.clear();
    clock.advance(std::chrono::hours(2));
    model.Clear();
    return gate.requests.count("<CLIENTRTQ_GET_RENEWAL AccountID=\"G1\" />");
  };
  EXPECT_EQ(askedInTwoHours(), 2);
  host.eAccounts = {&hkAccount};
  EXPECT_EQ(askedInTwoHours(), 0);
}
