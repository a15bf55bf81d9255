// Every kind of order pad under hands that type on while answers come, and while windows are filled anew.
#include "controls/edit/DateEdits.h"
#include "orders/GlobalPadFixture.h"
#include "orders/PadHands.h"
#include "orders/confirm/COrderConfirm.h"
#include "orders/parts/PriceSources.h"
#include "platform/Clock.h"
#include "platform/windows/Hand.h"
#include "shell/dialogs/CAlertDlg.h"
#include "shell/dialogs/CInformationDlg.h"

using namespace Qt::StringLiterals;

namespace {

using enum PadField;

constexpr WindowKind kHongKongPads[] = {
    WindowKind::OrderInputHKG, WindowKind::OrderInputLongHKG,      WindowKind::OrderInputQuickHKG,
    WindowKind::OrderInputOCO, WindowKind::OrderInputS1,           WindowKind::OrderInputS2,
    WindowKind::OrderInputS3,  WindowKind::OrderInputS4,           WindowKind::OrderInputS5,
    WindowKind::OrderInputS6,  WindowKind::OrderSimpleInputHKGBuy, WindowKind::OrderSimpleAutoHKGBuy,
};
constexpr WindowKind kGlobalPads[] = {
    WindowKind::OrderInputGlobal,          WindowKind::OrderInputGlobalS1,
    WindowKind::OrderSimpleInputGlobalBuy, WindowKind::OrderSimpleAutoGlobalBuy,
    WindowKind::OrderInputOCOGlobal,       WindowKind::OrderFractionalShareInputGlobalBuy,
};

struct PadHandsTest : PadHands<PadFixture> {
  void moveMouseAway() {
    QMouseEvent move(QEvent::MouseMove, QPointF(), app.mainFrame().mapToGlobal(QPointF(2, 2)), Qt::NoButton, {}, {});
    QApplication::sendEvent(app.mainFrame().menuBar(), &move);
  }
  void own2500Shares() {
    const_cast<std::vector<CEAccount>&>(app.GetEAccountList())
        .push_back(CEAccount::CreateFromXml(XmlNode::parse(QByteArray("<ROW AccountID='H1' AccountType='M'/>"))));
    push("PUSH_INS_BAL",
         "<ANSWER AccountID='H1' AccountType='M' Exchange='HKG' Symbol='00728' Ledger='2500' MaxSellLedger='2500'/>");
  }
  void placeWithoutAnswer(const PadControls& pad, platform::TestClock& clock) {
    click(buyButton(pad));
    gate.forgetAnswers();
    clock.advance(std::chrono::seconds(11));
    settle();
  }
  // The price is left to be proposed.
  void typeBeforeAnyAnswer(const QString& quantity) {
    const PadControls pad = openPad(WindowKind::OrderInputHKG);
    focus(pad.code());
    hands::type(u"728"_s);
    hands::hold(Qt::Key_Tab, 0);
    hands::hold(Qt::Key_Tab, 0);
    hands::type(quantity);
  }
};
using GlobalPadHandsTest = PadHands<GlobalPadFixture>;

// "|" is Enter, "!" is F5, "+" is F8, "*" is F12.
void strike(const QString& keys) {
  const QHash<QChar, Qt::Key> others{
      {u'|', Qt::Key_Return}, {u'!', Qt::Key_F5}, {u'+', Qt::Key_F8}, {u'*', Qt::Key_F12}};
  for (const QChar key : keys) {
    const QString text = key == u'|' ? u"\r"_s : others.contains(key) ? QString() : QString(key);
    hands::hold(others.value(key, Qt::Key(key.toUpper().unicode())), 0, text);
  }
}

// They don't look up.
void actAtABox(const std::function<void()>& act, platform::Turn::Whose whose = platform::Turn::Others) {
  inNextDialog([&](QWidget& box) {
    box.activateWindow();
    ASSERT_TRUE(waitFor([&] { return QGuiApplication::focusWindow() == box.window()->windowHandle(); }));
    act();
    EXPECT_TRUE(box.isVisible());
    static_cast<QDialog&>(box).reject();
  });
  const platform::Turn turn(whose);
  CAlertDlg::Show(Text::ConnectionBrokenAdvice);
}

}  // namespace

TEST_F(PadHandsTest, WhatIsTypedWhileAnOrderIsOutStays) {
  for (const WindowKind kind : kHongKongPads) typeOnWhileAnOrderIsOut(kind, "728");
}

TEST_F(GlobalPadHandsTest, WhatIsTypedWhileAnOrderIsOutStays) {
  gate.answers["SYMBOL_LISTSINGLE"].replace("/>", " IsFractionalShare='Y'/>");
  for (const WindowKind kind : kGlobalPads) typeOnWhileAnOrderIsOut(kind, "acrn");
}

TEST_F(GlobalPadHandsTest, ThatMoneyIsDueForAnOrderIsSaidBesideTheNextOne) {
  gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1' SettleNeg='Y'/>";
  const PadControls pad = readyPad(WindowKind::OrderInputGlobal, "acrn");
  click(buyButton(pad));
  ASSERT_EQ(ordersSent(), 1) << qPrintable(alerts.take().join(u'|'));
  letTimePass(2);
  retype(pad.quantity(), u"30"_s);
  answerAll();
  const auto* notice = app.mainFrame().findChild<CInformationDlg*>();
  EXPECT_TRUE(notice && !notice->isModal());
  hands::type(u"00"_s);
  EXPECT_EQ(pad.quantity().value(), 3000);
  EXPECT_EQ(alerts.take(), QStringList(u"Buy ACRN 1,000\n"_s + textOf(Text::SettlementCurrencyShort)));
}

TEST_F(PadHandsTest, TheNextOrderDoesNotInheritTheTypeOfOneThatIsOut) {
  for (const WindowKind kind : {Full, Long, WindowKind::OrderSimpleInputHKGBuy})
    beginTheNextOrderWhileOneIsOut(kind, "728");
}

TEST_F(GlobalPadHandsTest, TheNextOrderDoesNotInheritTheTypeOfOneThatIsOut) {
  for (const WindowKind kind :
       {WindowKind::OrderInputGlobal, WindowKind::OrderInputGlobalS1, WindowKind::OrderSimpleInputGlobalBuy})
    beginTheNextOrderWhileOneIsOut(kind, "acrn");
}

TEST_F(GlobalPadHandsTest, APriceThatIsOnItsWayIsSeenBeforeItsOrderLeaves) {
  gate.answers["SYMBOL_LISTSINGLE"].replace("/>", " IsFractionalShare='Y'/>");
  for (const WindowKind kind : kGlobalPads) {
    SCOPED_TRACE(int(kind));
    gate.requests.clear();
    const PadControls pad = openPad(kind);
    enter(pad.code(), u"acrn"_s);
    while (!pad.view.symbol()) app.m_router.OnApiReplyMessage(gate.takeAnswer());
    settleTheRest(pad);
    retype(pad.quantity(), u"1000"_s);
    click(buyButton(pad));
    EXPECT_EQ(ordersSent(), 0);
    EXPECT_EQ(confirm(true, [this] { settleAll(); }), 1);
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_TRUE(ordered(R"(Price="12.3400")"));
    settleAll();
    close(pad);
  }
}

TEST_F(PadHandsTest, ACodeThatIsBeingLookedUpIsNotCalledInvalid) {
  platform::TestClock clock;
  for (const WindowKind kind : kHongKongPads) {
    SCOPED_TRACE(int(kind));
    gate.requests.clear();
    const PadControls pad = openPad(kind);
    if (pad.view.editorOf(Side)) pad.choose(pad.field(Side), u"B"_s);
    focus(pad.code());
    hands::type(u"941"_s);
    for (int asked = 1; asked <= 2; ++asked) {
      click(buyButton(pad));
      EXPECT_EQ(alerts.take(), QStringList());
      EXPECT_TRUE(pad.shows(app.GetText(Text::LookingUpSymbol)));
      EXPECT_FALSE(pad.code().property("invalid").toBool());
      EXPECT_EQ(gate.namesSent().count("SYMBOL_LISTSINGLE"), asked);
      gate.forgetAnswers();  // none will come
      clock.advance(std::chrono::seconds(11));
      settle();
      EXPECT_EQ(alerts.take(), QStringList(u"Buy 00941\n"_s + textOf(Text::SymbolAwaited)));
      EXPECT_FALSE(pad.shows(app.GetText(Text::LookingUpSymbol)));
    }
    EXPECT_EQ(ordersSent(), 0);
    closeForGood(pad);
  }
}

