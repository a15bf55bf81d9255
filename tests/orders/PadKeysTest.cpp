// The order pads under the keyboard and the wheel.
#include <QCheckBox>
#include <QSpinBox>
#include <QTabBar>
#include <QToolTip>

#include "orders/PadHands.h"
#include "orders/confirm/COrderConfirm.h"
#include "orders/entry/Conditions.h"
#include "orders/pad/SideChoice.h"
#include "trading/OrderOpeners.h"

using namespace Qt::StringLiterals;

namespace {

class PadKeysTest : public PadFixture {};

TEST_F(PadKeysTest, EnterLeadsFromTheCodeToTheOrderButton) {
  const struct {
    WindowKind kind;
    const char* typed;  // a line feed is Enter
    const char* button;
    bool enterPlaces;
  } pads[] = {{Quick, "41\n1000\n", "Buy", false},
              {Full, "41\n1000\n\n", "Buy", false},
              {Long, "b\n41\n1000\n\n", "Buy", true},
              {Oco, "b\n41\n1000\n\n\n\n42\n", "Confirm", false}};
  for (const auto& c : pads) {
    gate.requests.clear();
    const PadControls pad = filledPad(c.kind);
    for (const QString& line : QString(c.typed).chopped(1).split(u'\n')) {
      type(line);
      press(Qt::Key_Return);
    }
    ASSERT_EQ(focused(), &pad.button(c.button)) << c.typed;
    press(Qt::Key_Return);
    EXPECT_EQ(ordersSent(), c.enterPlaces) << c.typed;
    if (!c.enterPlaces) {
      press(Qt::Key_Slash);
      press(Qt::Key_Space);
    }
    EXPECT_TRUE(ordered(R"(Symbol="00728" BuySell="B" Qty="1000" Price="41.0000" OrderType="LL")"));
    settleAll();
    EXPECT_EQ(pad.price().value(), 0) << "an accepted order clears the pad";
    EXPECT_EQ(focused(), &pad.code());
    close(pad);
  }
}

TEST_F(PadKeysTest, ThePlusOfTheKeypadStepsANumberUntilItIsBoundToSomethingElse) {
  const PadControls pad = filledPad(Full);
  focus(pad.quantity());
  press(Qt::Key_Plus, Qt::KeypadModifier);
  EXPECT_EQ(pad.quantity().value(), 1000);
  for (const char* word : {"CANCEL", "ORDSUBMIT"}) {  // of the order book, and of pads with one button
    bindKey("Num +", word);
    press(Qt::Key_Plus, Qt::KeypadModifier);
    EXPECT_EQ(pad.quantity().value(), 1000) << word;
  }
  focus(pad.quantity());  // after a message
  bindKey("Num +", "ORDERBUY");
  press(Qt::Key_Plus, Qt::KeypadModifier);
  EXPECT_TRUE(ordered(R"(BuySell="B" Qty="1000")"));
}

TEST_F(PadKeysTest, EscSpaceAndEnterActAsTheyWereBoundInAnEarlierVersion) {
  int windows = 0;
  app.m_hotkeys.add("WINDOW", [&] { ++windows; });
  setOption("HV_KEYSTROKE_ORDERENTRY", "Esc,ORDERCLEAR;Space,FOCQTY;Enter,ORDERBUY;");
  const PadControls pad = filledPad(Full);
  press(Qt::Key_Space);
  EXPECT_EQ(focused(), &pad.quantity());
  press(Qt::Key_Return);
  EXPECT_NE(focused(), &pad.quantity()) << "in a pad, Enter moves on";
  bindKey("Enter", "WINDOW");
  focus(pad.quantity());
  press(Qt::Key_Return);
  EXPECT_EQ(focused(), &pad.quantity());
  EXPECT_EQ(windows, 1) << "but what the main window does comes first";
  setOption("HV_KEYSTROKE_ORDERENTRY", "Esc,ORDERCLEAR;");
  press(Qt::Key_Escape);
  EXPECT_EQ(pad.code().text(), "");
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(PadKeysTest, AnArrowThatStepsThePriceLeavesTheOrderTypeAlone) {
  bindKey("Down", "PXDOWN");
  for (const WindowKind kind : {Full, Long, Oco}) {
    const PadControls pad = filledPad(kind);
    const QString type = pad.field(PadField::OrderType).currentText();
    focus(pad.field(PadField::OrderType));
    press(Qt::Key_Down);
    EXPECT_EQ(pad.field(PadField::OrderType).currentText(), type);
    EXPECT_EQ(pad.price().value(), 41.2);
    if (!pad.view.editorOf(PadField::Side)) continue;
    focus(pad.field(PadField::Side));
    press(Qt::Key_Down);
    EXPECT_EQ(pad.field(PadField::Side).currentText(), "B") << "there it chooses the side";
    close(pad);
  }
}

TEST_F(PadKeysTest, ANumberTypedAtTheSideIsThePrice) {
  for (const WindowKind kind : {Long, Oco}) {
    const PadControls pad = filledPad(kind);
    pad.choose("S");
    focus(pad.field(PadField::Side));
    press(Qt::Key_Dollar, Qt::ShiftModifier);  // still down from switching an input method
    type("2.5");
    press(Qt::Key_Return);
    type("1000");
    EXPECT_EQ(pad.price().value(), 42.5);
    EXPECT_EQ(pad.quantity().value(), 1000);

    click(pad.button("Lock Price"));
    focus(pad.field(PadField::Side));
    type("1500");
    EXPECT_EQ(pad.quantity().value(), 1500) << "the next field that takes it";
    close(pad);
  }
}

TEST_F(PadKeysTest, ALetterChoosesTheSideAlsoInItsOpenList) {
  const PadControls pad = filledPad(Long);
  QComboBox& side = pad.field(PadField::Side);
  for (const char* letter : {"s", "b"}) {
    focus(side);
    side.showPopup();
    type(letter);
    EXPECT_EQ(side.currentText().toLower(), letter);
    EXPECT_FALSE(side.view()->isVisible());
  }
  type("41.5");
  EXPECT_EQ(pad.price().value(), 41.5);
}

TEST_F(PadKeysTest, ANumberTypedInAListIsForTheFieldThatItHasOpened) {
  bindKey("F5", "ORDERBUY");
  for (const WindowKind kind : {Full, Long}) {
    const PadControls pad = filledPad(kind);
    if (kind == Long) pad.choose("B");
    click(*pad.view.find<Conditions>()->button);
    auto& conditions = pad.field(PadField::TriggerCondition);
    focus(conditions);
    type("43");
    EXPECT_EQ(focused(), &conditions) << "an order that is sent at once has no other number";
    pad.choose(conditions, "Send if price >=");
    type("42.5");
    press(Qt::Key_F5);
    EXPECT_TRUE(ordered(R"(TriggerPx="42.5000" TriggerCondition="1")"));
    settleAll();
    if (kind == Full) {
      QComboBox& targets = pad.listWith("Index");
      focus(targets);
      pad.choose(targets, "Index");
      type("25000");
      EXPECT_EQ(pad.field<CFloatEdit>(PadField::IndexLevel).value(), 25000);
    }
    close(pad);
  }
}

TEST_F(PadKeysTest, ALockedCodeIsMarkedToBeTypedOverOnlyWhenItsLockOpens) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F7,LOCKSYMBOL;F8,ORDERCLEAR;");
  const PadControls pad = filledPad(Full);
  for (const char* lock : {"Lock Symbol", "Lock Price", "Lock Quantity"}) click(pad.button(lock));
  press(Qt::Key_F8);
  ASSERT_EQ(focused(), &pad.code());
  EXPECT_EQ(pad.code().selectedText(), "");
  type("5");
  EXPECT_EQ(pad.code().text(), "00728");
  press(Qt::Key_F7);
  type("5");
  EXPECT_EQ(pad.code().text(), "5");
}

TEST_F(PadKeysTest, ASecondTapOnTheKeyOfAnOrderThatHasGoneSaysNothingUntilTheNextOneHasBegun) {
  bindKey("F5", "ORDERBUY");
  const PadControls pad = filledPad(Full);
  for (int taps = 0; taps < 3; ++taps) {
    press(Qt::Key_F5);
    settleAll();
  }
  EXPECT_EQ(ordersSent(), 1);
  EXPECT_EQ(alerts.take(), QStringList());
  EXPECT_EQ(focused(), &pad.code());
  press(Qt::Key_Backspace);
  press(Qt::Key_F5);
  EXPECT_EQ(alerts.take(), alertOf(Text::FillInSymbol));
}

// It was meant for another order than the one that stands there.
TEST_F(PadKeysTest, AKeyThatNoFieldTakesKeepsNoOrderBack) {
  const PadControls pad = filledPad(Long);
  pad.choose("B");
  focus(pad.quantity());
  type("K");
  focus(*pad.view.sides().settledButton());
  press(Qt::Key_Return);
  EXPECT_EQ(ordersSent(), 1);
}

TEST_F(PadKeysTest, EachWordActsOnItsField) {
  const struct {
    const char* word;
    const char* lock;
    double price, quantity;
  } cases[] = {{"PXUP", nullptr, 41.3, 500},          {"PXDOWN", nullptr, 41.2, 500},
               {"QTYUP", nullptr, 41.25, 1000},       {"QTYDOWN", nullptr, 41.25, 500},
               {"FILL3ZERO", nullptr, 41.25, 500000}, {"CLEARFIELD", nullptr, 41.25, 0},
               {"ORDERCLEAR", nullptr, 0, 0},         {"MAXS", nullptr, 41.25, 1500},
               {"S2NDASK", nullptr, 41.35, 500},      {"PXUP", "Lock Price", 41.25, 500},
               {"S2NDASK", "Lock Price", 41.25, 500}, {"FILL6ZERO", "Lock Quantity", 41.25, 500},
               {"MAXS", "Lock Quantity", 41.25, 500}, {"CLEARFIELD", "Lock Quantity", 41.25, 500}};
  for (const auto& c : cases) {
    bindKey("F5", c.word);
    const PadControls pad = filledPad(Full);
    if (c.lock) click(pad.button(c.lock));
    focus(pad.quantity());
    press(Qt::Key_F5);
    settleAll();
    EXPECT_EQ(pad.price().value(), c.price) << c.word;
    EXPECT_EQ(pad.quantity().value(), c.quantity) << c.word;
    close(pad);
  }
}

TEST_F(PadKeysTest, ArrowsKeypadAndWheelStepTheFocusedNumber) {
  const PadControls pad = filledPad(Oco);
  focus(pad.quantity());
  press(Qt::Key_Up);
  press(Qt::Key_Period, Qt::KeypadModifier);
  EXPECT_EQ(pad.quantity().value(), 1'000'000);
  auto& trigger = pad.field<CFloatEdit>(PadField::OcoPrice);
  focus(trigger);
  turnWheel(trigger);
  EXPECT_EQ(trigger.value(), 41.3);
  setOption("HV_OPT_NO_MOUSE_SCROLL_PRICE_QTY", "Y");
  turnWheel(trigger);
  EXPECT_EQ(trigger.value(), 41.3);
}

TEST_F(PadKeysTest, TheWheelStepsTheFocusedNumberButNothingOverAnotherControl) {
  const PadControls pad = filledPad(Full);
  const TicketField& quantity = pad.view.fields().at(PadField::Quantity);
  const struct {
    const char* name;
    QWidget& over;
    bool steps;
  } cases[] = {{"the number", pad.quantity(), true},
               {"its label", *quantity.label, true},
               {"its button", *quantity.number->up, true},
               {"a list", pad.field(PadField::OrderType), false},
               {"another number", pad.price(), false},
               {"the button of another number", *pad.view.fields().at(PadField::Price).number->up, false},
               {"an order button", pad.button("Buy"), false}};
  const std::string price = pad.price().text().toStdString();
  const int type = pad.field(PadField::OrderType).currentIndex();
  for (const auto& c : cases) {
    focus(pad.quantity());
    const double before = pad.quantity().value();
    turnWheel(c.over);
    EXPECT_EQ(pad.quantity().value() - before, c.steps ? 500 : 0) << c.name;
    EXPECT_TRUE(pad.quantity().hasFocus()) << c.name;
  }
  EXPECT_EQ(pad.price().text().toStdString(), price);
  EXPECT_EQ(pad.field(PadField::OrderType).currentIndex(), type);
}

TEST_F(PadKeysTest, InEveryPadTheWheelStepsOnlyTheFocusedNumber) {
  for (const WindowKind kind : kHongKongPads) {
    SCOPED_TRACE(int(kind));
    const PadControls pad = filledPad(kind);
    if (const auto* conditions = pad.view.find<Conditions>()) {
      click(*conditions->button);
      pad.choose("Send if price >=");
    }
    rollOverAll(pad);
    close(pad);
  }
}

TEST_F(PadKeysTest, WhoeverRollsPastSomethingElsewhereGoesOnTypingInThePad) {
  const PadControls pad = filledPad(Full);
  QComboBox list(&app.mainFrame());
  QSpinBox number(&app.mainFrame());
  QTabBar tabs(&app.mainFrame());
  for (const char* name : {"Deposit", "Withdrawal"}) tabs.addTab(name);
  tabs.setCurrentIndex(1);
  for (QWidget* elsewhere : std::initializer_list<QWidget*>{&list, &number, &tabs}) {
    elsewhere->move(900, 400);
    elsewhere->show();
    elsewhere->raise();
    focus(pad.quantity());
    turnWheel(*elsewhere);
    EXPECT_TRUE(pad.quantity().hasFocus()) << elsewhere->metaObject()->className();
  }
  EXPECT_EQ(tabs.currentIndex(), 1);
}

TEST_F(PadKeysTest, TheKeyOfTheOtherSideShowsWhatTurnsThePad) {
  bindKey("F6", "ORDERSELL");
  for (const WindowKind kind : {Full, Long, WindowKind::OrderInputS1}) {
    const PadControls pad = openPad(kind);
    pad.view.sides().turnTo(BuySide);
    focus(pad.code());
    ASSERT_FALSE(QToolTip::isVisible());
    press(Qt::Key_F6);
    EXPECT_TRUE(QToolTip::text().contains(textOf(Text::ToggleBuySell)))
        << qPrintable(pad.view.windowTitle() + alerts.take().join(u' ') + pad.code().text());
    const auto shown = QApplication::topLevelWidgets();
    const auto tip = std::ranges::find_if(shown, [](const QWidget* one) { return one->inherits("QTipLabel"); });
    ASSERT_NE(tip, shown.end());
    const QWidget& order = *pad.view.sides().settledButton();
    const QRect orders(order.mapToGlobal(QPoint()), order.size());
    EXPECT_FALSE((*tip)->geometry().intersects(orders)) << "a click there buys";
    QToolTip::hideText();

    enter(pad.code(), "728");
    settleAll();
    pad.view.sides().turnTo(BuySide);
    press(Qt::Key_F6);
    EXPECT_EQ(ordersSent(), 0);
    EXPECT_TRUE(alerts.take().join(u' ').contains(textOf(Text::ToggleBuySell))) << "it would pass for placed";
    press(Qt::Key_Return);  // meant for a confirmation
    type("5");
    EXPECT_EQ(pad.code().text(), "5") << "the next order replaces this one";
    close(pad);
  }
}

TEST_F(PadKeysTest, APriceKeyFillsTheBestPriceAndSendsAtOnce) {
  bindKey("F5", "SBESTBIDSEND");
  for (const WindowKind kind : {Full, Long, Quick, Oco}) {
    gate.requests.clear();
    const PadControls pad = filledPad(kind);
    if (kind == Long || kind == Oco) pad.choose("B");
    if (kind == Oco) enter(pad.field<QLineEdit>(PadField::OcoPrice), "40");
    press(Qt::Key_F5);
    if (kind == Full) {
      EXPECT_FALSE(pad.button("Buy").isEnabled());
    }
    settleAll();
    EXPECT_TRUE(ordered(R"(BuySell="S" Qty="500" Price="41.2000")"));
    if (kind == Oco) {
      EXPECT_TRUE(ordered(R"(OCOTrigCondition="2")"));
    }
    gate.requests.clear();
    press(Qt::Key_F5);
    EXPECT_TRUE(gate.requests.isEmpty()) << "an empty pad has nothing to ask for";
    close(pad);
  }
}

TEST_F(PadKeysTest, TwoPriceKeysInARowEachSendTheirOwnPrice) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F5,BBESTBIDSEND;F6,SBESTASKSEND;");
  filledPad(Full);
  press(Qt::Key_F5);
  press(Qt::Key_F6);
  settleAll();
  const QStringList orders = gate.requests.filter("<ORDERS_CREATE");
  ASSERT_EQ(orders.size(), 2);
  EXPECT_TRUE(orders[0].contains(R"(BuySell="B" Qty="500" Price="41.2000")"));
  EXPECT_TRUE(orders[1].contains(R"(BuySell="S" Qty="500" Price="41.3000")"));
}

