#include <QAbstractItemView>

#include "controls/edit/DateEdits.h"
#include "orders/GlobalPadFixture.h"
#include "orders/confirm/CFeeCalculatorView.h"
#include "orders/parts/OrderAmount.h"
#include "resources/Text.h"
#include "support/Hands.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;
using namespace std::string_view_literals;

namespace {

class OptionsPadTest : public GlobalPadFixture {
 protected:
  using enum PadField;
  static constexpr WindowKind Wide = WindowKind::OrderInputOptions, OptionBuy = WindowKind::OrderSimpleInputOptionsBuy,
                              OptionSell = WindowKind::OrderSimpleInputOptionsSell;

  OptionsPadTest() {
    gate.answers["SYMBOLOPTIONS_LISTSEARCH"] =
        "<ANSWERS><ROW UnderlyingSymbol='AAPL' UnderlyingName='Apple'/>"
        "<ROW UnderlyingSymbol='AMD' UnderlyingName='Advanced'/></ANSWERS>";
    gate.answers["SYMBOLOPTIONS_LISTBYMATURITYDATE"] = "<ANSWERS><ROW MaturityDate='20270115000000'/></ANSWERS>";
    gate.answers["SYMBOLOPTIONS_LISTBYPUTORCALL"] = "<ANSWERS><ROW PutOrCall='C'/><ROW PutOrCall='P'/></ANSWERS>";
    gate.answers["SYMBOLOPTIONS_LISTBYSTRIKEPRICE"] = "<ANSWERS><ROW StrikePrice='150'/></ANSWERS>";
    gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='' Exchange='USEX'/>";
    gate.answers["SYMBOLOPTIONS_LISTSINGLE"] =
        "<ANSWER Symbol='AAPL7M15015000' Exchange='USEX' SymbolName='AAPL Jan 150 Put' LotSize='100'"
        " ClosingPrice='2.4' UnderlyingSymbol='AAPL' PutOrCall='P' StrikePrice='150' MaturityDate='20270115000000'/>";
  }