TEST_F(PadHandsTest, TheAnswerForACodeThatHasBeenTypedOverEndsTheWaitForIt) {
  const PadControls pad = openPad(Full);
  enter(pad.code(), "728");
  focus(pad.code());
  hands::type(u"94"_s);
  settleAll();
  EXPECT_FALSE(pad.shows(app.GetText(Text::LookingUpSymbol)));
}

// One press is enough when the user will see the whole order.
TEST_F(PadHandsTest, AConfirmationWaitsForWhatTheCodeFillsIn) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  for (const char* word : {"ORDERBUY", "BBESTASKSEND"}) {
    bindKey("F5", word);
    for (const int time : {1, 2}) {  // from then on the code is known
      SCOPED_TRACE(testing::Message() << word << ' ' << time);
      const PadControls pad = openPad(WindowKind::OrderInputHKG);
      focus(pad.code());
      hands::type(u"728"_s);
      int confirmations = 0;
      inNextDialog([&](QWidget& dialog) {
        confirmations += dynamic_cast<COrderConfirm*>(&dialog) != nullptr;
        dialog.close();
      });
      hands::hold(Qt::Key_F5, 0);
      settleAll();
      EXPECT_EQ(confirmations, 1);
      EXPECT_EQ(alerts.take().join(u'|').toStdString(), "");
      closeForGood(pad);
    }
  }
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(PadHandsTest, AnEnterAfterAClickBesideAConfirmationCounts) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "ORDERBUY");
  const PadControls pad = filledPad(Full);
  inNextDialog([&](QWidget& dialog) {
    dialog.activateWindow();
    ASSERT_TRUE(waitFor([&] { return QGuiApplication::focusWindow() == dialog.window()->windowHandle(); }));
    clock.advance(std::chrono::seconds(1));
    hands::click(pad.view.mapToGlobal(QPoint(2, 2)));
    hands::hold(Qt::Key_Return, 0, "\r");
    EXPECT_FALSE(dialog.isVisible());
  });
  focus(pad.quantity());
  hands::type(u"1000"_s);
  hands::hold(Qt::Key_F5, 0);
  EXPECT_EQ(ordersSent(), 1) << alerts.take().join(u'|').toStdString();
}

TEST_F(PadHandsTest, AnEnterThatComesBeforeItsConfirmationLosesNoOrder) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "ORDERBUY");
  typeBeforeAnyAnswer(u"1000"_s);
  int confirmations = 0;
  inNextDialog([&](QWidget& dialog) {
    confirmations += dynamic_cast<COrderConfirm*>(&dialog) != nullptr;
    dialog.close();
  });
  hands::hold(Qt::Key_F5, 0);
  hands::hold(Qt::Key_Return, 0);
  settleAll();
  EXPECT_EQ(confirmations, 1);
  EXPECT_EQ(alerts.take().join(u'|').toStdString(), "");
  EXPECT_EQ(ordersSent(), 0) << "the Enter came before there was anything to confirm";
}

// The user looks out for it, and presses Enter as it comes into sight.
TEST_F(PadHandsTest, AConfirmationThatWasAwaitedHearsTheFirstEnter) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "ORDERBUY");
  const PadControls pad = openPad(WindowKind::OrderInputHKG);
  for (const bool isTyping : {true, false}) {
    // The second code has yet to be looked up, too.
    for (const char* request : {"SYMBOL_LISTSINGLE", "BALANCESFORNEWORDERS"})
      if (!isTyping) gate.answers[request].replace("00728", "00941");
    focus(pad.code());
    hands::type(isTyping ? u"728"_s : u"941"_s);
    inNextDialog([&](QWidget& dialog) {
      dialog.activateWindow();
      ASSERT_TRUE(waitFor([&] { return QGuiApplication::focusWindow() == dialog.window()->windowHandle(); }));
      clock.advance(std::chrono::milliseconds(100));
      if (isTyping) hands::type(u"5"_s);
      hands::hold(Qt::Key_Return, 0, "\r");
      EXPECT_EQ(dialog.isVisible(), isTyping);
      dialog.close();
    });
    hands::hold(Qt::Key_F5, 0);
    settleAll();
    EXPECT_EQ(ordersSent(), isTyping ? 0 : 1);
    EXPECT_EQ(alerts.take().join(u'|').toStdString(), "");
    pad.view.ClearPad();
  }
}

TEST_F(PadHandsTest, AQuestionAboutAnOddLotThatWasAwaitedHearsThatEnterToo) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "ORDERBUY");
  alerts.answers = false;
  typeBeforeAnyAnswer(u"100"_s);
  bool isConfirmationShown = false;
  inNextDialog([&](QWidget& question) {
    question.activateWindow();
    ASSERT_TRUE(waitFor([&] { return QGuiApplication::focusWindow() == question.window()->windowHandle(); }));
    inNextDialog([&](QWidget& dialog) {
      isConfirmationShown = dynamic_cast<COrderConfirm*>(&dialog);
      dialog.close();
    });
    clock.advance(std::chrono::milliseconds(350));
    hands::hold(Qt::Key_Return, 0, "\r");
    question.close();
  });
  hands::hold(Qt::Key_F5, 0);
  settleAll();
  EXPECT_EQ(alerts.take(), QStringList{textOf(Text::ConfirmOddLot)});
  EXPECT_TRUE(isConfirmationShown);
}

TEST_F(PadHandsTest, TheConfirmationOfAPriceKeyHearsThatEnterUnlessTheNextOrderHasBegun) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "BBESTASKSEND");
  for (const bool hasBegunNext : {false, true}) {
    platform::TestClock clock;
    gate.requests.clear();
    const PadControls pad = openPad(WindowKind::OrderInputHKG);
    enter(pad.code(), u"728"_s);
    settleAll();
    inNextDialog([&](QWidget& dialog) {
      dialog.activateWindow();
      ASSERT_TRUE(waitFor([&] { return QGuiApplication::focusWindow() == dialog.window()->windowHandle(); }));
      clock.advance(std::chrono::milliseconds(350));
      hands::hold(Qt::Key_Return, 0, "\r");
      dialog.close();
    });
    hands::hold(Qt::Key_F5, 0);
    clock.advance(std::chrono::milliseconds(200));
    if (hasBegunNext) hands::type(u"9"_s);
    settleAll();
    EXPECT_EQ(ordersSent(), hasBegunNext ? 0 : 1) << qPrintable(alerts.take().join(u'|'));
    closeForGood(pad);
  }
}

TEST_F(PadHandsTest, NoConfirmationComesUpUnderAClickElsewhere) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "ORDERBUY");
  platform::TestClock clock;
  const PadControls other = openPad(WindowKind::OrderSimpleInputHKGSell);
  const std::pair<QString, int> cases[] = {{u"Buy 00728 500"_s, Text::ConfirmationNotSeen},
                                           {u"Buy 00005 600"_s, Text::SymbolAwaited}};
  for (const auto& [order, why] : cases) {
    const PadControls pad = openPad(WindowKind::OrderInputHKG);
    enter(pad.code(), order.section(u' ', 1, 1));
    if (why == Text::SymbolAwaited) retype(pad.quantity(), u"600"_s);
    hands::hold(Qt::Key_F5, 0);
    clock.advance(std::chrono::milliseconds(2));
    click(other.code());
    if (why == Text::SymbolAwaited) {
      gate.forgetAnswers();
      clock.advance(std::chrono::seconds(11));
    }
    settleAll();
    EXPECT_EQ(alerts.take(), QStringList(order + u'\n' + textOf(why))) << "beside that";
    EXPECT_FALSE(alerts.stoppedUser);
    EXPECT_EQ(ordersSent(), 0);
    closeForGood(pad);
  }
}

