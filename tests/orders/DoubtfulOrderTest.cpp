// Orders that may not be what the user means: they are shown before they leave.
#include "orders/PadHands.h"
#include "shell/dialogs/CAlertDlg.h"

using namespace Qt::StringLiterals;

namespace {

struct DoubtfulOrderTest : PadHands<PadFixture> {
  // The user does not look up: the box hears what they do.
  void actAtABox(const std::function<void()>& act, platform::Turn::Whose whose = platform::Turn::Others) {
    inNextDialog([&](QWidget& box) {
      awaitKeyboard(box);
      act();
      EXPECT_TRUE(box.isVisible());
      static_cast<QDialog&>(box).reject();
    });
    const platform::Turn turn(whose);
    CAlertDlg::Show(Text::ConnectionBrokenAdvice);
  }
};

}  // namespace

// It may not be what the user means. Their answer settles that, whatever it is.
TEST_F(DoubtfulOrderTest, AnOrderIsShownBeforeItLeavesWhenSomethingHasGoneWrongWithIt) {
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
       [&](Pad pad) { atABox([&] { hands::click(pad.quantity().mapToGlobal(QPoint(2, 2))); }); },
       false},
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
       },
       false},
      {"a check has refused it",
       [&](Pad pad) {
         type(pad.price(), u"41.27!"_s);
         type(pad.price(), u"41.25"_s);
       },
       false},
      {"a code was typed at a button", [&](Pad pad) { type(buyButton(pad), u"914"_s); }, false},
      {"a code was typed at a number", [&](Pad pad) { type(pad.quantity(), u"abc"_s); }, false},
      {"a quantity was typed though it is locked",
       [&](Pad pad) {
         click(pad.button("Lock Quantity"));
         type(pad.quantity(), u"600"_s);
       },
       false},
      {"another price was clicked though it is locked",
       [&](Pad pad) {
         click(pad.button("Lock Price"));
         pad.view.FillOrder({.exchange = "HKG", .symbol = "00728", .price = 41.5, .side = BuySide});
       },
       false},
      {"a quantity was typed without Num Lock",
       [&](Pad pad) {
         focus(pad.quantity());
         for (const Qt::Key key : {Qt::Key_Clear, Qt::Key_Insert, Qt::Key_Insert})
           QTest::keyClick(app.mainFrame().windowHandle(), key, Qt::KeypadModifier);
       },
       false},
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

TEST_F(DoubtfulOrderTest, AKeyOfTheMainWindowThatABoxHasTakenChangesNoOrder) {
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

// The click brings the pad to the top. What counts is what was to be seen before.
TEST_F(DoubtfulOrderTest, AClickOnACoveredPadPlacesNoOrder) {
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

TEST_F(DoubtfulOrderTest, AKeyThatBuysAsksForTheSideThatIsMissing) {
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
