// What is typed into a pad, and the fields and keys that take it.
#include "controls/edit/DateEdits.h"
#include "orders/GlobalPadFixture.h"
#include "orders/PadHands.h"
#include "orders/parts/PriceSources.h"
#include "shell/dialogs/CAlertDlg.h"

using namespace Qt::StringLiterals;

namespace {

struct PadTypingTest : PadHands<PadFixture> {
  // On a label, or with the palm of a hand on a touchpad.
  void tapBesideTheFields(const PadControls& pad) {
    QPoint empty(pad.view.width() - 2, 2);
    while (pad.view.childAt(empty)) empty += QPoint(0, 1);
    QTest::mouseClick(app.mainFrame().windowHandle(), Qt::LeftButton, {}, pad.view.mapTo(&app.mainFrame(), empty));
  }
};
using GlobalPadTypingTest = PadHands<GlobalPadFixture>;

}  // namespace

TEST_F(PadTypingTest, AnyExchangeIsChosenByItsLettersOrArrowsAndADigitBeginsTheCode) {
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

TEST_F(PadTypingTest, DatesAndTimesAreTypedAsTheyRead) {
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

TEST_F(PadTypingTest, ANumberTypedAfterADialogReplacesTheOneBefore) {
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
TEST_F(PadTypingTest, ANumberTypedAfterABoxThatCameByItselfReplacesTheOneBefore) {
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

// As on a label. What is typed next would replace the code.
TEST_F(PadTypingTest, AClickBesideTheFieldsLeavesTheKeyboardInItsField) {
  platform::TestClock clock;
  const PadControls pad = filledPad(Full);
  for (const int rest : {100, 5000}) {
    retype(pad.price(), u"10"_s);
    clock.advance(std::chrono::milliseconds(rest));
    tapBesideTheFields(pad);
    hands::type(u"5"_s);
    EXPECT_EQ(pad.price().value(), 105) << rest;
  }
}

// What is proposed there has not been typed, and is no half of a number.
TEST_F(PadTypingTest, ATapBesideTheFieldsLeavesAProposedQuantityToBeTypedOver) {
  platform::TestClock clock;
  const PadControls pad = filledPad(Full);
  settleTheRest(pad);
  focus(pad.price());
  strike(u"41|"_s);
  clock.advance(std::chrono::milliseconds(100));
  tapBesideTheFields(pad);
  hands::type(u"700"_s);
  EXPECT_EQ(pad.quantity().value(), 700);
}

TEST_F(PadTypingTest, APriceThatComesLateLeavesTheDigitsThatAreTyped) {
  const PadControls pad = readyPad(Full, "728");
  letTimePass(2);
  click(*pad.view.find<PriceRefresh>()->button);
  letTimePass(2);
  retype(pad.price(), u"4"_s);
  answerAll();
  hands::type(u"1"_s);
  EXPECT_EQ(pad.price().value(), 41);
}

TEST_F(PadTypingTest, AHeldEnterMovesOnOnce) {
  platform::TestClock clock;
  const PadControls pad = readyPad(WindowKind::OrderSimpleInputHKGBuy, "728");
  focus(pad.code());
  hands::hold(Qt::Key_Return, 30);
  EXPECT_EQ(focused(), &pad.price());
  focus(buyButton(pad));
  hands::hold(Qt::Key_Return, 30);
  EXPECT_EQ(ordersSent(), 1);
}

// xrdp releases a held key before each repeat.
TEST_F(PadTypingTest, AnEnterThatARemoteDesktopHoldsLeadsToTheOrderButtonAndDoesNotPressIt) {
  platform::TestClock clock;
  const PadControls pad = readyPad(WindowKind::OrderSimpleInputHKGBuy, "728");
  focus(pad.code());
  hands::send(QEvent::KeyPress, Qt::Key_Return, {});
  for (int repeat = 0; repeat < 20; ++repeat) {
    clock.advance(std::chrono::milliseconds(repeat ? 33 : 500));
    hands::send(QEvent::KeyRelease, Qt::Key_Return, {});
    hands::send(QEvent::KeyPress, Qt::Key_Return, {});
  }
  hands::send(QEvent::KeyRelease, Qt::Key_Return, {});
  EXPECT_EQ(focused(), &buyButton(pad));
  EXPECT_EQ(ordersSent(), 0);
  clock.advance(std::chrono::milliseconds(100));
  hands::hold(Qt::Key_Return, 0);
  EXPECT_EQ(ordersSent(), 1);
}

TEST_F(PadTypingTest, AListThatIsLockedByKeyKeepsTheKeyboard) {
  bindKey("F5", "LOCKORDERTYPE");
  const PadControls pad = readyPad(WindowKind::OrderSimpleInputHKGBuy, "728");
  focus(pad.field(OrderType));
  hands::hold(Qt::Key_F5, 0);
  EXPECT_TRUE(pad.view.fields().isLocked(OrderType));
  hands::hold(Qt::Key_Return, 0);
  EXPECT_EQ(ordersSent(), 0);
  EXPECT_NE(focused(), &pad.field(OrderType)) << "Enter still moves on";
}

TEST_F(PadTypingTest, AnotherLanguageAndAReconnectionChangeNoOrder) {
  for (const WindowKind kind : kHongKongPads) changeLanguage(kind, "728");
}

TEST_F(GlobalPadTypingTest, AnotherLanguageAndAReconnectionChangeNoOrder) {
  gate.answers["SYMBOL_LISTSINGLE"].replace("/>", " IsFractionalShare='Y'/>");
  for (const WindowKind kind : kGlobalPads) changeLanguage(kind, "acrn");
}