TEST_F(PadHandsTest, AnOrderThatFailsInAPadThatHasBeenLeftIsNamedBesideTheNextOne) {
  bindKey("F5", "ORDERBUY");
  const PadControls other = openPad(WindowKind::OrderSimpleInputHKGSell);
  const PadControls pad = openPad(Full);
  enter(pad.code(), u"728"_s);
  letTimePass(2);
  retype(pad.price(), u"41"_s);
  retype(pad.quantity(), u"1200"_s);  // no whole lots
  hands::hold(Qt::Key_F5, 0);
  letTimePass(2);
  click(other.code());
  settleAll();
  const std::string told = alerts.take().join(u'|').toStdString();
  EXPECT_TRUE(told.starts_with("Buy 00728 1,200\n")) << told;
  EXPECT_FALSE(alerts.stoppedUser);
}

TEST_F(PadHandsTest, AnyExchangeIsChosenByItsLettersOrArrowsAndADigitBeginsTheCode) {
  file("EXCHANGE_LISTALL",
       "<ANSWERS><ROW Exchange='HKG' Zone='ZoneA' IsActive='Y' AllowTrade='Y'/>"
       "<ROW Exchange='SSE' Zone='ZoneA' IsActive='Y' AllowTrade='Y'/>"
       "<ROW Exchange='SZSE' Zone='ZoneA' IsActive='Y' AllowTrade='Y'/></ANSWERS>");
  for (const bool byLetters : {true, false}) {
    for (const WindowKind kind : kHongKongPads) {
      SCOPED_TRACE(testing::Message() << int(kind) << (byLetters ? " by letters" : " by arrows"));
      const PadControls pad = openPad(kind);
      auto* exchanges = qobject_cast<QComboBox*>(pad.view.editorOf(Exchange));
      if (!exchanges) continue;
      focus(*exchanges);
      if (byLetters) hands::type(u"sz"_s);
      for (int i = 0; i < 2 && !byLetters; ++i) hands::hold(Qt::Key_Down, 0);
      EXPECT_EQ(exchanges->currentText().toStdString(), "SZSE");
      hands::type(u"300750"_s);
      EXPECT_EQ(pad.code().text().toStdString(), "300750");
      closeForGood(pad);
    }
  }
}

TEST_F(PadHandsTest, ANumberTypedAfterADialogReplacesTheOneBefore) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "ORDERBUY");
  alerts.answers = false;
  constexpr struct {
    PadField field;
    const char *typed, *instead;
  } kCases[] = {{Quantity, "1000", "1,500"},  // the confirmation
                {Quantity, "1200", "1,500"},  // no whole lots
                {Quantity, "250", "1,500"},   // an odd lot, where the pad takes them
                {Price, "41.23", "41.500"}};  // not on its tick
  for (const WindowKind kind : {Full, Long, Quick, WindowKind::OrderInputS1}) {
    for (const auto& c : kCases) {
      SCOPED_TRACE(testing::Message() << int(kind) << ' ' << c.typed);
      const PadControls pad = readyPad(kind, "728");
      auto& number = pad.field<CFloatEdit>(c.field);
      retype(number, QLatin1String(c.typed));
      int dialogs = 0;
      inNextDialog([&](QWidget& dialog) {
        ++dialogs;
        dialog.close();
      });
      hands::hold(Qt::Key_F5, 0);
      EXPECT_EQ(dialogs, 1);
      app.mainFrame().activateWindow();
      ASSERT_TRUE(waitFor([this] { return app.mainFrame().isActiveWindow(); }));
      hands::type(QString(QLatin1String(c.instead)).remove(u','));
      EXPECT_EQ(number.text().toStdString(), c.instead);
      closeForGood(pad);
    }
  }
  EXPECT_EQ(ordersSent(), 0);
}

// Such as the one of a broken link.
TEST_F(PadHandsTest, ANumberTypedAfterABoxThatCameByItselfReplacesTheOneBefore) {
  bindKey("F5", "ORDERBUY");
  platform::TestClock clock;
  const PadControls pad = filledPad(Full);
  alerts.answers = false;
  retype(pad.price(), u"50"_s);
  inNextDialog([&](QWidget& box) {
    clock.advance(std::chrono::seconds(1));
    static_cast<QDialog&>(box).reject();
  });
  hands::byItself([] { CAlertDlg::Show(Text::ConnectionBrokenAdvice); });
  focus(*focused());
  hands::type(u"51"_s);
  EXPECT_EQ(pad.price().value(), 51);
}

// It may not be what the user means. Their answer settles that, whatever it is.
TEST_F(PadHandsTest, AnOrderIsShownBeforeItLeavesWhenSomethingHasGoneWrongWithIt) {
  platform::TestClock clock;
  setOption("HV_KEYSTROKE_ORDERENTRY", "F5,ORDERBUY;F8,QTYUP;");
  using Pad = const PadControls&;
  const auto type = [this](QWidget& there, const QString& keys) {
    focus(there);
    strike(keys);
  };
  const auto atABox = [this](const std::function<void()>& act, platform::Turn::Whose whose = platform::Turn::Others) {
    alerts.answers = false;
    actAtABox(act, whose);
    alerts.answers = true;
  };
  const auto typeAtABox = [&](const QString& keys) { atABox([&] { strike(keys); }); };
  const struct {
    const char* what;
    std::function<void(Pad)> happens;
    bool isShown = true;
  } cases[] = {
      {"nothing", [](Pad) {}, false},
      {"a box has taken a price", [&](Pad) { typeAtABox(u"41"_s); }},
      {"a box has taken a hotkey", [&](Pad) { atABox([] { strike(u"+"_s); }, platform::Turn::User); }},
      {"a box has taken a click on the quantity",
       [&](Pad pad) { atABox([&] { hands::click(pad.quantity().mapToGlobal(QPoint(2, 2))); }); }},
      {"a box has taken the order key", [&](Pad) { typeAtABox(u"!"_s); }, false},
      {"a box has cut a number short",
       [&](Pad pad) {
         type(pad.price(), u"4"_s);
         typeAtABox(u"1"_s);
         pad.price().SetValue(41);
       }},
      {"the server has refused it",
       [&](Pad) {
         gate.answers["ORDERS_CREATE"] = "<ERROR ErrNo='1' ErrDesc='closed'/>";
         strike(u"!"_s);
         settleAll();
         gate.answers["ORDERS_CREATE"] = "<ANSWER OrderNo='1'/>";
       }},
      {"a check has refused it",
       [&](Pad pad) {
         type(pad.price(), u"41.27!"_s);
         type(pad.price(), u"41.25"_s);
       },
       false},
      {"a code was typed at a button", [&](Pad pad) { type(buyButton(pad), u"914"_s); }},
      {"a code was typed at a number", [&](Pad pad) { type(pad.quantity(), u"abc"_s); }},
      {"a quantity was typed though it is locked",
       [&](Pad pad) {
         click(pad.button("Lock Quantity"));
         type(pad.quantity(), u"600"_s);
       }},
      {"another price was clicked though it is locked",
       [&](Pad pad) {
         click(pad.button("Lock Price"));
         pad.view.FillOrder({.exchange = "HKG", .symbol = "00728", .price = 41.5, .side = BuySide});
       }},
      {"a quantity was typed without Num Lock",
       [&](Pad pad) {
         focus(pad.quantity());
         for (const Qt::Key key : {Qt::Key_Clear, Qt::Key_Insert, Qt::Key_Insert})
           QTest::keyClick(app.mainFrame().windowHandle(), key, Qt::KeypadModifier);
       }},
      {"they have cleared the pad since",
       [&](Pad pad) {
         typeAtABox(u"41"_s);
         pad.view.ClearPad();
         enter(pad.code(), u"728"_s);
         settleAll();
         clock.advance(std::chrono::milliseconds(700));
       },
       false},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    const PadControls pad = filledPad(Full);
    settleTheRest(pad);
    c.happens(pad);
    settleAll();
    alerts.take();
    const int before = ordersSent();
    for (const bool isFirst : {true, false}) {
      clock.advance(std::chrono::milliseconds(700));
      focus(pad.code());
      EXPECT_EQ(confirm(false, [] { strike(u"!"_s); }), isFirst && c.isShown);
      EXPECT_EQ(ordersSent() - before, !(isFirst && c.isShown)) << alerts.take().join(u'|').toStdString();
    }
    settleAll();
    closeForGood(pad);
  }
}