TEST_F(PadKeysTest, APriceKeySendsWhatStoodThereWhenItWasPressed) {
  bindKey("F5", "BBESTASKSEND");
  const PadControls pad = filledPad(Full);
  press(Qt::Key_F5);
  letTimePass(5);
  enter(pad.quantity(), "9000");
  settleAll();
  EXPECT_TRUE(ordered(R"(BuySell="B" Qty="500" Price="41.3000")"));
  EXPECT_EQ(pad.quantity().value(), 9000) << "that is the next order's";

  press(Qt::Key_F5);
  click(pad.button("Clear"));
  settleAll();
  EXPECT_EQ(ordersSent(), 1);
}

TEST_F(PadKeysTest, APriceKeySendsNothingForTheOtherSideOfALockedPad) {
  bindKey("F5", "SBESTBIDSEND");
  const PadControls pad = filledPad(Long);
  pad.choose("B");
  click(pad.button("Lock Buy/Sell"));
  focus(pad.button("Buy"));
  press(Qt::Key_F5);
  settleAll();
  EXPECT_EQ(pad.field(PadField::Side).currentText(), "B");
  EXPECT_TRUE(alerts.take().join(u' ').contains(textOf(Text::ToggleBuySell))) << "it would pass for placed";
  press(Qt::Key_Return);  // meant for the confirmation of the sale
  settleAll();
  EXPECT_EQ(ordersSent(), 0);
}