  // Each key is answered before the next.
  void keys(std::initializer_list<int> pressed) {
    for (const int key : pressed) {
      press(key);
      settleAll();
    }
  }
  void typeUnderlying(const PadControls& pad, const char* text) {
    focus(pad.field(Symbol));
    for (const char letter : std::string_view(text)) {
      type(QString(QLatin1Char(letter)));
      settleAll();
    }
  }
  // By the keyboard alone: the put of AAPL at 150, for 2.40.
  PadControls withContract(WindowKind kind) {
    const PadControls pad = openPad(kind);
    typeUnderlying(pad, "aapl");
    keys({Qt::Key_Tab, Qt::Key_Down, Qt::Key_Return, Qt::Key_P, Qt::Key_Tab, Qt::Key_Down, Qt::Key_Return});
    pad.price().SetValue(2.4);
    return pad;
  }
  static std::string shown(const PadControls& pad) {
    QStringList texts;
    for (const PadField field : {Symbol, Maturity, PutOrCall, Strike}) texts << pad.field(field).currentText();
    return texts.join(u' ').simplified().toStdString();
  }
  static bool isDropped(const QComboBox& list) { return list.view()->isVisible(); }
  void send(const PadControls& pad) {
    press(Qt::Key_F5);  // bound to nothing: whatever came before it has been seen
    pad.view.SubmitOrder(pad.view.side().value_or(BuySide));
  }
};

TEST_F(OptionsPadTest, AnOrderIsEnteredWithoutTheMouseAndSentWithItsContractsTerms) {
  const PadControls pad = withContract(Wide);
  EXPECT_EQ(shown(pad), "AAPL 2027-01-15 P 150.00");
  EXPECT_TRUE(pad.shows("Apple") && pad.shows("USD"));
  EXPECT_TRUE(isDropped(pad.field(Side)));
  keys({Qt::Key_S, Qt::Key_Return});
  type("2.5");
  EXPECT_EQ(pad.figure("Amount"), "250.00");
  keys({Qt::Key_Return, Qt::Key_Return});
  press(Qt::Key_Return);
  hold(Qt::Key_Return);
  EXPECT_EQ(ordersSent(), 1);
  EXPECT_TRUE(ordered(R"(AccountID="US7" AccountType="G" Exchange="USEX" Symbol="AAPL7M15015000" BuySell="S" Qty="100")"
                      R"( Price="2.5000" OrderType="PL")"));
  EXPECT_TRUE(ordered(R"(Underlying="AAPL" Maturity="20270115" PutOrCall="P" StrikePrice="150.0000")"
                      R"( OptionsName="AAPL Jan 150 Put" LotSize="100" ClosingPrice="2.4000" OptionsCCY="USD")"));
  settleAll();
  EXPECT_EQ(shown(pad), "");
  EXPECT_EQ(pad.view.side(), std::nullopt);
}

TEST_F(OptionsPadTest, AnotherContractLeavesNoPriceBehind) {
  gate.answers["SYMBOLOPTIONS_LISTBYSTRIKEPRICE"] =
      "<ANSWERS><ROW StrikePrice='150'/><ROW StrikePrice='160'/></ANSWERS>";
  const PadControls pad = withContract(OptionBuy);
  const auto changeStrike = [&](const char* strike) {
    gate.answers["SYMBOLOPTIONS_LISTSINGLE"].replace("AAPL7M15015000", "AAPL7M15016000");
    pad.choose("SLO");
    enter(pad.price(), "8");
    enter(pad.field<QLineEdit>(StopPrice), "7");
    focus(pad.field(Strike));
    pad.choose(pad.field(Strike), QLatin1String(strike));
    focus(pad.quantity());
    settleAll();
    EXPECT_TRUE(pad.view.symbol());
    return QStringList{pad.price().text(), pad.field<QLineEdit>(StopPrice).text()};
  };
  EXPECT_EQ(changeStrike("160.00"), (QStringList{"0.0000", "0.0000"}));
  send(pad);
  EXPECT_EQ(alerts.take(), alertOf(Text::FillInPrice));
  EXPECT_EQ(ordersSent(), 0);
  pad.view.fields().at(Price).lock->click();
  EXPECT_EQ(changeStrike("150.00"), (QStringList{"0.0000", "0.0000"}));
}

TEST_F(OptionsPadTest, WhoOnlyLooksAtAListKeepsTheContract) {
  const PadControls pad = withContract(OptionBuy);
  for (const PadField list : {Maturity, PutOrCall}) {
    focus(pad.field(list));
    press(Qt::Key_Escape);
    focus(pad.price());
    settleAll();
    EXPECT_EQ(shown(pad), "AAPL 2027-01-15 P 150.00");
  }
}

TEST_F(OptionsPadTest, TypingGoesOnUnderTheOpenListAndIsNoHotkey) {
  bindGlobalKey("M", "ORDERCLEAR");
  const PadControls pad = openPad(OptionBuy);
  typeUnderlying(pad, "a");
  EXPECT_TRUE(isDropped(pad.field(Symbol)));
  EXPECT_FALSE(pad.shows("Symbol not exist")) << "the field has not been left";
  typeUnderlying(pad, "m %x");
  EXPECT_EQ(shown(pad), "AMX");
  EXPECT_EQ(sent().count("SYMBOLOPTIONS_LISTSEARCH"), 3);
  keys({Qt::Key_Tab});
  EXPECT_TRUE(pad.shows("Symbol not exist"));

  focus(pad.field(Symbol));
  keys({Qt::Key_End, Qt::Key_Backspace, Qt::Key_Down, Qt::Key_Return});
  EXPECT_EQ(shown(pad), "AAPL");
  EXPECT_TRUE(isDropped(pad.field(Maturity)));
}

TEST_F(OptionsPadTest, AClickBesideAnOpenListReachesWhatItWasAimedAt) {
  const PadControls pad = withContract(Wide);
  ASSERT_TRUE(isDropped(pad.field(Side)));
  hands::click(pad.price().mapToGlobal(pad.price().rect().center()));
  settleAll();
  type("4.2");
  press(Qt::Key_Return);
  type("200");
  EXPECT_EQ(pad.price().value(), 4.2);
  EXPECT_EQ(pad.quantity().value(), 200);
}

TEST_F(OptionsPadTest, KeysPressedForAnAwaitedListChooseNothingWhenItComesAmongThem) {
  platform::TestClock clock;
  const PadControls pad = openPad(OptionBuy);
  typeUnderlying(pad, "aapl");
  press(Qt::Key_Tab);
  press(Qt::Key_Down);
  clock.advance(100ms);
  settleAll();
  ASSERT_TRUE(isDropped(pad.field(Maturity)));
  press(Qt::Key_Down);
  clock.advance(400ms);
  EXPECT_EQ(pad.field(Maturity).view()->currentIndex().row(), 0);
  keys({Qt::Key_Down, Qt::Key_Return});
  EXPECT_EQ(shown(pad), "AAPL 2027-01-15");

  keys({Qt::Key_P, Qt::Key_Tab, Qt::Key_Down, Qt::Key_Return});
  pad.price().SetValue(2.4);
  EXPECT_EQ(confirm(true, [&] { send(pad); }), 1) << "they may mean another maturity";
}

TEST_F(OptionsPadTest, WhatIsTypedBeforeAListHasComeMarksItsEntryThere) {
  gate.answers["SYMBOLOPTIONS_LISTBYSTRIKEPRICE"] =
      "<ANSWERS><ROW StrikePrice='150'/><ROW StrikePrice='200'/><ROW StrikePrice='215'/></ANSWERS>";
  bindGlobalKey("2", "ORDERCLEAR");
  for (const auto& [before, after, strike] :
       {std::tuple("215", "", "215.00"), {"2", "15", "215.00"}, {"24", "0", ""}}) {
    const PadControls pad = openPad(OptionBuy);
    typeUnderlying(pad, "aapl");
    keys({Qt::Key_Tab, Qt::Key_Down, Qt::Key_Return, Qt::Key_P});
    press(Qt::Key_Return);
    type(before);
    settleAll();
    EXPECT_TRUE(isDropped(pad.field(Strike)));
    type(after);
    keys({Qt::Key_Return});
    EXPECT_EQ(pad.field(Strike).currentText(), strike) << before << after;
    close(pad);
  }
}

// The answers come when the user has typed that many fields, and once more after the order key.
TEST_F(OptionsPadTest, AnOrderThatIsTypedFasterThanItsListsComeIsForTheContractThatWasTyped) {
  bindGlobalKey("F5", "ORDERBUY");
  for (const WindowKind kind : {OptionBuy, Wide}) {
    for (int answered = 0; answered <= 6; ++answered) {
      SCOPED_TRACE(answered);
      gate.requests.clear();
      const PadControls pad = openPad(kind);
      focus(pad.field(Symbol));
      int typed = 0;
      for (const char* text : {"aapl", "2027-01-15", "p", "150", "b", "2.4", "200"}) {
        if (kind != Wide && text == "b"sv) continue;
        if (typed++ > 0) press(Qt::Key_Return);
        type(text);
        if (typed == answered) settleAll();
      }
      const int shownFirst = confirm(true, [&] {
        press(Qt::Key_F5);
        settleAll();
      });
      EXPECT_EQ(shownFirst, answered < 4) << "without its strike on the screen, it is shown first";
      EXPECT_EQ(ordersSent(), 1) << qPrintable(alerts.take().join(u'|'));
      EXPECT_TRUE(ordered(R"(Symbol="AAPL7M15015000" BuySell="B" Qty="200" Price="2.4000")"));
      close(pad);
    }
  }
}

TEST_F(OptionsPadTest, TheNextOrderGivesUpOneWhoseListsHaveNotCome) {
  bindGlobalKey("F5", "ORDERBUY");
  const PadControls pad = openPad(OptionBuy);
  typeUnderlying(pad, "aapl");
  for (const char* text : {"2027-01-15", "p", "150", "2.4", "200"}) {
    press(Qt::Key_Return);
    type(text);
  }
  press(Qt::Key_F5);
  typeUnderlying(pad, "amd");
  EXPECT_EQ(ordersSent(), 0);
  EXPECT_EQ(alerts.take().join(u'|'), u"Buy AAPL 200\n"_s + textOf(Text::SymbolAwaited));
  EXPECT_EQ(shown(pad), "AMD");
}

// Else the price would choose a strike, and the quantity would become the price.
TEST_F(OptionsPadTest, AStrikeThatIsNotOnTheListIsRefusedByItsName) {
  for (const bool isListLate : {false, true}) {
    const PadControls pad = openPad(OptionBuy);
    typeUnderlying(pad, "aapl");
    keys({Qt::Key_Tab, Qt::Key_Down, Qt::Key_Return, Qt::Key_P});
    press(Qt::Key_Return);
    for (const char* typed : {"170", "1", "300"}) {
      if (!isListLate) settleAll();
      type(typed);
      press(Qt::Key_Return);
    }
    EXPECT_EQ(pad.price().value(), 1);
    EXPECT_EQ(pad.quantity().value(), 300);
    send(pad);
    settleAll();
    EXPECT_EQ(shown(pad), "AAPL 2027-01-15 P");
    EXPECT_EQ(ordersSent(), 0);
    EXPECT_EQ(alerts.take(), alertOf(Text::FillInStrikePrice));
    close(pad);
  }
}

TEST_F(OptionsPadTest, AStrikeThatWasTypedForOneMaturityIsNotChosenForAnother) {
  gate.answers["SYMBOLOPTIONS_LISTBYMATURITYDATE"] =
      "<ANSWERS><ROW MaturityDate='20270115000000'/><ROW MaturityDate='20270219000000'/></ANSWERS>";
  const PadControls pad = openPad(OptionBuy);
  typeUnderlying(pad, "aapl");
  keys({Qt::Key_Tab, Qt::Key_Down, Qt::Key_Return, Qt::Key_P});
  press(Qt::Key_Return);
  type("150");
  press(Qt::Key_Return);
  focus(pad.field(Maturity));
  pad.choose(pad.field(Maturity), "2027-02-19"_L1);
  focus(pad.field(PutOrCall));
  settleAll();
  pad.choose(pad.field(PutOrCall), "P"_L1);
  focus(pad.price());
  settleAll();
  EXPECT_EQ(shown(pad), "AAPL 2027-02-19 P");
}

// X11 gives an open list every key, also those that are pressed while the program has yet to close it.
TEST_F(OptionsPadTest, KeysThatComeToAClosedListChangeNothingInIt) {
  gate.answers["SYMBOLOPTIONS_LISTBYMATURITYDATE"] =
      "<ANSWERS><ROW MaturityDate='20270115000000'/><ROW MaturityDate='20270219000000'/></ANSWERS>";
  gate.answers["SYMBOLOPTIONS_LISTBYSTRIKEPRICE"] =
      "<ANSWERS><ROW StrikePrice='150'/><ROW StrikePrice='160'/></ANSWERS>";
  platform::TestClock clock;
  const PadControls pad = openPad(Wide);
  typeUnderlying(pad, "aapl");
  keys({Qt::Key_Tab});
  for (const PadField field : {Maturity, PutOrCall, Strike}) {
    ASSERT_TRUE(isDropped(pad.field(field))) << shown(pad);
    clock.advance(400ms);
    press(Qt::Key_Down);
    QWindow* list = pad.field(field).view()->window()->windowHandle();
    for (const int key : {Qt::Key_Return, Qt::Key_Down, Qt::Key_Return}) {
      QKeyEvent event(QEvent::KeyPress, key, {});
      QCoreApplication::sendEvent(list, &event);
    }
    settleAll();
  }
  EXPECT_EQ(shown(pad), "AAPL 2027-01-15 C 150.00");
  EXPECT_EQ(pad.view.side(), BuySide) << "the next list was there already";
  EXPECT_TRUE(pad.price().hasFocus());
}

TEST_F(OptionsPadTest, EnterWaitsAtAListUntilSomethingIsChosenThere) {
  platform::TestClock clock;
  const PadControls pad = openPad(OptionBuy);
  typeUnderlying(pad, "aapl");
  for (const int key : {Qt::Key_Return, Qt::Key_Down, Qt::Key_Return, Qt::Key_Down, Qt::Key_Return}) press(key);
  EXPECT_TRUE(pad.field(Maturity).hasFocus());
  settleAll();
  clock.advance(400ms);
  keys({Qt::Key_Return});
  EXPECT_TRUE(pad.field(Maturity).hasFocus());
  keys({Qt::Key_Down, Qt::Key_Return});
  EXPECT_EQ(shown(pad), "AAPL 2027-01-15");
  EXPECT_TRUE(isDropped(pad.field(PutOrCall)));
  keys({Qt::Key_Tab});
  EXPECT_TRUE(pad.field(Strike).hasFocus()) << "Tab leads on all the same";
}

TEST_F(OptionsPadTest, AListThatComesWhileTheUserIsElsewhereStaysClosed) {
  const PadControls pad = openPad(OptionBuy);
  focus(pad.field(Symbol));
  type("amd");
  focus(pad.price());
  settleAll();
  EXPECT_EQ(pad.field(Maturity).count(), 2);
  EXPECT_EQ(QApplication::activePopupWidget(), nullptr);
  EXPECT_TRUE(pad.price().hasFocus());
}

TEST_F(OptionsPadTest, TheWidePadNamesTheFirstThingThatIsMissing) {
  const PadControls pad = openPad(Wide);
  const auto refusedAt = [&](int text, PadField field) {
    send(pad);
    EXPECT_EQ(alerts.take(), alertOf(text));
    EXPECT_EQ(focused(), pad.view.editorOf(field)) << text;
    EXPECT_EQ(ordersSent(), 0);
    focus(*pad.view.editorOf(field));
  };
  refusedAt(Text::FillInSymbol, Symbol);
  typeUnderlying(pad, "aapl");
  keys({Qt::Key_Tab, Qt::Key_Escape});
  refusedAt(Text::FillInMaturityDate, Maturity);
  keys({Qt::Key_Down, Qt::Key_Tab, Qt::Key_Escape});
  refusedAt(Text::FillInCallPut, PutOrCall);
  keys({Qt::Key_Down, Qt::Key_Down, Qt::Key_Tab, Qt::Key_Escape});
  refusedAt(Text::FillInStrikePrice, Strike);
  press(Qt::Key_Down);
  focus(pad.price());
  send(pad);
  EXPECT_EQ(alerts.take(), QStringList());
  settleAll();
  EXPECT_EQ(alerts.take(), alertOf(Text::FillInSide)) << "once the contract is known";
  refusedAt(Text::FillInSide, Side);
  pad.choose("B");
  refusedAt(Text::FillInPrice, Price);
  pad.price().SetValue(2);
  pad.choose("SLO");
  refusedAt(Text::FillInStopPrice, StopPrice);
  pad.field<CFloatEdit>(StopPrice).SetValue(2);
  pad.quantity().SetValue(150);
  refusedAt(Text::CannotBuyOddLot, Quantity);
  EXPECT_EQ(shown(pad), "AAPL 2027-01-15 P 150.00");
}

TEST_F(OptionsPadTest, TheSmallPadNamesAMissingMaturityWhereItsCodeIsKnown) {
  const PadControls pad = openPad(OptionBuy);
  typeUnderlying(pad, "aapl");
  keys({Qt::Key_Tab, Qt::Key_Escape});
  send(pad);
  EXPECT_EQ(alerts.take(), alertOf(Text::FillInMaturityDate));
  EXPECT_EQ(focused(), pad.view.editorOf(Maturity));
}

TEST_F(OptionsPadTest, NothingIsSentForAContractWhoseUnderlyingWasTypedOver) {
  const PadControls pad = withContract(OptionBuy);
  focus(pad.field(Symbol));
  type("x");
  EXPECT_FALSE(pad.shows("Apple"));
  send(pad);
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(OptionsPadTest, AnUnknownCodeIsRefusedAndTypedOver) {
  const PadControls pad = withContract(OptionBuy);
  pad.field(Symbol).lineEdit()->selectAll();
  typeUnderlying(pad, "xxyy");
  keys({Qt::Key_Return});
  send(pad);
  EXPECT_EQ(alerts.take(), alertOf(Text::InvalidSymbol));
  type("amd");
  EXPECT_EQ(pad.field(Symbol).currentText().toStdString(), "AMD");
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(OptionsPadTest, OneLockKeepsTheWholeContract) {
  const PadControls pad = withContract(OptionSell);
  click(pad.button("Lock Symbol"));
  EXPECT_FALSE(pad.field(Strike).isEnabled());
  for (const int orders : {1, 2}) {
    pad.quantity().SetValue(100 * orders);
    pad.price().SetValue(2);
    doubleClick(pad.button("Sell"));
    EXPECT_EQ(ordersSent(), orders);
    settleAll();
    EXPECT_EQ(shown(pad), "AAPL 2027-01-15 P 150.00");
  }
  click(pad.button("Lock Symbol"));
  click(pad.button("Clear"));
  EXPECT_EQ(shown(pad), "");
  EXPECT_EQ(pad.view.symbol(), nullptr);
}

TEST_F(OptionsPadTest, ClearingAListKeepsThoseAboveIt) {
  bindGlobalKey("F8", "CLEARFIELD");
  const PadControls pad = withContract(OptionBuy);
  click(pad.field(PutOrCall));
  ASSERT_TRUE(isDropped(pad.field(PutOrCall)));
  EXPECT_NE(pad.view.symbol(), nullptr) << "a look at a list changes nothing";
  press(Qt::Key_F8);
  EXPECT_EQ(shown(pad), "AAPL 2027-01-15");
  EXPECT_EQ(pad.view.symbol(), nullptr);
}

TEST_F(OptionsPadTest, AKeyPlacesOnlyAnOrderOfThePadsSide) {
  const std::tuple<WindowKind, const char*, int> cases[] = {{OptionBuy, "ORDERBUY", 1},   {OptionBuy, "ORDERSELL", 0},
                                                            {OptionSell, "ORDERSELL", 1}, {OptionSell, "ORDSUBMIT", 0},
                                                            {Wide, "ORDERBUY", 1},        {Wide, "ORDERSELL", 0},
                                                            {Wide, "ORDSUBMIT", 1}};
  for (const auto& [kind, word, orders] : cases) {
    bindGlobalKey("F5", word);
    const PadControls pad = withContract(kind);
    if (kind == Wide) keys({Qt::Key_B});
    const int before = ordersSent();
    keys({Qt::Key_F5});
    EXPECT_EQ(ordersSent() - before, orders) << word;
    const QString told = alerts.take().join(u' ');
    EXPECT_EQ(told.isEmpty(), orders > 0) << word << " would pass for placed";
    EXPECT_TRUE(kind != Wide || orders || told.contains(u"AAPL7M15015000")) << qPrintable(told);
    close(pad);
  }
}

TEST_F(OptionsPadTest, OnlyLimitsAreOfferedAndAnOrderMayStandUntilADate) {
  const PadControls pad = withContract(Wide);
  keys({Qt::Key_B});
  EXPECT_EQ(pad.field(OrderType).count(), 2);
  EXPECT_FALSE(pad.view.editorOf(AllOrNothing)->isEnabled());
  EXPECT_FALSE(pad.field(TimeInForce).isVisible());
  click(pad.button("Time In Force"));
  EXPECT_TRUE(pad.field(TimeInForce).isVisible());
  pad.choose("Good-Till");
  const QDate until = QDate::currentDate().addDays(9);
  pad.field<DateEdit>(Expiry).setDate(until);
  QAbstractButton& fold = pad.button("Time In Force");
  click(fold);
  EXPECT_EQ(fold.text(), "Good-Till") << "what is folded away still counts";
  send(pad);
  EXPECT_TRUE(
      ordered(qPrintable(uR"(TimeInForce="GT" Expiry="%1000000")"_s.replace(u"%1"_s, until.toString(u"yyyyMMdd")))));

  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1' SettleNeg='Y'/>";
  settleAll();
  EXPECT_TRUE(alerts.take().join(u'|').endsWith(textOf(Text::SettlementCurrencyShort)));
  EXPECT_EQ(fold.text(), "Time In Force");
}

TEST_F(OptionsPadTest, TheFeeCalculatorFollowsThePrice) {
  const PadControls pad = withContract(Wide);
  keys({Qt::Key_B});
  click(*pad.view.find<FeeButton>()->button);
  ASSERT_TRUE(CFeeCalculatorView::current(Zone::Global));
  pad.price().SetValue(2.5);
  const QAbstractItemModel& fees = *CFeeCalculatorView::current(Zone::Global)->findChild<QTableView*>()->model();
  EXPECT_EQ(fees.index(0, 1).data().toString(), "250.00");
}

TEST_F(OptionsPadTest, AnOptionIsNotBoughtWithoutALimitWhateverTheTypeIsCalled) {
  file("ORDERTYPE_LISTALL", "<ANSWERS><ROW Exchange='USEX' OrdType='PL'/></ANSWERS>");
  file("ORDERTYPECHANNEL_LISTSEARCH", "<ANSWERS><ROW Exchange='USEX' OrdType='PL' Channel='1' Active='Y'/></ANSWERS>");
  send(withContract(OptionBuy));
  EXPECT_EQ(alerts.take(), alertOf(Text::CannotBuyMarketOrder));
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(OptionsPadTest, WhatIsTypedWhileAnOrderIsOutStays) {
  for (const WindowKind kind : {Wide, OptionBuy}) {
    gate.requests.clear();
    const PadControls pad = withContract(kind);
    if (kind == Wide) keys({Qt::Key_B, Qt::Key_Return});
    pad.price().SetValue(2.5);
    pad.quantity().SetValue(200);
    send(pad);
    EXPECT_EQ(ordersSent(), 1) << qPrintable(alerts.take().join(u'|'));
    letTimePass(2);
    focus(pad.quantity());
    pad.quantity().selectAll();
    hands::type("3");
    answerAll();
    hands::type("00");
    EXPECT_EQ(pad.quantity().value(), 300);
    EXPECT_EQ(shown(pad), "");
    close(pad);
  }
}

TEST_F(OptionsPadTest, TheSideLeavesAStopOrderAsItIs) {
  const PadControls pad = withContract(Wide);
  keys({Qt::Key_S});
  pad.choose("SLO");
  focus(pad.field(Strike));
  keys({Qt::Key_Tab, Qt::Key_Tab});
  EXPECT_TRUE(pad.price().hasFocus());
  EXPECT_EQ(pad.view.orderType(), "SLO");
  pad.choose("B");
  EXPECT_EQ(pad.view.orderType(), "SLO");
}

TEST_F(OptionsPadTest, AListThatDoesNotComeIsToldAndAskedForAgain) {
  constexpr struct {
    const char* request;
    bool isRefused;
  } kCases[] = {{"SYMBOLOPTIONS_LISTSEARCH", true},
                {"SYMBOLOPTIONS_LISTBYMATURITYDATE", true},
                {"SYMBOLOPTIONS_LISTBYMATURITYDATE", false}};
  platform::TestClock clock;
  for (const auto& c : kCases) {
    SCOPED_TRACE(c.request);
    const PadControls pad = openPad(Wide);
    const QByteArray answer = std::exchange(gate.answers[c.request], "<ERRORS><ROW ErrNo='1'/></ERRORS>");
    typeUnderlying(pad, "aapl");
    press(Qt::Key_Tab);
    if (c.isRefused)
      settleAll();
    else
      clock.advance(11s);
    EXPECT_TRUE(pad.shows("The list could not be loaded."));

    gate.answers[c.request] = answer;
    focus(pad.field(Symbol));
    keys({Qt::Key_Tab});
    EXPECT_EQ(pad.field(Maturity).count(), 2);
    EXPECT_TRUE(pad.shows("Apple"));
    close(pad);
  }
}

TEST_F(OptionsPadTest, AContractComesBackAfterANewLogon) {
  const PadControls pad = withContract(OptionBuy);
  pad.quantity().SetValue(300);
  app.m_mainStorage.symbols.Clear();
  send(pad);
  EXPECT_EQ(alerts.take(), alertOf(Text::NotConnected));
  app.mainFrame().RefreshLanguage();  // as when all has been loaded again
  settleAll();
  settleAll();
  send(pad);
  EXPECT_TRUE(ordered(R"(Symbol="AAPL7M15015000" BuySell="B" Qty="300")"));
}

}  // namespace