// The click brings the pad to the top. What counts is what was to be seen before.
TEST_F(PadHandsTest, AClickOnACoveredPadPlacesNoOrder) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  const PadControls pad = readyPad(Full, "728");
  const QPoint corner = pad.quantity().mapTo(&app.mainFrame().desktop(), QPoint());
  app.m_windows.open(WindowKind::ClockView)->setPlace({corner, pad.quantity().size()});
  for (const bool isSeen : {false, true}) {
    letTimePass(700);
    click(buyButton(pad));
    EXPECT_EQ(ordersSent(), isSeen);
    EXPECT_EQ(alerts.take(), isSeen ? QStringList() : alertOf(Text::PadWasCovered));
  }
}

// The palm of a hand on a touchpad.
TEST_F(PadHandsTest, ATapBesideTheFieldsMovesNoCursorInTheMiddleOfANumber) {
  platform::TestClock clock;
  const PadControls pad = filledPad(Full);
  QPoint empty(pad.view.width() - 2, 2);
  while (pad.view.childAt(empty)) empty += QPoint(0, 1);
  for (const int rest : {100, 1000}) {
    retype(pad.price(), u"10"_s);
    clock.advance(std::chrono::milliseconds(rest));
    QTest::mouseClick(app.mainFrame().windowHandle(), Qt::LeftButton, {}, pad.view.mapTo(&app.mainFrame(), empty));
    hands::type(u"5"_s);
    EXPECT_EQ(pad.price().value(), rest < 400 ? 105 : 10) << rest;
  }
}

// What is proposed there has not been typed, and is no half of a number.
TEST_F(PadHandsTest, ATapBesideTheFieldsLeavesAProposedQuantityToBeTypedOver) {
  platform::TestClock clock;
  const PadControls pad = filledPad(Full);
  settleTheRest(pad);
  QPoint empty(pad.view.width() - 2, 2);
  while (pad.view.childAt(empty)) empty += QPoint(0, 1);
  focus(pad.price());
  strike(u"41|"_s);
  clock.advance(std::chrono::milliseconds(100));
  QTest::mouseClick(app.mainFrame().windowHandle(), Qt::LeftButton, {}, pad.view.mapTo(&app.mainFrame(), empty));
  hands::type(u"700"_s);
  EXPECT_EQ(pad.quantity().value(), 700);
}

TEST_F(PadHandsTest, AfterARefusalTheKeyboardStandsWhereItCanBeUsed) {
  bindKey("F5", "ORDERBUY");
  gate.answers["ORDERS_CREATE"] = "<ERROR ErrNo='1' ErrDesc='closed'/>";
  const PadControls pad = filledPad(Full);
  settleTheRest(pad);
  click(pad.button("Lock Quantity"));
  strike(u"!"_s);
  settleAll();
  EXPECT_EQ(focused(), &pad.price());
}

TEST_F(PadHandsTest, AKeyOfTheMainWindowThatABoxHasTakenChangesNoOrder) {
  bindKey("F5", "ORDERBUY");
  setOption("HV_KEYSTROKE_WINDOWS", "F12,NEXTORDERBOOK;");
  const PadControls pad = filledPad(Full);
  settleTheRest(pad);
  alerts.answers = false;
  actAtABox([] { strike(u"*"_s); });
  alerts.answers = true;
  settleAll();
  focus(pad.code());
  alerts.take();
  strike(u"!"_s);
  EXPECT_EQ(ordersSent(), 1);
  EXPECT_EQ(alerts.take(), QStringList());
}

// However long they have looked at the price since.
TEST_F(PadHandsTest, ARefusalStandsBesideTheNextOrderOnceThatHasBegun) {
  platform::TestClock clock;
  gate.answers["ORDERS_CREATE"] = "<ERROR ErrNo='1' ErrDesc='no credit'/>";
  for (const bool hasBegunNext : {true, false}) {
    const PadControls pad = filledPad(Full);
    click(buyButton(pad));
    clock.advance(std::chrono::milliseconds(2));
    focus(pad.code());
    if (hasBegunNext) strike(u"5|"_s);
    clock.advance(std::chrono::seconds(3));
    alerts.stoppedUser = false;
    settleAll();
    EXPECT_EQ(alerts.take().join(u'|').contains(u"Buy 00728 500"), hasBegunNext);
    EXPECT_EQ(alerts.stoppedUser, !hasBegunNext);
    closeForGood(pad);
  }
}

TEST_F(PadHandsTest, TheNextCodeIsTypedBeforeTheAnswerToAnOrder) {
  bindKey("F5", "ORDERBUY");
  for (const WindowKind kind : {Full, Long, Quick, WindowKind::OrderInputS1, WindowKind::OrderSimpleInputHKGBuy}) {
    SCOPED_TRACE(int(kind));
    gate.requests.clear();
    const PadControls pad = readyPad(kind, "728");
    hands::hold(Qt::Key_F5, 0);
    ASSERT_EQ(ordersSent(), 1);
    letTimePass(2);
    hands::type(u"941"_s);
    settleAll();
    EXPECT_EQ(pad.code().text().toStdString(), "941");
    EXPECT_EQ(pad.quantity().value(), 0) << "nothing is left of an order that has gone";
    closeForGood(pad);
  }
}

// Price and quantity were typed after the code was asked for, and confirmed in a dialog that opened with its answer.
TEST_F(PadHandsTest, AnOrderThatHasWaitedForItsCodeLeavesThePadOnceItIsAccepted) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "ORDERBUY");
  const PadControls pad = openPad(WindowKind::OrderInputHKG);
  enter(pad.code(), u"728"_s);
  letTimePass(2);
  retype(pad.price(), u"41"_s);
  retype(pad.quantity(), u"500"_s);
  letTimePass(2);
  hands::hold(Qt::Key_F5, 0);
  EXPECT_EQ(ordersSent(), 0);
  inNextDialog([](QWidget& dialog) {
    const platform::Turn user(platform::Turn::User);
    static_cast<QDialog&>(dialog).accept();
  });
  settleAll();
  EXPECT_TRUE(ordered(R"(Qty="500" Price="41.0000")"));
  EXPECT_EQ(pad.code().text().toStdString(), "");
  EXPECT_EQ(pad.quantity().value(), 0);
}

TEST_F(PadHandsTest, APriceKeyRightAfterTheCodeShowsWhatTheCodeHasFilledIn) {
  bindKey("F5", "BBESTASKSEND");
  for (const int time : {1, 2}) {  // from then on the code is known
    SCOPED_TRACE(time);
    gate.requests.clear();
    const PadControls pad = openPad(WindowKind::OrderInputHKG);
    pad.quantity().SetValue(7);  // of another instrument
    focus(pad.code());
    hands::type(u"728"_s);
    const auto press = [this] {
      hands::hold(Qt::Key_F5, 0);
      settleAll();
    };
    EXPECT_EQ(confirm(true, press), 1);
    EXPECT_EQ(alerts.take().join(u'|').toStdString(), "");
    EXPECT_TRUE(ordered(R"(Qty="500" Price="41.3000")"));
    closeForGood(pad);
  }
}

TEST_F(PadHandsTest, APriceKeyRightAfterTheCodeSendsAtOnceWhenItAloneFillsThePad) {
  own2500Shares();
  const struct {
    const char *word, *order;
    bool locksQuantity;
  } cases[] = {{"BBESTASKSEND", R"(BuySell="B" Qty="1000" Price="41.3000")", true},  // the code is new
               {"BBESTASKSEND", R"(BuySell="B" Qty="1000" Price="41.3000")", true},
               {"SHBESTBIDSEND", R"(BuySell="S" Qty="2500" Price="41.2000")", false}};
  for (const auto& c : cases) {
    bindKey("F5", c.word);
    const PadControls pad = openPad(WindowKind::OrderInputHKG);
    retype(pad.price(), u"9"_s);  // of another instrument
    retype(pad.quantity(), u"1000"_s);
    if (c.locksQuantity) click(pad.button("Lock Quantity"));
    focus(pad.code());
    hands::type(u"728"_s);
    hands::hold(Qt::Key_F5, 0);
    settleAll();
    EXPECT_EQ(alerts.take().join(u'|').toStdString(), "") << c.word;
    EXPECT_TRUE(ordered(c.order)) << c.word;
    gate.requests.clear();
    closeForGood(pad);
  }
}