// The keyboard may stay on the order button.
TEST_F(PadKeysTest, EnterAfterTheKeyOfTheOtherSidePlacesNoOrderOfThisOne) {
  bindKey("F5", "ORDERSELL");
  for (const bool locksPrice : {false, true}) {
    const PadControls pad = filledPad(Long);
    pad.choose("B");
    pad.choose("MO");
    for (const char* lock : {"Lock Symbol", "Lock Quantity"}) click(pad.button(QLatin1String(lock)));
    if (locksPrice) click(pad.button("Lock Price"));
    focus(pad.button("Buy"));
    press(Qt::Key_F5);
    press(Qt::Key_Return);
    settleAll();
    EXPECT_EQ(ordersSent(), 0) << locksPrice;
    closeForGood(pad);
  }
}

// The keyboard was led into the closed price: what was typed there was lost, and the old quantity left.
TEST_F(PadKeysTest, AfterTheKeyOfTheOtherSideAMarketOrderTakesAnotherQuantity) {
  for (const char* word : {"ORDERSELL", "SBESTBIDSEND"}) {
    bindKey("F5", word);
    const PadControls pad = filledPad(Long);
    pad.choose("B");
    pad.choose("MO");
    for (const char* lock : {"Lock Symbol", "Lock Buy/Sell"}) click(pad.button(QLatin1String(lock)));
    focus(pad.quantity());
    press(Qt::Key_F5);
    settleAll();
    type("2000");
    EXPECT_EQ(pad.quantity().value(), 2000) << word;
    closeForGood(pad);
  }
}

