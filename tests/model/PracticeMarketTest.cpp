#include "PracticeClient.h"
#include "practice/clients/Fees.h"
#include "practice/reference/DataTable.h"

class PracticeMarketTest : public PracticeClient {
 protected:
  template <class Find>
  void expectAllOf(const char* table, Find find) {
    const auto& rows = DataTable::get(table).rows();
    EXPECT_FALSE(rows.empty()) << table;
    for (const DataRow& row : rows) EXPECT_TRUE(find(row)) << table << " " << row.cells().join(u' ').toStdString();
  }
};

TEST_F(PracticeMarketTest, TheWholeStartUpLoadIsFiledAndFound) {
  logon();
  ASSERT_TRUE(load());
  EXPECT_EQ(host.told.count("loaded"), 1);
  EXPECT_EQ(host.told.count("settings loaded"), 1);

  const CSystemStorage& system = model.system;
  expectAllOf("exchanges", [&](auto& row) {
    const CExchange* exchange = system.GetExchange(row.text("Exchange"));
    return exchange && exchange->Zone == row.text("Zone") && exchange->PrxPrecision == row.number("PrxPrecision");
  });
  expectAllOf("currencies", [&](auto& row) { return system.GetCurrency(row.text("Currency")); });
  expectAllOf("banks", [&](auto& row) { return system.GetBank(row.text("BankID")); });
  expectAllOf("brokers", [&](auto& row) { return system.GetBroker(row.text("BrokerID")); });
  expectAllOf("zones", [&](auto& row) { return system.GetZone(row.text("Zone")); });
  expectAllOf("deposit-methods", [&](auto& row) { return system.GetDepositMethod(row.text("DepositMethod")); });
  expectAllOf("account-types", [&](auto& row) { return system.GetSystemAccountType(row.text("AccountType")); });
  expectAllOf("grey-brokers", [&](auto& row) { return system.GetGreyMarketBroker(row.text("GMBrk")); });
  expectAllOf("services", [&](auto& row) { return system.GetService(row.text("ServiceID")); });
  expectAllOf("order-types", [&](auto& row) { return system.GetOrderType(row.text("OrdType"), row.text("Exchange")); });
  expectAllOf("times-in-force",
              [&](auto& row) { return system.GetTimeInForce(row.text("TimeInForce"), row.text("Exchange")); });
  expectAllOf("fees", [&](auto& row) {
    const CFeeID* fee = system.GetFee(row.text("FeeID"));
    return fee && fee->Value1 == row.number("Value1") && fee->ListSeq == row.number("ListSeq");
  });
  expectAllOf("spreads", [&](auto& row) {
    return model.symbols.GetSpreadTable(row.text("SpreadTableCode"), row.text("Exchange"));
  });
  expectAllOf("holdings", [&](auto& row) {
    if (row.text("AccountID") != u"880101") return true;
    const QString exchange = row.text("Exchange"), symbol = row.text("Symbol");
    const CInstrumentBalance* holding =
        model.balances.GetInstrumentBalance(row.text("AccountID"), row.text("AccountType"), exchange, symbol);
    return holding && holding->Ledger == row.number("Quantity");
  });

  const CAccountType* hk = model.accounts.GetTradingAccountType("ZoneA");
  const CAccountType* global = model.accounts.GetTradingAccountType("ZoneB");
  ASSERT_TRUE(hk && global);
  EXPECT_EQ(hk->AccountType + global->AccountType, "MMG");
  EXPECT_EQ(model.accounts.GetAccount("880101")->UserLevel, 2);
  EXPECT_GT(model.balances.GetPortfolio("880101", "M")->ClientBP, 1'000'000);
  EXPECT_FALSE(system.GetSystemSettingValue("HV_Flags").isEmpty());
  EXPECT_FALSE(system.GetNewVersionInfo().isEmpty());
  // Holdings named instruments that nobody knew.
  EXPECT_TRUE(waitFor([&] { return model.symbols.GetSymbol("00728", "HKG"); }));
}