TEST_F(PadHandsTest, TheNextOrderIsTypedWhileAPriceKeyWaitsForItsPrice) {
  bindKey("F5", "BBESTASKSEND");
  for (const WindowKind kind : {Full, Quick, WindowKind::OrderInputS2, WindowKind::OrderSimpleInputHKGBuy}) {
    SCOPED_TRACE(int(kind));
    gate.requests.clear();
    const PadControls pad = readyPad(kind, "728");
    letTimePass(2);
    hands::hold(Qt::Key_F5, 0);
    letTimePass(2);
    hands::type(u"914"_s);
    hands::hold(Qt::Key_Tab, 0);
    settleAll();
    EXPECT_EQ(alerts.take().join(u'|').toStdString(), "");
    EXPECT_TRUE(ordered(R"(Symbol="00728" BuySell="B" Qty="1000" Price="41.3000")"));
    EXPECT_EQ(pad.code().text().toStdString(), "00914");
    closeForGood(pad);
  }
}

TEST_F(PadHandsTest, TheOrderAfterAPriceKeyMayBeForTheOtherSide) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F5,BBESTASKSEND;F6,ORDERSELL;");
  const PadControls pad = readyPad(Full, "728");
  letTimePass(2);
  hands::hold(Qt::Key_F5, 0);
  letTimePass(2);
  hands::type(u"728"_s);
  hands::hold(Qt::Key_Tab, 0);
  retype(pad.price(), u"41.5"_s);
  retype(pad.quantity(), u"500"_s);
  hands::hold(Qt::Key_F6, 0);
  settleAll();
  EXPECT_EQ(alerts.take().join(u'|').toStdString(), "");
  EXPECT_EQ(ordersSent(), 2);
  EXPECT_TRUE(
      gate.requests.filter(u"ORDERS_CREATE"_s).join(u' ').contains(uR"(BuySell="S" Qty="500" Price="41.5000")"_s));
}

// The price may have moved since the first press.
TEST_F(PadHandsTest, APriceKeyPressedAgainBeforeItsOrderIsAnsweredMeansTheSameOrder) {
  bindKey("F5", "BBESTASKSEND");
  readyPad(Full, "728");
  sent();
  const auto pressTwice = [&] {
    for (int i = 0; i < 2; ++i) {
      letTimePass(2);
      hands::hold(Qt::Key_F5, 0);
    }
    return sent();
  };
  EXPECT_EQ(pressTwice(), QStringList("SYMBOL_GET_MARKETPRICE"));
  hands::byItself([&] { app.m_router.OnApiReplyMessage(gate.takeAnswer()); });
  settle();
  EXPECT_EQ(pressTwice(), QStringList("ORDERS_CREATE")) << "which has no answer yet";
}

TEST_F(PadHandsTest, AnImpatientHandPlacesAnOrderThatStaysInThePadOnce) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F4,BBESTASKSEND;F5,ORDERBUY;");
  pressOnForAnOrderThatStays(Full, "728", [this](const PadControls& pad) { click(buyButton(pad)); });
  pressOnForAnOrderThatStays(Full, "728", [](const PadControls&) { hands::hold(Qt::Key_F5, 0); });
  pressOnForAnOrderThatStays(Full, "728", [](const PadControls&) { hands::hold(Qt::Key_F4, 0); });
}

TEST_F(GlobalPadHandsTest, AnImpatientHandPlacesAnOrderThatStaysInThePadOnce) {
  bindGlobalKey("F5", "ORDERBUY");
  pressOnForAnOrderThatStays(WindowKind::OrderInputGlobal, "acrn",
                             [](const PadControls&) { hands::hold(Qt::Key_F5, 0); });
}

TEST_F(PadHandsTest, TheSameOrderIsAskedForWhileItIsNotKnownWhatBecameOfTheFirst) {
  platform::TestClock clock;
  const PadControls pad = readyPad(Full, "728");
  placeWithoutAnswer(pad, clock);
  EXPECT_EQ(alerts.take(), alertOf(Text::OrderOverdue));
  alerts.confirms = false;
  for (const auto& [confirmations, level] : {std::pair("NNN", 0), {"YNN", 0}, {"NNN", 2}}) {
    setOption("HV_OPT_CONFIRM_FLAG", confirmations);
    app.m_nUserLevel = level;
    click(buyButton(pad));
    EXPECT_EQ(alerts.take(), QStringList(u"Buy 00728 1,000\n"_s + textOf(Text::SameOrderOnItsWay)));
    EXPECT_EQ(ordersSent(), 1) << confirmations << level;
  }
  alerts.confirms = true;
  click(buyButton(pad));
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(PadHandsTest, AnOrderInDoubtIsAskedForAlsoAfterAnotherOneAndInAnotherPad) {
  platform::TestClock clock;
  const PadControls pad = readyPad(Full, "728");
  placeWithoutAnswer(pad, clock);
  alerts.take();
  retype(pad.quantity(), u"500"_s);
  click(buyButton(pad));
  settleAll();
  ASSERT_EQ(ordersSent(), 2);
  alerts.take();
  alerts.confirms = false;
  for (const WindowKind kind : {Full, WindowKind::OrderSimpleInputHKGBuy}) {
    click(buyButton(readyPad(kind, "728")));
    EXPECT_EQ(alerts.take(), QStringList(u"Buy 00728 1,000\n"_s + textOf(Text::SameOrderOnItsWay)));
  }
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(PadHandsTest, AnOrderThatTheBookShowsIsNotInDoubtWithoutAnAnswer) {
  const QByteArray placed =
      "<ANSWERS><ROW OrderNo='9' Exchange='HKG' Symbol='00728' Side='B' OrderQty='1000' Status='301'/></ANSWERS>";
  const PadControls pad = readyPad(Full, "728");
  platform::TestClock clock;
  click(buyButton(pad));
  gate.forgetAnswers();
  file("ORDERS_LISTBYACCOUNTID", placed);
  clock.advance(std::chrono::seconds(11));
  settle();
  EXPECT_EQ(alerts.take(), QStringList());
  click(buyButton(pad));
  EXPECT_EQ(ordersSent(), 1) << "it has left the pad, as after an answer";
  click(buyButton(readyPad(Full, "728")));
  EXPECT_EQ(alerts.take(), QStringList());
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(PadHandsTest, AnOrderIsInDoubtUntilTheBookShowsIt) {
  platform::TestClock clock;
  placeWithoutAnswer(readyPad(Full, "728"), clock);
  alerts.take();
  file("ORDERS_LISTBYACCOUNTID",
       "<ANSWERS><ROW OrderNo='9' Exchange='HKG' Symbol='00728' Side='B' OrderQty='1000' Status='402'/></ANSWERS>");
  click(buyButton(readyPad(Full, "728")));
  EXPECT_EQ(alerts.take(), QStringList()) << "the user has cancelled it";
  EXPECT_EQ(ordersSent(), 2);
}

// The price has come, and the order is about to leave.
TEST_F(PadHandsTest, TheNextCodeMayBeginBetweenThePriceOfAKeyAndItsOrder) {
  bindKey("F5", "BBESTASKSEND");
  const PadControls pad = readyPad(Full, "728");
  letTimePass(2);
  hands::hold(Qt::Key_F5, 0);
  letTimePass(2);
  hands::byItself([&] { app.m_router.OnApiReplyMessage(gate.takeAnswer()); });
  hands::type(u"9"_s);
  settleAll();
  hands::type(u"14"_s);
  EXPECT_EQ(ordersSent(), 1);
  EXPECT_TRUE(ordered(R"(Symbol="00728" BuySell="B" Qty="1000" Price="41.3000")"));
  EXPECT_EQ(pad.code().text().toStdString(), "914");
  EXPECT_EQ(pad.quantity().value(), 0);
}

TEST_F(PadHandsTest, AnOrderWhosePriceComesWhileAnotherOneIsAskedAboutIsAskedAboutNext) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "SBESTBIDSEND");
  const PadControls pad = readyPad(Quick, "728");
  hands::hold(Qt::Key_F5, 0);
  inNextDialog([&](QWidget& dialog) {
    settleAll();
    inNextDialog([](QWidget& next) { static_cast<QDialog&>(next).accept(); });
    dialog.close();
  });
  click(buyButton(pad));
  settleAll();
  EXPECT_EQ(alerts.take(), QStringList());
  EXPECT_EQ(ordersSent(), 1);
  EXPECT_TRUE(ordered(R"(BuySell="S" Qty="1000" Price="41.2000")"));
}

TEST_F(PadHandsTest, TheSameOrderEnteredAnewIsAskedForWhileTheFirstHasNoAnswer) {
  const PadControls pad = readyPad(Full, "728");
  const auto place = [&] {
    click(buyButton(pad));
    settle();
    return alerts.take().size();
  };
  EXPECT_EQ(place(), 0);
  EXPECT_EQ(place(), 0) << "an impatient second press";
  EXPECT_EQ(ordersSent(), 1);
  letTimePass(600);
  enter(pad.code(), u"728"_s);
  retype(pad.price(), u"41.25"_s);
  retype(pad.quantity(), u"1000"_s);
  EXPECT_EQ(place(), 1);
  EXPECT_EQ(ordersSent(), 2);
}

TEST_F(PadHandsTest, AnotherClickOnTheSamePriceIsAnotherOrderWhileTheFirstHasNoAnswer) {
  for (const bool ordersAtOnce : {true, false}) {
    SCOPED_TRACE(ordersAtOnce);
    const PadControls pad = readyPad(Full, "728");
    click(pad.button("Clear"));
    const int before = ordersSent();
    const auto clickPrice = [&] {
      pad.view.FillOrder({.exchange = u"HKG"_s, .symbol = u"00728"_s, .price = 41, .side = BuySide});
      letTimePass(600);
    };
    clickPrice();
    click(buyButton(pad));
    letTimePass(600);
    clickPrice();
    if (!ordersAtOnce) settleAll();
    EXPECT_EQ(pad.code().text(), "00728") << "the answer to the first leaves the second alone";
    click(buyButton(pad));
    settle();
    EXPECT_EQ(alerts.take().size(), ordersAtOnce ? 1 : 0) << "whether it is another one";
    settleAll();
    EXPECT_EQ(ordersSent() - before, 2);
    closeForGood(pad);
  }
}

TEST_F(PadHandsTest, ALateAnswerUndoesNothingThatWasChosenSince) {
  own2500Shares();
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='15500'/>";
  gate.answers["SYMBOL_GET_MARKETPRICE"] = "<ANSWER Symbol='00728' Exchange='HKG' Nominal='42' Bid='42' Ask='42.05'/>";
  const auto clickPrice = [](const PadControls& pad) {
    pad.view.FillOrder({.exchange = u"HKG"_s, .symbol = u"00728"_s, .price = 41, .side = BuySide});
  };
  const auto clear = [this](const PadControls& pad) {
    click(pad.button("Clear"));
    enter(pad.code(), "728");
  };
  const struct {
    const char* word;
    std::function<void(const PadControls&)> next;
    double quantity, price;
  } cases[] = {{"MAXB", [this](const PadControls& pad) { click(pad.button("Max S")); }, 2500, 41.25},
               {"MAXB", clickPrice, 1000, 41},
               {"MAXB", clear, 500, 41.25},
               {"BBESTASK", clickPrice, 1000, 41}};
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    const PadControls pad = readyPad(WindowKind::OrderInputHKG, "728");
    bindKey("F5", c.word);
    focus(pad.price());
    hands::hold(Qt::Key_F5, 0);
    letTimePass(600);
    c.next(pad);
    settleAll();
    EXPECT_EQ(pad.quantity().value(), c.quantity);
    EXPECT_EQ(pad.price().value(), c.price);
    closeForGood(pad);
  }
}