TEST_F(PadKeysTest, AHoldingThatIsNotThereIsNotSold) {
  bindKey("F6", "SHBESTBIDSEND");
  for (const WindowKind kind : {Full, Quick}) {
    const PadControls pad = filledPad(kind);
    const bool isLoaded = app.m_mainStorage.AllLoaded = kind == Full;
    press(Qt::Key_F6);
    settleAll();
    EXPECT_EQ(pad.price().value(), kind == Full ? 0 : 41.2);
    EXPECT_EQ(pad.quantity().value(), 0);
    EXPECT_EQ(alerts.take(),
              QStringList(u"Sell 00728\n"_s + textOf(isLoaded ? Text::NothingToSell : Text::DataAwaited)));
    close(pad);
  }
  EXPECT_EQ(ordersSent(), 0);
}

// The order was typed into the order book, say.
TEST_F(PadKeysTest, APriceKeyThatFindsNoOrderInThePadSaysSo) {
  bindKey("F5", "BBESTASKSEND");
  orderOpeners().m_orderWindowsA.CreatePool(Full, 1);
  openTarget(Full);
  turnToAnotherWindow();
  press(Qt::Key_F5);
  EXPECT_EQ(alerts.take(), alertOf(Text::PriceKeyIsForPads));
}

// The user may look at another instrument there.
TEST_F(PadKeysTest, APriceKeyOfAnotherWindowShowsTheOrderBeforeItLeavesThePad) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  bindKey("F5", "BBESTASKSEND");
  orderOpeners().m_orderWindowsA.CreatePool(Full, 1);
  const PadControls pad = openTarget(Full);
  enter(pad.code(), "728");
  settleAll();
  turnToAnotherWindow();
  bool isShown = false;
  inNextDialog([&](QWidget& dialog) {
    isShown = dynamic_cast<COrderConfirm*>(&dialog);
    dialog.close();
  });
  press(Qt::Key_F5);
  settleAll();
  EXPECT_TRUE(isShown);
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(PadKeysTest, AKeyForTheOrderThatIsSelectedInTheOrderBookSaysSoInAPad) {
  const struct {
    const char *name, *word;
    Qt::Key key;
  } cases[] = {{"F10", "CANCEL", Qt::Key_F10}, {"F3", "MODIFYPRICE", Qt::Key_F3}, {"N", "DETAIL", Qt::Key_N}};
  const PadControls pad = openPad(Full);
  for (const auto& c : cases) {
    bindKey(c.name, c.word);
    for (QLineEdit* field : {&pad.code(), static_cast<QLineEdit*>(&pad.quantity())}) {
      focus(*field);
      field->selectAll();
      type("70");
      press(c.key);
      EXPECT_EQ(alerts.take(), alertOf(Text::KeyIsForOrderBook)) << c.name;
      EXPECT_EQ(field->text(), "70") << c.name;
      type("5");
      EXPECT_EQ(field->text(), "705") << c.name << ": the user types on";
    }
  }
  bindKey("5", "MODIFYQTY");
  type("5");
  EXPECT_EQ(alerts.take(), QStringList());
  EXPECT_EQ(pad.quantity().value(), 7055) << "a digit is typed";
  bindKey("Delete", "CANCEL");
  focus(pad.quantity());
  pad.quantity().selectAll();
  press(Qt::Key_Delete);
  EXPECT_EQ(alerts.take(), QStringList());
  EXPECT_EQ(pad.quantity().value(), 7055) << "a key that is bound edits no number";
}

