// Confirmations that come some time after the order key, when the user may have gone on.
#include "orders/PadHands.h"
#include "platform/windows/Hand.h"
#include "shell/dialogs/CMessageDlg.h"

using namespace Qt::StringLiterals;

namespace {

struct LateConfirmationTest : PadHands<PadFixture> {
  void moveMouseAway() {
    QMouseEvent move(QEvent::MouseMove, QPointF(), app.mainFrame().mapToGlobal(QPointF(2, 2)), Qt::NoButton, {}, {});
    QApplication::sendEvent(app.mainFrame().menuBar(), &move);
  }
  // The price is left to be proposed.
  PadControls typeBeforeAnyAnswer(const QString& quantity) {
    const PadControls pad = openPad(WindowKind::OrderInputHKG);
    focus(pad.code());
    hands::type(u"728"_s);
    hands::hold(Qt::Key_Tab, 0);
    hands::hold(Qt::Key_Tab, 0);
    hands::type(quantity);
    return pad;
  }
};

}  // namespace

// One press is enough when the user will see the whole order.
TEST_F(LateConfirmationTest, AConfirmationWaitsForWhatTheCodeFillsIn) {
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

TEST_F(LateConfirmationTest, AnEnterThatComesBeforeItsConfirmationLosesNoOrder) {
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
TEST_F(LateConfirmationTest, AConfirmationThatWasAwaitedHearsTheFirstEnter) {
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
      awaitKeyboard(dialog);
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

// The user may have typed a number of lots, or the next code.
TEST_F(LateConfirmationTest, AQuestionAboutAnOddLotNamesItAndEnterKeepsItBack) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "ORDERBUY");
  alerts.answers = false;
  const PadControls pad = typeBeforeAnyAnswer(u"1"_s);
  inNextDialog([&](QWidget& question) {
    awaitKeyboard(question);
    clock.advance(std::chrono::milliseconds(350));
    hands::hold(Qt::Key_Return, 0, "\r");
    EXPECT_FALSE(question.isVisible());
    question.close();
  });
  hands::hold(Qt::Key_F5, 0);
  settleAll();
  EXPECT_EQ(alerts.take(), QStringList{textOf(Text::ConfirmOddLot) + u"\nQuantity: 1\nLot Size: 500"_s});
  EXPECT_EQ(ordersSent(), 0);
  EXPECT_EQ(focused(), &pad.quantity());
}

TEST_F(LateConfirmationTest, TheConfirmationOfAPriceKeyHearsThatEnterUnlessTheNextOrderHasBegun) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "BBESTASKSEND");
  for (const bool hasBegunNext : {false, true}) {
    platform::TestClock clock;
    gate.requests.clear();
    const PadControls pad = openPad(WindowKind::OrderInputHKG);
    enter(pad.code(), u"728"_s);
    settleAll();
    inNextDialog([&](QWidget& dialog) {
      awaitKeyboard(dialog);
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

TEST_F(LateConfirmationTest, AnEnterAfterAClickBesideAConfirmationCounts) {
  platform::TestClock clock;
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "ORDERBUY");
  const PadControls pad = filledPad(Full);
  inNextDialog([&](QWidget& dialog) {
    awaitKeyboard(dialog);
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

TEST_F(LateConfirmationTest, AConfirmationWaitsWhileTheNextOrderIsTyped) {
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

// On a slow line, the user has asked for the end of an older order while this one still waits for its code.
TEST_F(LateConfirmationTest, AConfirmationWaitsForAnOpenQuestion) {
  setOption("HV_OPT_CONFIRM_FLAG", "YNN");
  bindKey("F5", "ORDERBUY");
  alerts.answers = false;
  const PadControls pad = openPad(WindowKind::OrderInputHKG);
  focus(pad.code());
  hands::type(u"728"_s);
  hands::hold(Qt::Key_F5, 0);
  const auto ask = [](const std::function<void(QWidget&)>& answer) {
    inNextDialog([&](QWidget& question) {
      awaitKeyboard(question);
      answer(question);
      question.close();
    });
    const platform::Turn user(platform::Turn::User);
    CMessageDlg::Ask(Text::RequestCancel, Text::ConfirmCancelAll);
  };
  ask([&](QWidget&) {
    EXPECT_EQ(confirm(true, [this] { settleAll(); }), 0);
    ask([](QWidget&) { hands::type(u"2"_s); });
  });
  EXPECT_EQ(confirm(true, [this] { settleAll(); }), 1);
  EXPECT_EQ(ordersSent(), 1);
}

TEST_F(LateConfirmationTest, NoConfirmationComesUpUnderAClickElsewhere) {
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