TEST_F(PadHandsTest, TheLargestQuantityIsFoundRightAfterTheCode) {
  own2500Shares();
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='15500'/>";
  using enum WindowKind;
  const struct {
    WindowKind kind;
    const char* word;
    double quantity;
  } cases[] = {{OrderInputHKG, "MAXB", 15500},          {OrderInputHKG, "MAXS", 2500},
               {OrderSimpleInputHKGBuy, "MAXB", 15500}, {OrderSimpleInputHKGSell, "MAXS", 2500},
               {OrderInputS2, "STLMAXB", 31000},        {OrderInputS2, "STL12MAXS", 1000}};
  for (const bool hasTypedOne : {false, true}) {
    for (const auto& c : cases) {
      SCOPED_TRACE(c.word + std::to_string(int(c.kind)) + (hasTypedOne ? " in place of a typed one" : ""));
      bindKey("F5", c.word);
      const PadControls pad = openPad(c.kind);
      focus(pad.code());
      hands::type(u"00728"_s);
      letTimePass(2);
      if (hasTypedOne) retype(pad.quantity(), u"7"_s);
      letTimePass(2);
      hands::hold(Qt::Key_F5, 0);
      settleAll();
      EXPECT_EQ(pad.quantity().value(), c.quantity);
      if (c.kind == OrderInputS2) {
        EXPECT_TRUE(pad.quantity().hasFocus()) << "the next digits are for the quantity";
      }
      closeForGood(pad);
    }
  }
}

TEST_F(PadHandsTest, AnOrderForTheLargestQuantityLeavesWithThatAndNotWithTheOneBefore) {
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='15500'/>";
  for (const WindowKind kind : {Full, WindowKind::OrderSimpleInputHKGBuy}) {
    SCOPED_TRACE(int(kind));
    gate.requests.clear();
    const PadControls pad = readyPad(kind, "728");
    letTimePass(2);
    click(pad.button("Max B"));
    click(buyButton(pad));
    EXPECT_EQ(ordersSent(), 0);
    settleAll();
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_TRUE(ordered(R"(Qty="15500")"));

    enter(pad.code(), u"728"_s);
    settleAll();
    letTimePass(2);
    click(pad.button("Max B"));
    letTimePass(2);
    retype(pad.quantity(), u"500"_s);
    click(buyButton(pad));
    EXPECT_TRUE(ordered(R"(Qty="500")")) << "who types another one awaits none";
    settleAll();
    closeForGood(pad);
  }
}

TEST_F(PadHandsTest, APriceKeyWaitsForTheLargestQuantity) {
  own2500Shares();
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='15500'/>";
  setOption("HV_KEYSTROKE_ORDERENTRY",
            "F2,BBESTASKSEND;F3,SBESTBIDSEND;F4,MAXB;F5,MAXS;F6,STLMAXB;F7,STLMAXS;F8,ORDERCLEAR;");
  using enum WindowKind;
  const struct {
    WindowKind kind;
    Qt::Key most, sends;
    const char* order;
  } cases[] = {{OrderInputHKG, Qt::Key_F4, Qt::Key_F2, R"(BuySell="B" Qty="15500" Price="41.3000")"},
               {OrderInputHKG, Qt::Key_F5, Qt::Key_F3, R"(BuySell="S" Qty="2500" Price="41.2000")"},
               {OrderSimpleInputHKGBuy, Qt::Key_F4, Qt::Key_F2, R"(BuySell="B" Qty="15500" Price="41.3000")"},
               {OrderInputS2, Qt::Key_F6, Qt::Key_F2, R"(BuySell="B" Qty="31000" Price="41.3000")"}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.order + std::to_string(int(c.kind)));
    gate.requests.clear();
    const PadControls pad = openPad(c.kind);
    enter(pad.code(), u"728"_s);
    for (const Qt::Key key : {c.most, c.sends}) {
      letTimePass(2);
      hands::hold(key, 0);
    }
    EXPECT_EQ(ordersSent(), 0);
    settleAll();
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_TRUE(ordered(c.order));
    closeForGood(pad);
  }
}

TEST_F(PadHandsTest, TheConfirmationOfAPriceKeyShowsTheLargestQuantityThatHasComeMeanwhile) {
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='15500'/>";
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  setOption("HV_KEYSTROKE_ORDERENTRY", "F2,BBESTASKSEND;F4,MAXB;");
  readyPad(Full, "728");
  for (const Qt::Key key : {Qt::Key_F4, Qt::Key_F2}) {
    letTimePass(2);
    hands::hold(key, 0);
  }
  inNextDialog([](QWidget& confirmation) { static_cast<QDialog&>(confirmation).accept(); });
  settleAll();
  EXPECT_TRUE(ordered(R"(Qty="15500" Price="41.3000")"));
}

