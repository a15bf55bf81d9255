#include "orders/PadFixture.h"
#include "platform/Clock.h"

using namespace std::chrono_literals;

namespace {

class CompactPadTest : public PadFixture {
 protected:
  static constexpr WindowKind S1 = WindowKind::OrderInputS1;

  CompactPadTest() {
    // Holdings are kept for the accounts that a session has chosen.
    const_cast<std::vector<CEAccount>&>(app.GetEAccountList())
        .push_back(CEAccount::CreateFromXml(XmlNode::parse(QByteArray("<ROW AccountID='H1' AccountType='M'/>"))));
    gate.answers["BALANCESFORNEWORDERS"] =
        "<ANSWER Symbol='00728' Exchange='HKG' BP='206250' CashLedger='50000' Holding='1500'/>";
  }
  void holdShares(const char* quantity) {
    push("PUSH_INS_BAL", QByteArray("<ANSWER AccountID='H1' AccountType='M' Exchange='HKG' Symbol='00728' Ledger='") +
                             quantity + "' MaxSellLedger='" + quantity + "'/>");
  }
  void run(const char* word) {
    bindKey("F5", word);
    press(Qt::Key_F5);
    settleAll();
  }
};

TEST_F(CompactPadTest, ACodeBringsAQuoteAndLeavingThePriceTheLargestQuantities) {
  const PadControls pad = openPad(S1);
  enter(pad.code(), "728");
  settleAll();
  EXPECT_EQ(sent(), QStringList({"SYMBOL_LISTSINGLE", "SYMBOL_GET_MARKETPRICE"}));
  EXPECT_EQ(pad.figure("Order Amt : "), "20,625.00");
  press(Qt::Key_Return);
  settleAll();
  EXPECT_EQ(pad.figure("Max BP Buy : "), "4,500") << "5,000 would leave nothing for the fees";
  EXPECT_EQ(pad.figure("Max Cash Buy : "), "1,000");
  EXPECT_EQ(pad.figure("Max Sell : "), "1,500");
  holdShares("2500");
  EXPECT_EQ(pad.figure("Max Sell : "), "2,500");

  press(Qt::Key_Return);
  press(Qt::Key_Return);
  EXPECT_TRUE(ordered(R"(BuySell="B" Qty="500" Price="41.2500" OrderType="LL")"));
  settleAll();
  EXPECT_EQ(pad.figure("Max Sell : "), "");
}

TEST_F(CompactPadTest, TheLargestQuantitiesFollowCashAndHoldings) {
  const PadControls pad = openPad(S1);
  enter(pad.code(), "728");
  settleAll();
  press(Qt::Key_Return);
  settleAll();
  const auto figures = [&] {
    return (pad.figure("Max BP Buy : ") + u'|' + pad.figure("Max Cash Buy : ") + u'|' + pad.figure("Max Sell : "))
        .toStdString();
  };
  push("PUSH_CSH_ALL", "<ANSWER AccountID='H1' AccountType='M' ClientBP='103125' Ledger='50000'/>");
  EXPECT_EQ(figures(), "2,000|1,000|1,500");

  // A new load that brings neither.
  app.m_mainStorage.balances.Clear();
  app.m_mainStorage.AllLoaded = true;
  app.m_mainStorage.changes.balances = true;
  app.m_mainStorage.tellChanges();
  EXPECT_EQ(figures(), "||0") << "all holdings are known, and this is none of them";
}

TEST_F(CompactPadTest, AfterALostLinkNoPadShowsTheBalancesOfBefore) {
  const struct {
    WindowKind kind;
    QStringList captions, shown;
  } cases[] = {{Full, {"Buying Power", "Cash Ledger", "Holdings"}, {"103,125.00", "50,000.00", "1,500"}},
               {S1, {"Max BP Buy : ", "Max Cash Buy : ", "Max Sell : "}, {"2,000", "1,000", "1,500"}}};
  for (const auto& [kind, captions, shown] : cases) {
    const PadControls pad = openPad(kind);
    enter(pad.code(), "728");
    settleAll();
    press(Qt::Key_Return);
    settleAll();
    const auto figures = [&] {
      QStringList texts;
      for (const QString& caption : captions) texts << pad.figure(caption);
      return texts;
    };
    const auto comeAnew = [this] {
      push("PUSH_CSH_ALL", "<ANSWER AccountID='H1' AccountType='M' ClientBP='103125' Ledger='50000'/>");
      holdShares("1500");
    };
    comeAnew();
    EXPECT_EQ(figures(), shown);
    app.m_mainStorage.accounts.Clear();
    app.m_mainStorage.balances.Clear();
    app.m_mainStorage.tellChanges();
    EXPECT_EQ(figures(), QStringList({"", "", ""}));
    file("ACCOUNTTYPE_LIST_TUPLE", "<ANSWERS><ROW AccountID='H1' AccountType='M' AccountTypeStatus='1'/></ANSWERS>");
    comeAnew();
    EXPECT_EQ(figures(), shown);
    closeForGood(pad);
  }
}

TEST_F(CompactPadTest, TheLargestPurchasesAreThoseAtThePriceThatStandsThere) {
  const PadControls pad = openPad(S1);
  enter(pad.code(), "728");
  press(Qt::Key_Return);  // the quote is still on its way
  std::vector<CApiReplyData> quotes;
  while (gate.hasAnswer()) {
    CApiReplyData reply = gate.takeAnswer();
    if (reply.API == "SYMBOL_GET_MARKETPRICE")
      quotes.push_back(std::move(reply));
    else
      app.m_router.OnApiReplyMessage(reply);
  }
  settle();
  EXPECT_EQ(pad.figure("Max BP Buy : "), "") << "at no price";
  for (const CApiReplyData& quote : quotes) app.m_router.OnApiReplyMessage(quote);
  settleAll();
  EXPECT_EQ(pad.figure("Max BP Buy : "), "4,500");
  enter(pad.price(), "20");
  EXPECT_EQ(pad.figure("Max BP Buy : "), "10,000");
}

TEST_F(CompactPadTest, AQuoteThatComesBeforeItsInstrumentIsAskedForAgain) {
  const PadControls pad = openPad(S1);
  enter(pad.code(), "728");
  const CApiReplyData instrument = gate.takeAnswer();
  settleAll();
  EXPECT_EQ(pad.price().value(), 0);
  app.m_router.OnApiReplyMessage(instrument);
  settleAll();
  EXPECT_EQ(pad.price().value(), 41.25);
}

TEST_F(CompactPadTest, KeysTurnThePadAndFillItsNumbers) {
  holdShares("2500");
  const struct {
    const char* word;
    const char* button;
    double price, quantity;
  } cases[] = {
      {"TOGGLEBS", "Sell", 41.25, 500},   {"TOGGLEB", "Buy", 41.25, 500},       {"ORDERSELL", "Buy", 41.25, 500},
      {"STL12MAXS", "Sell", 41.25, 1000}, {"STL14MAXB", "Buy", 41.25, 1000},    {"STLMAXB", "Buy", 41.25, 4500},
      {"BBESTBIDP10", "Buy", 41.7, 500},  {"SHBESTASKM10", "Sell", 40.8, 2500}, {"LOCKSYMBOL", "Buy", 41.25, 500}};
  for (const auto& c : cases) {
    const PadControls pad = filledPad(S1);
    run(c.word);
    EXPECT_TRUE(pad.button(c.button).isEnabled()) << c.word;
    EXPECT_DOUBLE_EQ(pad.price().value(), c.price) << c.word;
    EXPECT_EQ(pad.quantity().value(), c.quantity) << c.word;
    close(pad);
  }
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(CompactPadTest, WhoTurnsAnOrderWhileTheyTypeItGoesOnWhereTheyAre) {
  for (const WindowKind kind : {S1, WindowKind::OrderSimpleInputHKGBuy}) {
    const PadControls pad = filledPad(kind);
    for (CFloatEdit* number : {&pad.price(), &pad.quantity()}) {
      focus(*number);
      run("TOGGLEBS");
      EXPECT_EQ(focused(), number);
    }
    close(pad);
  }
}

TEST_F(CompactPadTest, APriceKeyMaySendASpecialLimitOrderButNothingWithoutAQuote) {
  file("ORDERTYPE_LISTALL", "<ANSWERS><ROW OrdType='SL' Exchange='HKG' IsPriceRequired='Y'/></ANSWERS>");
  file("ORDERTYPECHANNEL_LISTSEARCH", "<ANSWERS><ROW OrdType='SL' Exchange='HKG' Channel='1' Active='Y'/></ANSWERS>");
  const PadControls pad = filledPad(S1);
  run("SBESTASKM10SLSEND");
  EXPECT_TRUE(ordered(R"(BuySell="S" Qty="500" Price="40.8000" OrderType="SL")"));

  enter(pad.code(), "728");
  settleAll();
  focus(pad.field(PadField::OrderType));
  press(Qt::Key_1, Qt::KeypadModifier);
  EXPECT_EQ(pad.field(PadField::OrderType).currentText(), "AO");
  gate.answers["SYMBOL_GET_MARKETPRICE"] = "<ANSWER Symbol='00728' Exchange='HKG' Nominal='41.25' Bid='0' Ask='0'/>";
  run("SBESTBIDM8SEND");
  EXPECT_TRUE(ordered(R"(OrderType="AO")")) << "which has no price";

  enter(pad.code(), "728");
  settleAll();
  run("SBESTBIDM8SEND");
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(CompactPadTest, TheSameOrderWaitsForTheAnswerButNeverForGood) {
  const PadControls pad = filledPad(S1);
  platform::TestClock clock;
  bindKey("F5", "ORDSUBMIT");
  gate.answers["ORDERS_CREATE"] = "<ERRORS><ROW ErrNo='50320' ErrDesc='Exchange Pre-closed'/></ERRORS>";
  press(Qt::Key_F5);
  clock.advance(1s);
  press(Qt::Key_F5);
  EXPECT_EQ(ordersSent(), 1);
  settleAll();
  clock.advance(platform::kTimeToSee);
  settle();

  focus(pad.price());
  press(Qt::Key_F5);
  EXPECT_EQ(ordersSent(), 2) << "the first has been refused";
  gate.forgetAnswers();
  clock.advance(11s);
  settle();
  focus(pad.price());
  press(Qt::Key_F5);
  EXPECT_EQ(ordersSent(), 3);
}

TEST_F(CompactPadTest, MarkedFieldsSurviveAnOrderButNotClearing) {
  app.m_nUserLevel = 2;
  const PadControls pad = filledPad(S1);
  doubleClick(pad.label("Symbol"));
  doubleClick(pad.label("Quantity"));
  click(pad.button("Buy"));
  settleAll();
  EXPECT_EQ(pad.code().text(), "00728");
  EXPECT_EQ(pad.price().value(), 0);
  EXPECT_EQ(pad.quantity().value(), 500);
  run("ORDERCLEAR");
  EXPECT_EQ(pad.code().text(), "");
}

TEST_F(CompactPadTest, AMarkedCodeKeepsItsExchangeAfterAnOrder) {
  app.m_nUserLevel = 2;
  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='600519' Exchange='SSE' LotSize='100' SpreadTableCode='1'/>";
  gate.answers["SYMBOL_GET_MARKETPRICE"] = "<ANSWER Symbol='600519' Exchange='SSE' Nominal='41.25'/>";
  file("SPREADTABLE_LISTALL",
       "<ANSWERS><ROW Exchange='SSE' SpreadTableCode='1' FromPrice='0.01' ToPrice='9999' "
       "SpreadValue='0.01'/></ANSWERS>");
  const PadControls pad = openPad(S1);
  pad.choose("SSE");
  enter(pad.code(), "600519");
  settleAll();
  doubleClick(pad.label("Symbol"));
  for (const int time : {1, 2}) {
    pad.price().SetValue(41.25);
    pad.quantity().SetValue(100 * time);
    click(pad.button("Buy"));
    settleAll();
    EXPECT_EQ(ordersSent(), time) << qPrintable(alerts.take().join(u'|'));
  }
  EXPECT_TRUE(ordered(R"(Exchange="SSE" Symbol="600519")"));
  run("ORDERCLEAR");
  EXPECT_EQ(pad.field(PadField::Exchange).currentText(), "HKG");
}

TEST_F(CompactPadTest, MoneyBuysAsMuchAsItIsWorthInTheCurrencyOfThePrice) {
  file("SYSTEM_ACCTTYPE_LIST", "<ANSWERS><ROW AccountType='M' BaseCurrency='HKD'/></ANSWERS>");
  file("CURRENCY_LISTALL", "<ANSWERS><ROW Currency='CNY' XRate='1.2'/></ANSWERS>");
  gate.answers["SYMBOL_LISTSINGLE"] =
      "<ANSWER Symbol='00728' Exchange='HKG' Currency='CNY' LotSize='500' SpreadTableCode='1'/>";
  const PadControls pad = filledPad(S1);
  press(Qt::Key_Return);
  settleAll();
  EXPECT_EQ(pad.figure("Max BP Buy : "), "4,000") << "171,875 yuan";
  run("STLMAXB");
  EXPECT_EQ(pad.quantity().value(), 4000);
}

TEST_F(CompactPadTest, ASaleThatIsHandedInLeavesAsASale) {
  using enum WindowKind;
  for (const WindowKind kind : {S1, OrderInputS2, OrderInputS3, OrderInputS4, OrderInputS5, OrderInputS6}) {
    const PadControls pad = openPad(kind);
    pad.view.FillOrder({.exchange = "HKG", .symbol = "00728", .quantity = 1000.9, .price = 42, .side = SellSide});
    settleAll();
    if (kind == S1) {
      EXPECT_EQ(pad.code().text(), "");
    } else {
      gate.requests.clear();
      click(pad.button("Sell"));
      EXPECT_TRUE(ordered(R"(BuySell="S" Qty="1000" Price="42.0000")"));
      settleAll();
    }
    close(pad);
  }
}

}  // namespace