// The market works out fees and ticks in its own way, in whole ten-thousandths.
TEST_F(PracticeMarketTest, FeesAndTicksAreWhatTheMarketSays) {
  struct Quoted {
    QString exchange, symbol;
    double price = 0, quantity = 0, up = 0, down = 0;
    double fees[2] = {};  // of a sale, of a purchase
  };
  logon();
  ASSERT_TRUE(load());
  const std::vector<Quoted> quoted = market.run([](PracticeMarket& m) {
    std::vector<Quoted> list;
    for (const Instrument& instrument : m.instruments.all()) {
      if (instrument.isOption() || instrument.isGrey || !instrument.ticks) continue;
      const bool isGlobal = instrument.exchange == u"USEX";
      const Account* account = m.accounts.find("880101", isGlobal ? "MG" : "M");
      const Price price = instrument.ticks->up(instrument.close);
      Quoted quote{instrument.exchange, instrument.symbol, toDouble(price), instrument.lotSize * 7};
      quote.up = toDouble(instrument.ticks->up(price));
      quote.down = toDouble(instrument.ticks->down(price));
      for (const bool isBuy : {false, true})
        quote.fees[isBuy] = totalOf(feesOf(*account, instrument, isBuy, quote.quantity, quote.price * quote.quantity));
      list.push_back(quote);
    }
    return list;
  });
  ASSERT_GT(quoted.size(), 50u);
  for (const Quoted& quote : quoted) model.symbols.RequestSymbol(quote.symbol, quote.exchange);
  ASSERT_TRUE(waitFor([&] {
    return std::ranges::all_of(quoted, [&](auto& q) { return model.symbols.GetSymbol(q.symbol, q.exchange); });
  }));

  for (const Quoted& quote : quoted) {
    const CSymbol& symbol = *model.symbols.GetSymbol(quote.symbol, quote.exchange);
    const auto name = (quote.exchange + u' ' + quote.symbol).toStdString();
    EXPECT_TRUE(symbol.IsOnTick(quote.price)) << name;
    EXPECT_EQ(symbol.TickUp(quote.price, 1), quote.up) << name << " from " << quote.price;
    EXPECT_EQ(symbol.TickDown(quote.price, 1), quote.down) << name << " from " << quote.price;
    for (const bool isBuy : {false, true}) {
      const COrdersFees fees = model.CalculateFees({.isBuy = isBuy,
                                                    .accountId = "880101",
                                                    .accountType = quote.exchange == u"USEX" ? "MG" : "M",
                                                    .exchange = quote.exchange,
                                                    .symbol = quote.symbol,
                                                    .tradeType = "R",
                                                    .price = quote.price,
                                                    .quantity = quote.quantity});
      EXPECT_NEAR(fees.TotalFees, quote.fees[isBuy], 1e-9) << name << (isBuy ? " bought" : " sold");
    }
  }
}

TEST_F(PracticeMarketTest, AnOrderIsFollowedToItsEndAndPaidFor) {
  logon();
  ASSERT_TRUE(load());
  const double cash = model.balances.GetPortfolio("880101", "M")->Ledger;
  send(XmlElement("ORDERS_CREATE")
           .attr("AccountID", "880101")
           .attr("AccountType", "M")
           .attr("Exchange", "HKG")
           .attr("Symbol", "00728")
           .attr("BuySell", "B")
           .attr("OrderType", "LL")
           .quantity("Qty", 1500)
           .price("Price", 41)
           .attr("TimeInForce", "DAY")
           .attr("InputType", "N")
           .attr("GMBrk", "N"));
  const auto isAt = [&](int status) {
    const auto& orders = model.orders.GetZoneOrders("ZoneA");
    return !orders.empty() && orders.back()->Symbol == u"00728" && orders.back()->Status == status;
  };
  ASSERT_TRUE(waitFor([&] { return isAt(301); }));
  market.run([](PracticeMarket& m) { m.prices.move(*m.instruments.find("HKG", "00728"), toPrice(40.5)); });
  ASSERT_TRUE(waitFor([&] { return isAt(801); }));

  const COrders& order = *model.orders.GetZoneOrders("ZoneA").back();
  double filled = 0;
  for (const COrdersFill* fill : order.GetFills()) filled += fill->FillQty;
  EXPECT_EQ(filled, 1500);
  EXPECT_EQ(order.TotalFees, 131.30);
  EXPECT_TRUE(waitFor([&] {
    return std::abs(cash - model.balances.GetPortfolio("880101", "M")->Ledger - 61500 - 131.30) < 0.005 &&
           model.balances.GetInstrumentBalance("880101", "M", "HKG", "00728")->Ledger == 14000;
  }));
}

TEST_F(PracticeMarketTest, TheLinkMayBreakInTheMiddleOfTheLoad) {
  logon();
  ASSERT_TRUE(load());
  const CExchange* exchange = model.system.GetExchange("HKG");
  for (const qint64 sent : {10, 5'000, 15'000}) {
    logon();
    market.run([&](PracticeMarket& m) { m.faults.cutAfterSent = sent; });
    EXPECT_FALSE(load()) << sent;
    EXPECT_FALSE(host.told.contains("loaded"));
    market.run([](PracticeMarket& m) { m.faults.cutAfterSent.reset(); });
    logon();
    ASSERT_TRUE(load()) << sent;
    EXPECT_EQ(host.told.count("loaded"), 1);
    EXPECT_EQ(model.system.GetExchange("HKG"), exchange);
    EXPECT_TRUE(exchange->isLinked());
  }
}

TEST_F(PracticeMarketTest, TheNextDayReloadsTheOtherZone) {
  logon();
  ASSERT_TRUE(load());
  const CPortfolio* global = model.balances.GetPortfolio("880101", "MG");
  ASSERT_TRUE(global);
  host.changes.clear();
  market.run([](PracticeMarket& m) { m.endDay(); });
  const auto isCleared = [](const ModelChanges& told) { return told.orderLists && told.balances; };
  ASSERT_TRUE(waitFor([&] { return std::ranges::any_of(host.changes, isCleared); }));
  EXPECT_TRUE(host.told.contains("forced off 200078")) << "for the zone on screen";
  EXPECT_TRUE(waitFor([&] { return global->isLinked(); }));
  EXPECT_EQ(model.balances.GetPortfolio("880101", "MG"), global);
}