TEST_F(PadHandsTest, APriceKeyWorksAlsoWhenThePriceComesBeforeItsInstrument) {
  gate.answers["ORDERS_MAXQTYTOBUY"] = "<ANSWER MaxQty='15500'/>";
  setOption("HV_KEYSTROKE_ORDERENTRY", "F4,MAXB;F5,BBESTASK;");
  const PadControls pad = openPad(WindowKind::OrderInputHKG);
  focus(pad.code());
  hands::type(u"728"_s);
  hands::hold(Qt::Key_F4, 0);
  hands::hold(Qt::Key_F5, 0);
  const CApiReplyData instrument = gate.takeAnswer();
  ASSERT_EQ(instrument.API, "SYMBOL_LISTSINGLE");
  answerAll();
  settle();
  hands::byItself([&] { app.m_router.OnApiReplyMessage(instrument); });
  settleAll();
  EXPECT_EQ(pad.price().value(), 41.3);
  EXPECT_EQ(pad.quantity().value(), 15500) << "the key before it";
}

TEST_F(PadHandsTest, AConfirmationWaitsWhileTheNextOrderIsTyped) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "ORDERBUY");
  for (const auto& [field, typed] : {std::pair{Quantity, u"2"_s}, {Symbol, u"5"_s}, {Price, u""_s}}) {
    gate.requests.clear();
    const PadControls pad = openPad(WindowKind::OrderInputHKG);
    focus(pad.code());
    hands::type(u"728"_s);
    hands::hold(Qt::Key_F5, 0);
    EXPECT_EQ(alerts.take(), QStringList());
    letTimePass(2);
    typed.isEmpty() ? click(pad.field<QLineEdit>(field)) : retype(pad.field<QLineEdit>(field), typed);
    const QString begun = pad.field<QLineEdit>(field).text();
    EXPECT_EQ(confirm(true, [this] { settleAll(); }), 0);
    const auto handRests = [this] {
      platform::Application::hand().forget();
      settleAll();
    };
    EXPECT_EQ(confirm(true, handRests), 1);
    EXPECT_EQ(alerts.take().join(u'|').toStdString(), "");
    EXPECT_TRUE(ordered(R"(Symbol="00728" BuySell="B" Qty="500" Price="41.2500")"));
    EXPECT_EQ(pad.field<QLineEdit>(field).text(), begun);
    EXPECT_EQ(focused(), &pad.field<QLineEdit>(field));
    closeForGood(pad);
  }
}

TEST_F(PadHandsTest, AnOrderWhoseKeysAConfirmationHasTakenIsShownItself) {
  setOption("HV_OPT_CONFIRM_FLAG", "NNN");
  setOption("HV_KEYSTROKE_ORDERENTRY", "F2,BBESTASKSEND;F5,ORDERBUY;");
  const PadControls pad = readyPad(Full, "728");
  click(pad.button("Lock Symbol"));
  pad.view.missClick();  // so that this order is shown first
  hands::hold(Qt::Key_F2, 0);
  letTimePass(2);
  retype(pad.price(), u"41.2"_s);
  retype(pad.quantity(), u"2000"_s);
  press(Qt::Key_Tab);
  const auto handGoesElsewhere = [&] {
    moveMouseAway();
    settleAll();
  };
  EXPECT_EQ(confirm(true, handGoesElsewhere), 0) << "it would come under the mouse";
  inNextDialog([](QWidget& confirmation) {
    confirmation.activateWindow();
    ASSERT_TRUE(waitFor([&] { return QGuiApplication::focusWindow() == confirmation.window()->windowHandle(); }));
    hands::type(u"1"_s);
    const platform::Turn user(platform::Turn::User);
    static_cast<QDialog&>(confirmation).accept();
  });
  platform::Application::hand().forget();
  settleAll();
  EXPECT_EQ(ordersSent(), 1);
  focus(pad.quantity());
  EXPECT_EQ(confirm(false, [&] { hands::hold(Qt::Key_F5, 0); }), 1);
  EXPECT_EQ(alerts.take().join(u'|').toStdString(), "");
  EXPECT_EQ(ordersSent(), 1);
}

TEST_F(PadHandsTest, AKeyThatBuysAsksForTheSideThatIsMissing) {
  for (const char* word : {"ORDERBUY", "ORDERSELL", "ORDSUBMIT"}) {
    bindKey("F5", word);
    const PadControls pad = openPad(WindowKind::OrderInputLongHKG);
    enter(pad.code(), u"728"_s);
    settleAll();
    hands::hold(Qt::Key_F5, 0);
    EXPECT_EQ(alerts.take(), alertOf(Text::FillInSide)) << word;
    EXPECT_EQ(focused(), pad.view.editorOf(Side)) << word;
    close(pad);
  }
  EXPECT_EQ(ordersSent(), 0);
}

TEST_F(PadHandsTest, WhatAKnownCodeFillsInIsSeenBeforeItsOrderLeaves) {
  bindKey("F5", "ORDERBUY");
  for (const WindowKind kind : kHongKongPads) {
    if (kind == Oco) continue;  // its trigger is typed after the code
    for (const bool byKey : {true, false}) {
      SCOPED_TRACE(testing::Message() << int(kind) << (byKey ? " by key" : " by click"));
      const PadControls pad = readyPad(kind, "728");
      const bool hasKey = pad.view.keys().knows(u"ORDERBUY"_s);
      const auto buy = [&] { byKey&& hasKey ? hands::hold(Qt::Key_F5, 0) : click(buyButton(pad)); };
      pad.view.ClearPad();
      settleTheRest(pad);
      gate.requests.clear();
      focus(pad.code());
      hands::type(u"728"_s);
      const auto buyAndWait = [&] {
        buy();
        settleAll();
      };
      EXPECT_EQ(confirm(true, buyAndWait), 1);
      EXPECT_EQ(alerts.take().join(u'|').toStdString(), "");
      EXPECT_TRUE(ordered(R"(Qty="500" Price="41.2500")"));
      settleAll();
      closeForGood(pad);
    }
  }
}

TEST_F(PadHandsTest, AnOrderLeavesAtOnceWhenOnlyItsCodeIsNew) {
  bindKey("F5", "ORDERBUY");
  for (const bool byKey : {true, false}) {
    const PadControls pad = readyPad(Full, "728");
    click(pad.button("Lock Price"));
    click(pad.button("Lock Quantity"));
    pad.view.ClearPad();
    gate.requests.clear();
    focus(pad.code());
    hands::type(u"728"_s);
    byKey ? hands::hold(Qt::Key_F5, 0) : click(buyButton(pad));
    EXPECT_EQ(alerts.take(), QStringList());
    EXPECT_TRUE(ordered(R"(Qty="1000" Price="41.2500")")) << byKey;
    settleAll();
    close(pad);
  }
}

TEST_F(PadHandsTest, AnotherLanguageAndAReconnectionChangeNoOrder) {
  for (const WindowKind kind : kHongKongPads) changeLanguage(kind, "728");
}

TEST_F(GlobalPadHandsTest, AnotherLanguageAndAReconnectionChangeNoOrder) {
  gate.answers["SYMBOL_LISTSINGLE"].replace("/>", " IsFractionalShare='Y'/>");
  for (const WindowKind kind : kGlobalPads) changeLanguage(kind, "acrn");
}

