#include "orders/AIOrderFixture.h"
#include "orders/ai/CAIOrdersInput.h"
#include "resources/Text.h"
#include "shell/dialogs/MessageDialog.h"
#include "support/Hands.h"

namespace {

class AIOrderForm : public AIOrderFixture {
 protected:
  AIOrderForm() { settleAll(); }

  CFloatEdit& number(const char* name) { return controlNamed<CFloatEdit>(form, name); }
  QLineEdit& code(int nth) { return controlNamed<QLineEdit>(form, nth ? "Action Symbol" : "Symbol"); }
  QAbstractButton& button(const char* caption) { return controlNamed(form, caption); }
  void enterCode(int nth, const char* text) {
    code(nth).setFocus();
    code(nth).clear();
    type(text);
    press(Qt::Key_Return);
    settleAll();
  }
  void fillIn() {
    enterCode(0, "728");
    enterCode(1, "728");
    number("Quantity").SetValue(1000);
    button("Ratio").setChecked(true);
    sent();
  }

  CChildFrame& form = *app.m_aiOrderInputs.OpenWindowAsTarget(true);
};

TEST_F(AIOrderForm, OneCodeServesBothHalvesAndEachTakesItsOwnPrices) {
  enterCode(0, "728");
  EXPECT_EQ(code(0).text(), "00728");
  EXPECT_EQ(number("BID").value(), 41.2);
  EXPECT_EQ(number("ASK").value(), 41.25);  // a tick above the bid, not the market's 41.30
  number("BID").SetValue(40);

  enterCode(1, "728");
  EXPECT_EQ(number("BID").value(), 40);
  EXPECT_EQ(number("Price").value(), 41.3);
  type("s");
  EXPECT_EQ(number("Price").value(), 41.2);

  enterCode(1, "5");  // whose prices do not come
  type("b");
  EXPECT_EQ(number("Price").value(), 0);
}

TEST_F(AIOrderForm, APriceThatIsTypedBeforeItsCodeStays) {
  for (const auto& [half, price] : {std::pair{0, "BID"}, {1, "Price"}}) {
    number(price).setFocus();
    hands::type("40");
    enterCode(half, "782");  // which does not exist
    enterCode(half, "728");
    EXPECT_EQ(number(price).value(), 40) << price;
  }
  EXPECT_EQ(number("ASK").value(), 40.05) << "a tick above the bid";
}

TEST_F(AIOrderForm, WhatIsTypedWhileAnswersComeStays) {
  const struct {
    int code;
    const char* price;
  } halves[] = {{0, "BID"}, {1, "Price"}};
  for (const auto& [half, price] : halves) {
    code(half).setFocus();
    type("728");
    press(Qt::Key_Return);
    clock.advance(std::chrono::milliseconds(5));
    number(price).setFocus();
    hands::type("2");
    settleAll();
    hands::type("0");
    EXPECT_EQ(number(price).value(), 20) << price;
  }

  gate.answers["AIORDERS_INSERT"] = "<ERRORS><ROW ErrNo='1' ErrDesc='Not today'/></ERRORS>";
  number("Quantity").SetValue(1000);
  button("Ratio").setChecked(true);
  button("Confirm").click();
  clock.advance(std::chrono::milliseconds(5));
  number("Quantity").setFocus();
  hands::type("15");
  settleAll();
  type("00");
  EXPECT_EQ(number("Quantity").value(), 1500);
  EXPECT_TRUE(button("Confirm").isEnabled()) << "the refusal was for the order before";
}

TEST_F(AIOrderForm, OnlyTickedConditionsAreSent) {
  fillIn();
  number("Queued BID").SetValue(7000);
  number("Ratio ASK").SetValue(2.5);
  button("Run Now").click();
  button("Confirm").click();
  EXPECT_FALSE(button("Confirm").isEnabled());
  EXPECT_EQ(
      lastSent("AIORDERS_INSERT", {"AccountID", "AccountType", "Status", "RunNow", "ConditionControl", "BidQueueIncQty",
                                   "AskQueueRatio", "ActionSide", "ActionPx", "ActionQty", "ActionOrdType"}),
      "H1 M 1 Y NNYNN 0 2.50 B 41.3000 1000 EL");
  settleAll();
  EXPECT_TRUE(button("Confirm").isEnabled());
  EXPECT_EQ(number("Quantity").value(), 1000);
}

TEST_F(AIOrderForm, WhatIsWrongIsToldAndNothingSent) {
  gate.answers["SYMBOL_LISTSINGLE"] = "<ANSWER Symbol='' Exchange='HKG'/>";
  const struct {
    std::function<void()> spoil;
    int text;
    QWidget* focused;
  } cases[] = {
      {[&] { code(0).clear(); }, Text::FillInSymbol, &code(0)},
      {[&] { enterCode(0, "99999"); }, Text::InvalidSymbol, &code(0)},
      {[&] { code(1).clear(); }, Text::FillInSymbol, &code(1)},
      {[&] { enterCode(1, "99999"); }, Text::InvalidSymbol, &code(1)},
      {[&] { code(1).setText("99998"); }, Text::SymbolAwaited, nullptr},
      {[&] { controlNamed<QComboBox>(form, "Buy/Sell").setCurrentIndex(0); }, Text::FillInSide,
       &controlNamed<QComboBox>(form, "Buy/Sell")},
      {[&] { number("Quantity").SetValue(0); }, Text::FillInQuantity, &number("Quantity")},
      {[&] { number("Price").SetValue(41.21); }, Text::PriceNotOnSpread, &number("Price")},
      {[&] { number("Price").SetValue(0); }, Text::FillInPrice, &number("Price")},
      {[&] { number("Quantity").SetValue(700); }, Text::NotWholeLots, &number("Quantity")},
      {[&] { button("Ratio").setChecked(false); }, Text::NoTriggerConditionSelected, nullptr},
      {[&] { number("BID").SetValue(0); }, Text::TriggerNotOnSpread, &number("BID")},
      {[&] { number("BID").SetValue(41.21); }, Text::TriggerNotOnSpread, &number("BID")},
      {[&] { number("Ratio ASK").SetValue(2), number("ASK").SetValue(0); }, Text::TriggerNotOnSpread, &number("ASK")},
  };
  for (const auto& one : cases) {
    button("Clear").click();
    fillIn();
    one.spoil();
    button("Confirm").click();
    EXPECT_EQ(alerts.take(), QStringList{app.GetText(one.text)});
    EXPECT_FALSE(sent().contains("AIORDERS_INSERT"));
    EXPECT_TRUE(!one.focused || form.focusWidget() == one.focused) << one.text;
  }
  button("Clear").click();
  fillIn();
  number("Quantity").SetValue(300);  // an odd lot
  button("Confirm").click();
  EXPECT_TRUE(sent().contains("AIORDERS_INSERT"));
}

TEST_F(AIOrderForm, AnAnswerNamesItsOrderAlsoUnderTheNextOne) {
  const auto confirmThenType = [this](const char* next) {
    button("Confirm").click();
    clock.advance(std::chrono::milliseconds(5));
    number("Quantity").setFocus();
    number("Quantity").selectAll();
    type(next);
    settleAll();
  };
  fillIn();
  confirmThenType("2000");
  const auto isNotice = [](const QLabel* label) { return label->text() == "AI order entered: Buy 00728 1,000"; };
  EXPECT_TRUE(std::ranges::any_of(form.findChildren<QLabel*>(), isNotice));
  gate.answers["AIORDERS_INSERT"] = "<ERRORS><ROW ErrNo='1' ErrDesc='Not today'/></ERRORS>";
  alerts.answers = false;
  confirmThenType("3000");
  const QString note = alerts.take().value(0);
  EXPECT_TRUE(note.contains("Buy 00728 2,000"));
  confirmThenType("4000");
  EXPECT_TRUE(MessageDialog::saying(note)) << "the next order is another one";
}

TEST_F(AIOrderForm, ASecondClickRightAfterTheAnswerEntersNothingMore) {
  fillIn();
  const auto confirmAfter = [this](int pause) {
    clock.advance(std::chrono::milliseconds(pause));
    button("Confirm").click();
    settleAll();
    return sent().count("AIORDERS_INSERT");
  };
  EXPECT_EQ(confirmAfter(0), 1);
  EXPECT_EQ(confirmAfter(500), 0);
  number("Quantity").SetValue(2000);
  EXPECT_EQ(confirmAfter(0), 1) << "another order";
  EXPECT_EQ(confirmAfter(600), 1) << "the same, and meant";
}

TEST_F(AIOrderForm, ItsInstrumentsAreAskedForAgainInANewSession) {
  fillIn();
  app.m_mainStorage.symbols.Clear();
  app.mainFrame().RefreshLanguage();  // as when all has been loaded again
  settleAll();
  EXPECT_EQ(sent().count("SYMBOL_LISTSINGLE"), 2);  // each half for itself
}

TEST_F(AIOrderForm, ConfirmComesBackAfterNothingWasSentButAfterARefusalOnlyByClear) {
  fillIn();
  gate.connected = false;
  button("Confirm").click();
  EXPECT_TRUE(alerts.take().value(0).contains("sent"));
  EXPECT_TRUE(button("Confirm").isEnabled());

  gate.connected = true;
  gate.answers["AIORDERS_INSERT"] = "<ERRORS><ROW ErrNo='1' ErrDesc='Not today'/></ERRORS>";
  button("Confirm").click();
  settleAll();
  EXPECT_TRUE(alerts.take().value(0).contains("Not today"));
  EXPECT_FALSE(button("Confirm").isEnabled());
  bindKey("F8", "ORDERCLEAR");
  type("");
  press(Qt::Key_F8);
  EXPECT_TRUE(button("Confirm").isEnabled());
  EXPECT_EQ(code(0).text(), "");
}

TEST_F(AIOrderForm, ANumberTypedAtTheSideIsThePrice) {
  enterCode(1, "728");
  type("42");
  press(Qt::Key_Return);
  type("1000");
  EXPECT_EQ(number("Price").value(), 42);
  EXPECT_EQ(number("Quantity").value(), 1000);
}

TEST_F(AIOrderForm, AHeldArrowGoesOnStepping) {
  fillIn();
  number("Price").setFocus();
  hands::hold(Qt::Key_Up, 4);
  EXPECT_EQ(number("Price").value(), 41.55);
}

TEST_F(AIOrderForm, KeysAndButtonsStepItsNumbers) {
  fillIn();
  number("Price").setFocus();
  press(Qt::Key_Up);
  EXPECT_EQ(number("Price").value(), 41.35);
  controlNamed(form, "-", 0).click();  // all three
  controlNamed(form, "-", 1).click();  // bid and ask
  EXPECT_EQ(number("BID").text() + ' ' + number("ASK").text() + ' ' + number("Price").text(), "41.100 41.150 41.300");

  number("Qty ASK").setFocus();
  type("2");
  press(Qt::Key_Period, Qt::KeypadModifier);
  EXPECT_EQ(number("Qty ASK").value(), 2000);
  press(Qt::Key_Slash);
  EXPECT_TRUE(number("Qty BID").hasFocus());
}

TEST_F(AIOrderForm, ACopiedOrderGoesIntoTheTargetWithWhatHasNoField) {
  CChildFrame& second = *app.m_aiOrderInputs.OpenWindowAsTarget(true);
  controlNamed(second, "B").click();
  EXPECT_FALSE(button("B").isChecked());
  app.OpenAIOrderInput(insert(
      1, "3",
      {{"ConditionControl", "NYNNY"}, {"AskFilledQty", "4000"}, {"AskQueueBrokerID", "1234"}, {"ActionSide", "S"}}));
  settleAll();
  EXPECT_EQ(code(0).text(), "");
  controlNamed(second, "Confirm").click();
  EXPECT_EQ(lastSent("AIORDERS_INSERT", {"Symbol", "BidPx", "ConditionControl", "BidFilledQty", "AskFilledQty",
                                         "AskQueueBrokerID", "ActionSide", "ActionPx", "Status"}),
            "00005 10.0000 NYNNY 3000 4000 1234 S 41.2000 0");
  second.closeFrame();
  EXPECT_TRUE(app.m_mainStorage.accounts.GetSetting("HV_POS_AIOrdInput_1")->SettingValue.endsWith(";Y"));
  EXPECT_TRUE(button("B").isChecked());
}

}  // namespace