TEST_F(PadKeysTest, AKeyForTheOrderBooksListAloneIsAnyOtherKeyInAPad) {
  const PadControls pad = openPad(Full);
  for (const char* word : {"REFRESH", "AVERAGE", "CHANGETAB"}) {
    bindKey("N", word);
    bindKey("F9", word);
    focus(pad.code());
    pad.code().selectAll();
    type("7n28");
    press(Qt::Key_F9);
    EXPECT_EQ(pad.code().text(), "7n28") << word;
    EXPECT_EQ(alerts.take(), QStringList()) << word;
  }
}

// The order would pass for placed.
TEST_F(PadKeysTest, AnOrderKeyThatAPadDoesNotKnowSaysThatNothingWasSent) {
  const std::pair<WindowKind, const char*> cases[] = {
      {Full, "ORDSUBMIT"}, {Full, "BBESTBIDP10SEND"}, {Long, "BBESTASKM10SLSEND"}, {Oco, "ORDERBUY"}};
  for (const auto& [kind, word] : cases) {
    bindKey("F5", word);
    const PadControls pad = filledPad(kind);
    focus(pad.quantity());
    press(Qt::Key_F5);
    EXPECT_EQ(alerts.take(), alertOf(Text::KeyNotOfThisPad)) << word;
    bindKey("F5", "BBESTBIDP10");
    press(Qt::Key_F5);
    EXPECT_EQ(alerts.take(), QStringList()) << "it would only fill in a price";
    close(pad);
  }
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(PadKeysTest, AHeldKeyMarksAndLocksOnce) {
  const PadControls pad = filledPad(Full);
  bindKey("F9", "LOCKHELD");
  press(Qt::Key_F9);
  hold(Qt::Key_F9);
  EXPECT_TRUE(pad.field<QCheckBox>(PadField::Held).isChecked());
  bindKey("F9", "LOCKPRICE");
  press(Qt::Key_F9);
  const bool isLocked = pad.view.fields().isLocked(PadField::Price);
  hold(Qt::Key_F9);
  EXPECT_EQ(pad.view.fields().isLocked(PadField::Price), isLocked);
}

TEST_F(PadKeysTest, AKeyThatIsHeldPlacesNoOrder) {
  const PadControls pad = filledPad(Long);
  pad.choose("B");
  focus(pad.button("Buy"));
  for (const char* word : {"ORDERBUY", "ORDSUBMIT", "BBESTASKSEND"}) {
    bindKey("F5", word);
    hold(Qt::Key_F5);
  }
  hold(Qt::Key_Return);
  settleAll();
  EXPECT_EQ(ordersSent(), 0);

  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  inNextDialog([this](QWidget& dialog) {
    EXPECT_TRUE(waitFor([&] { return dialog.isActiveWindow(); }));
    hold(Qt::Key_Return);
    EXPECT_TRUE(dialog.isVisible()) << "nor does it confirm one";
    QTest::keyClick(dialog.window()->windowHandle(), Qt::Key_Tab);
    QTest::keyClick(dialog.window()->windowHandle(), Qt::Key_Return);  // on Cancel
  });
  press(Qt::Key_Return);
  EXPECT_EQ(ordersSent(), 0);
}

}  // namespace