TEST_F(PadHandsTest, TheAnswerToAnOrderLeavesTheNextOneAlone) {
  bindKey("F5", "BBESTASKSEND");
  const struct {
    const char* answer;
    bool byPriceKey;  // the next one is begun before the order has left
  } cases[] = {{"<ANSWER OrderNo='1'/>", false},
               {"<ANSWER OrderNo='1'/>", true},
               {"<ERRORS><ROW ErrNo='50326'/></ERRORS>", false},
               {"<ERROR ErrNo='1' ErrDesc='no credit'/>", false},
               {"<NONSENSE/>", false}};
  for (const auto& c : cases) {
    gate.answers["ORDERS_CREATE"] = c.answer;
    const PadControls pad = readyPad(Full, "728");
    c.byPriceKey ? press(Qt::Key_F5) : click(buyButton(pad));
    letTimePass(2);
    retype(pad.code(), u"91"_s);
    settleAll();
    app.mainFrame().activateWindow();
    settle();
    EXPECT_EQ(focused(), &pad.code()) << c.answer;
    hands::type(u"4"_s);
    EXPECT_EQ(pad.code().text().toStdString(), "914") << c.answer;
    const QString told = alerts.take().join(u'|');
    const bool isRefused = told.contains(u"no credit");  // and does not read as the refusal of what is typed now
    if (isRefused) {
      EXPECT_TRUE(told.contains(u"Buy 00728 1,000")) << told.toStdString();
    }
    close(pad);
  }
}

TEST_F(PadHandsTest, AnAcceptedOrderLeavesTheKeyboardWhereTheUserHasGone) {
  const PadControls pad = readyPad(Full, "728");
  for (const bool goesOn : {true, false}) {
    letTimePass(2);
    click(buyButton(pad));
    letTimePass(2);
    if (goesOn) click(pad.quantity());
    settleAll();
    EXPECT_EQ(pad.quantity().value(), 0);
    EXPECT_EQ(focused(), goesOn ? &pad.quantity() : &pad.code());
    enter(pad.code(), "728");
    settleAll();
  }
}

TEST_F(PadHandsTest, AnOrderTakesTheKeyboardToTheFieldThatTheUserHasChosenUnlessTheNextCodeIsToBeTyped) {
  setOption("HV_OPT_FOCUS", "FOCQTY");
  for (const bool isLocked : {false, true}) {
    const PadControls pad = filledPad(Full);
    if (isLocked) click(pad.button("Lock Symbol"));
    click(buyButton(pad));
    const QWidget& next = isLocked ? static_cast<QWidget&>(pad.quantity()) : pad.code();
    EXPECT_EQ(focused(), &next) << "before the answer";
    settleAll();
    EXPECT_EQ(focused(), &next);
    closeForGood(pad);
  }
}

// The Enter was meant for a confirmation that has not come. In "Price", the next code would be a price.
TEST_F(PadHandsTest, AnEnterAfterAnOrderLeavesTheKeyboardAtTheNextCode) {
  bindKey("F5", "ORDERBUY");
  const PadControls pad = filledPad(Full);
  strike(u"!|"_s);
  settleAll();
  strike(u"|941"_s);
  EXPECT_EQ(pad.code().text(), "941");
}

// What an order has left in the pad is only its picture.
TEST_F(PadHandsTest, WhateverIsTypedOrClickedAfterAnOrderBeginsTheNextOneInAnEmptyPad) {
  setOption("HV_KEYSTROKE_ORDERENTRY", "F5,ORDERBUY;F7,MAXB;F9,BBESTASK;");
  const std::function<void(const PadControls&)> cases[] = {
      [](auto&) { strike(u"9"_s); },
      [](auto&) { hands::hold(Qt::Key_Tab, 0); },
      [](auto&) { hands::hold(Qt::Key_F7, 0); },
      [](auto&) { hands::hold(Qt::Key_F9, 0); },
      [this](auto& pad) { click(pad.quantity()); },
      [this](auto& pad) { click(pad.button("Max S")); },
      [](auto& pad) { pad.view.FillOrder({.exchange = "HKG", .symbol = "00005", .price = 60, .side = BuySide}); },
  };
  for (const bool isRefused : {false, true}) {
    gate.answers["ORDERS_CREATE"] = isRefused ? "<ERROR ErrNo='1' ErrDesc='closed'/>" : "<ANSWER OrderNo='1'/>";
    for (const auto& goOn : cases) {
      SCOPED_TRACE(&goOn - cases);
      const PadControls pad = filledPad(Full);
      strike(u"!"_s);
      ASSERT_TRUE(saysSending(pad));
      EXPECT_EQ(pad.quantity().value(), 500) << "it may still be refused";
      goOn(pad);
      EXPECT_NE(pad.code().text(), "00728");
      EXPECT_EQ(pad.quantity().value(), 0);
      settleAll();
      EXPECT_NE(pad.code().text(), "00728") << "nor does it come back";
      EXPECT_EQ(alerts.take().join(u'|').contains(u"Buy 00728 500"_s), isRefused);
      closeForGood(pad);
    }
  }
}

TEST_F(PadHandsTest, APriceThatComesLateLeavesTheDigitsThatAreTyped) {
  const PadControls pad = readyPad(Full, "728");
  letTimePass(2);
  click(*pad.view.find<PriceRefresh>()->button);
  letTimePass(2);
  retype(pad.price(), u"4"_s);
  answerAll();
  hands::type(u"1"_s);
  EXPECT_EQ(pad.price().value(), 41);
}

TEST_F(PadHandsTest, AHeldEnterMovesOnOnce) {
  const PadControls pad = readyPad(WindowKind::OrderSimpleInputHKGBuy, "728");
  focus(pad.code());
  hands::hold(Qt::Key_Return, 30);
  EXPECT_EQ(focused(), &pad.price());
  focus(buyButton(pad));
  hands::hold(Qt::Key_Return, 30);
  EXPECT_EQ(ordersSent(), 1);
}

TEST_F(PadHandsTest, AListThatIsLockedByKeyKeepsTheKeyboard) {
  bindKey("F5", "LOCKORDERTYPE");
  const PadControls pad = readyPad(WindowKind::OrderSimpleInputHKGBuy, "728");
  focus(pad.field(OrderType));
  hands::hold(Qt::Key_F5, 0);
  EXPECT_TRUE(pad.view.fields().isLocked(OrderType));
  hands::hold(Qt::Key_Return, 0);
  EXPECT_EQ(ordersSent(), 0);
  EXPECT_NE(focused(), &pad.field(OrderType)) << "Enter still moves on";
}

TEST_F(PadHandsTest, DatesAndTimesAreTypedAsTheyRead) {
  const platform::TestClock clock(QDateTime(QDate(2026, 12, 26), QTime(8, 0)));
  const PadControls pad = readyPad(Full, "728");
  setOption("HV_KEYSTROKE_ORDERENTRY", "9,BBESTASKSEND;0,ORDERCLEAR;2,ORDERCLEAR;");
  click(pad.button(">>>"));
  pad.choose("Good-Till");
  const auto clickIn = [this](QWidget& field) {
    click(field);
    press(Qt::Key_A, Qt::ControlModifier);
  };
  auto& date = pad.field<QDateEdit>(Expiry);
  for (const char* typed : {"2027/03/11", "20270311"}) {
    date.setDate(QDate(2026, 12, 26));
    clickIn(date);
    hands::type(QLatin1String(typed));
    EXPECT_EQ(date.date(), QDate(2027, 3, 11)) << typed;
  }
  auto& time = *pad.view.findChild<TimeEdit*>();
  pad.choose("Time To Send");
  for (const char* typed : {"09:30:00", "093000"}) {
    time.setTime(QTime(22, 15, 7));
    clickIn(time);
    hands::type(QLatin1String(typed));
    EXPECT_EQ(time.time(), QTime(9, 30)) << typed;
  }
  EXPECT_EQ(ordersSent(), 0);
  EXPECT_EQ(pad.code().text().toStdString(), "00728");
}

TEST_F(PadHandsTest, AKeyForTheHoldingSellsNoMoreThanTheLockedQuantity) {
  own2500Shares();
  bindKey("F5", "SHBESTBIDSEND");
  for (const bool goesOn : {false, true}) {
    SCOPED_TRACE(goesOn);
    gate.requests.clear();
    const PadControls pad = readyPad(Full, "728");
    retype(pad.quantity(), u"500"_s);
    click(pad.button("Lock Quantity"));
    letTimePass(2);
    hands::hold(Qt::Key_F5, 0);
    letTimePass(2);
    if (goesOn) hands::type(u"914"_s);  // before the price has come
    settleAll();
    EXPECT_TRUE(ordered(R"(BuySell="S" Qty="500" Price="41.2000")"));
    closeForGood(pad);
  }
}
