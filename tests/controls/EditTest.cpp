#include <gtest/gtest.h>

#include <QApplication>
#include <QCalendarWidget>
#include <QClipboard>
#include <QComboBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QMenu>
#include <QMouseEvent>
#include <QTest>
#include <QVBoxLayout>
#include <QWheelEvent>

#include "controls/edit/CFloatEdit.h"
#include "controls/edit/CKeystrokeEdit.h"
#include "controls/edit/CSymbolEdit.h"
#include "controls/edit/DateEdits.h"
#include "model/storages/CMainStorage.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"
#include "support/FakeModelHost.h"

namespace {

void press(QWidget& w, int key, const QString& text = {}, Qt::KeyboardModifiers modifiers = Qt::NoModifier) {
  QKeyEvent down(QEvent::KeyPress, key, modifiers, text), up(QEvent::KeyRelease, key, modifiers, text);
  QApplication::sendEvent(&w, &down);
  QApplication::sendEvent(&w, &up);
}

void type(QWidget& w, const QString& text) {
  for (const QChar c : text) press(w, c.toUpper().unicode(), c);
}

void click(QWidget& w) {
  const QPointF at(5, 5);
  QMouseEvent down(QEvent::MouseButtonPress, at, w.mapToGlobal(at), Qt::LeftButton, Qt::LeftButton, Qt::NoModifier);
  QMouseEvent up(QEvent::MouseButtonRelease, at, w.mapToGlobal(at), Qt::LeftButton, Qt::NoButton, Qt::NoModifier);
  QApplication::sendEvent(&w, &down);
  QApplication::sendEvent(&w, &up);
}

bool turnWheel(QWidget& w, int delta) {
  QWheelEvent turn({5, 5}, w.mapToGlobal(QPointF(5, 5)), {}, {0, delta}, Qt::NoButton, Qt::NoModifier,
                   Qt::NoScrollPhase, false);
  QApplication::sendEvent(&w, &turn);
  return turn.isAccepted();
}

// Two edits in an active window, so that the focus can go from one to the other.
struct Pad {
  QWidget window;
  CFloatEdit price{&window};
  CSymbolEdit symbol{&window};

  Pad() {
    price.setDecimals(3);
    price.SetValue(41.25);
    window.show();
    window.activateWindow();
    QApplication::processEvents();  // only then it is
    symbol.setFocus();
  }
};

}  // namespace

TEST(CFloatEdit, ClickThenTypeReplacesTheNumber) {
  Pad pad;
  click(pad.price);
  EXPECT_EQ(pad.price.selectedText(), "41.250");
  type(pad.price, "7.5");
  EXPECT_EQ(pad.price.text(), "7.500");
  EXPECT_EQ(pad.price.value(), 7.5);
  EXPECT_EQ(pad.price.cursorPosition(), 3);
  press(pad.price, Qt::Key_Delete);
  press(pad.price, Qt::Key_Backspace);
  EXPECT_EQ(pad.price.text(), "7.000");
}

TEST(CFloatEdit, ListenersReadTheNewNumberOnceAChange) {
  Pad pad;
  std::vector<double> heard, whileTextChanged;
  QObject::connect(&pad.price, &CFloatEdit::valueChanged, [&] { heard.push_back(pad.price.value()); });
  QObject::connect(&pad.price, &QLineEdit::textChanged, [&] { whileTextChanged.push_back(pad.price.value()); });
  click(pad.price);
  type(pad.price, "12x");
  pad.price.SetValue(12);
  EXPECT_EQ(heard, (std::vector<double>{1, 12, 12}));
  EXPECT_EQ(whileTextChanged, (std::vector<double>{1, 12}));
}

TEST(SelectAllEdit, AKeyThatIsHeldWritesOneCharacterAndDeletesMany) {
  Pad pad;
  DateEdit date(&pad.window);
  date.setDate({2026, 12, 30});
  date.show();
  const auto hold = [&pad](int key, const QString& text) {
    for (const bool isRepeat : {false, true, true}) {
      QKeyEvent event(QEvent::KeyPress, key, {}, text, isRepeat);
      QApplication::sendEvent(pad.window.windowHandle(), &event);
    }
  };
  pad.price.setFocus();
  hold(Qt::Key_7, "7");
  date.setFocus();
  date.setSelectedSection(QDateTimeEdit::DaySection);
  hold(Qt::Key_1, "1");
  pad.symbol.setFocus();
  hold(Qt::Key_7, "7");
  EXPECT_EQ(pad.price.value(), 7);
  EXPECT_EQ(pad.symbol.text(), "7");
  EXPECT_EQ(date.date().day(), 1);
  type(pad.symbol, "001234");
  hold(Qt::Key_Backspace, "\b");
  EXPECT_EQ(pad.symbol.text(), "7001");
}

TEST(CFloatEdit, PastesAndCuts) {
  Pad pad;
  QApplication::clipboard()->setText("HKD 1,234.5\n");
  click(pad.price);
  press(pad.price, Qt::Key_V, "\x16", Qt::ControlModifier);
  EXPECT_EQ(pad.price.text(), "1,234.500");

  pad.price.selectAll();
  press(pad.price, Qt::Key_X, "\x18", Qt::ControlModifier);
  EXPECT_EQ(QApplication::clipboard()->text(), "1,234.500");
  EXPECT_EQ(pad.price.text(), "0.000");
  press(pad.price, Qt::Key_Z, "\x1a", Qt::ControlModifier);
  EXPECT_EQ(pad.price.text(), "0.000");  // text and value never part
}

TEST(CFloatEdit, TheMenuOfTheRightButtonPastesANumberInPlaceOfTheOld) {
  Pad pad;
  pad.price.SetValue(500);
  QApplication::clipboard()->setText("HK$1,000\n");
  QContextMenuEvent rightClick(QContextMenuEvent::Mouse, QPoint(5, 5), pad.price.mapToGlobal(QPoint(5, 5)));
  QApplication::sendEvent(&pad.price, &rightClick);
  auto* menu = qobject_cast<QMenu*>(QApplication::activePopupWidget());
  ASSERT_TRUE(menu);
  QTest::mouseClick(menu, Qt::LeftButton, {}, menu->actionGeometry(menu->actions().last()).center());
  EXPECT_EQ(pad.price.value(), 1000);
}

TEST(CFloatEdit, TheDecimalKeyOfAKeypadIsThePointWhateverItWrites) {
  Pad pad;
  click(pad.price);
  type(pad.price, "1000");
  press(pad.price, Qt::Key_Comma, ",", Qt::KeypadModifier);
  type(pad.price, "40");
  EXPECT_EQ(pad.price.value(), 1000.4);
}

// Shift may still be down from switching an input method.
TEST(SelectAllEdit, ADigitKeyWithShiftWritesItsDigitButForADollarBeforeAnAmountAndAPercentageBehindANumber) {
  Pad pad;
  DateEdit date(&pad.window);
  QLineEdit comment(&pad.window);
  for (QWidget* field : std::initializer_list<QWidget*>{&date, &comment}) field->show();
  const auto typeInto = [&](QWidget& field, const QString& text) {
    pad.window.setFocus();
    field.setFocus(Qt::TabFocusReason);  // selects the text
    for (const QChar c : text) {
      const bool isMark = !c.isDigit() && c != u'.';
      QTest::keyClick(pad.window.windowHandle(), Qt::Key(c.unicode()), isMark ? Qt::ShiftModifier : Qt::NoModifier);
    }
  };
  for (const auto& [typed, number] :
       {std::pair("^.77", 6.77), {"%06", 506}, {"$1.8", 41.8}, {"5%", 5}, {"1$.2", 14.2}}) {
    typeInto(pad.price, typed);
    EXPECT_EQ(pad.price.value(), number) << typed;
  }
  pad.price.setDecimals(0);
  pad.price.SetValue(0);
  for (const auto& [typed, number] : {std::pair("$00", 400), {"5%", 5}}) {
    typeInto(pad.price, typed);
    EXPECT_EQ(pad.price.value(), number) << "a quantity begins with no dollar";
  }
  pad.price.setDecimals(2);
  pad.price.setMoney();
  pad.price.SetValue(0);
  for (const auto& [typed, number] : {std::pair("$3.9", 3.9), {"HK$500", 500}, {"5%", 5}}) {
    typeInto(pad.price, typed);
    EXPECT_EQ(pad.price.value(), number) << "an amount of money";
  }
  for (const auto& [typed, code] : {std::pair("&00", "700"), {"$5", "45"}}) {
    typeInto(pad.symbol, typed);
    EXPECT_EQ(pad.symbol.text(), code);
  }
  typeInto(date, "@027");
  EXPECT_EQ(date.date().year(), 2027);
  typeInto(comment, "!1");
  EXPECT_EQ(comment.text(), "!1") << "words have marks";
}

TEST(CFloatEdit, AnAnswerWritesOverWhatWasTypedOnlyWhenItWasAskedForLater) {
  platform::TestClock clock;
  Pad pad;
  clock.advance(std::chrono::seconds(1));
  const auto typed = platform::steadyNow();
  const auto answer = [&](std::chrono::milliseconds askedAt, double price) {
    const platform::Turn others(platform::Turn::Others, askedAt);
    pad.price.SetValue(price);
    return pad.price.value();
  };
  EXPECT_EQ(answer({}, 40), 40) << "the user has not been there";
  pad.price.setFocus();
  type(pad.price, "7");
  EXPECT_EQ(answer({}, 9), 7);
  EXPECT_EQ(answer(typed - std::chrono::milliseconds(1), 9), 7);
  EXPECT_EQ(answer(typed, 9), 9);
}

TEST(CFloatEdit, ReadOnlyStaysAsItIs) {
  Pad pad;
  pad.price.setReadOnly(true);
  pad.price.setFocus(Qt::TabFocusReason);
  EXPECT_FALSE(pad.price.hasSelectedText());
  click(pad.price);
  EXPECT_TRUE(pad.price.hasSelectedText());
  type(pad.price, "5-");
  press(pad.price, Qt::Key_Delete);
  press(pad.price, Qt::Key_V, "\x16", Qt::ControlModifier);
  press(pad.price, Qt::Key_X, "\x18", Qt::ControlModifier);
  EXPECT_EQ(pad.price.text(), "41.250");
}

TEST(CFloatEdit, DeleteAsAHotkeyLeavesTheNumber) {
  FakeModelHost host;
  CMainStorage model;
  model.options.SaveHkKeystrokes({"", "", "Delete,CANCEL;", "", "", ""});
  Pad pad;
  pad.price.setFocus();
  press(pad.price, Qt::Key_Delete);
  EXPECT_EQ(pad.price.text(), "41.250");
  pad.price.setZone(Zone::Global);
  press(pad.price, Qt::Key_Delete);
  EXPECT_EQ(pad.price.text(), "0.000");
}

TEST(CFloatEdit, WheelStepsOnlyWhereTheFocusIs) {
  Pad pad;
  int steps = 0;
  EXPECT_FALSE(turnWheel(pad.price, 120));
  QObject::connect(&pad.price, &CFloatEdit::wheelTurned, [&](int notches) { steps += notches; });
  EXPECT_FALSE(turnWheel(pad.price, 120));
  pad.price.setFocus();
  for (int i = 0; i < 4; ++i) EXPECT_TRUE(turnWheel(pad.price, 40));  // a touch pad sends parts of a notch
  turnWheel(pad.price, -240);
  EXPECT_EQ(steps, -1);
}

TEST(DateEdit, RollingPastChangesNothing) {
  Pad pad;
  DateEdit date(&pad.window);
  date.setDate({2026, 12, 31});
  date.show();
  EXPECT_FALSE(turnWheel(date, 120));
  EXPECT_EQ(date.text(), "2026/12/31");
  date.setFocus();
  turnWheel(date, -120);
  EXPECT_EQ(date.text(), "2025/12/31");
}

TEST(CSymbolEdit, FocusAndClickSelectAll) {
  Pad pad;
  pad.symbol.setText("00728");
  pad.price.setFocus();
  pad.symbol.setFocus(Qt::TabFocusReason);
  EXPECT_EQ(pad.symbol.selectedText(), "00728");
  press(pad.symbol, Qt::Key_Right);
  EXPECT_FALSE(pad.symbol.hasSelectedText());
  click(pad.symbol);
  type(pad.symbol, "5");
  EXPECT_EQ(pad.symbol.text(), "5");
  for (const Qt::FocusReason back : {Qt::PopupFocusReason, Qt::ActiveWindowFocusReason}) {
    for (const bool isSelected : {false, true}) {
      isSelected ? pad.symbol.selectAll() : pad.symbol.deselect();
      pad.price.setFocus(back);
      pad.symbol.setFocus(back);
      EXPECT_EQ(pad.symbol.hasSelectedText(), isSelected) << back << ": the next digit replaces what is selected";
    }
  }
}

TEST(CKeystrokeEdit, ShowsTheKeyThatIsPressed) {
  const struct {
    int key;
    Qt::KeyboardModifiers held;
    const char* shown;  // null: the field stays as it was
  } cases[] = {
      {Qt::Key_A, Qt::NoModifier, "A"},
      {Qt::Key_Tab, Qt::NoModifier, nullptr},
      {Qt::Key_Backtab, Qt::ShiftModifier, nullptr},
      {Qt::Key_Tab, Qt::ControlModifier, "Ctrl+Tab"},
      {Qt::Key_Escape, Qt::NoModifier, "Esc"},
      {Qt::Key_Return, Qt::NoModifier, "Enter"},
      {Qt::Key_5, Qt::KeypadModifier, nullptr},
      {Qt::Key_5, Qt::KeypadModifier | Qt::ControlModifier, "Ctrl+Num 5"},
      {Qt::Key_Plus, Qt::KeypadModifier, "Num +"},
      {Qt::Key_F1, Qt::ControlModifier | Qt::AltModifier, "Ctrl+Alt+F1"},
      {Qt::Key_Control, Qt::ControlModifier | Qt::ShiftModifier, nullptr},  // no key alone runs a hotkey by itself
      {Qt::Key_Semicolon, Qt::NoModifier, ";"},
      {Qt::Key_Semicolon, Qt::ControlModifier, nullptr},  // would be stored as ";" alone
      {Qt::Key_Colon, Qt::ShiftModifier, nullptr},
      {Qt::Key_Print, Qt::NoModifier, nullptr},
      {Qt::Key_VolumeUp, Qt::NoModifier, nullptr},
  };
  for (const auto& c : cases) {
    Pad pad;
    CKeystrokeEdit edit(&pad.window);
    edit.show();
    edit.setFocus();
    edit.SetKeystroke("F12");
    press(edit, c.key, "x", c.held);
    EXPECT_EQ(edit.text().toStdString(), c.shown ? c.shown : "F12") << c.key;
    EXPECT_EQ(edit.GetKeystroke(), edit.text());
    const bool movesOn = c.key == Qt::Key_Backtab || (c.key == Qt::Key_Tab && !c.held);
    EXPECT_EQ(edit.hasFocus(), !movesOn) << "there is no other way out by keyboard";
  }
}

TEST(CKeystrokeEdit, TellsOfANewKeyWhileItStillKnowsTheOldOne) {
  CKeystrokeEdit edit;
  edit.SetKeystroke("F2");
  QStringList heard;
  QObject::connect(&edit, &QLineEdit::textChanged,
                   [&](const QString& now) { heard << edit.GetKeystroke() + '>' + now; });
  press(edit, Qt::Key_F3);
  press(edit, Qt::Key_F3);
  press(edit, Qt::Key_B, "B", Qt::ShiftModifier);
  EXPECT_EQ(heard, (QStringList{"F2>F3", "F3>Shift+B"}));
}

TEST(FloatEditWithoutDecimals, DropsDigitsBehindAPointUntilTheCaretMoves) {
  CFloatEdit quantity;
  quantity.setDecimals(0);
  quantity.SetValue(0);
  QTest::keyClicks(&quantity, "1000.00");
  EXPECT_EQ(quantity.value(), 1000);
  QTest::keyClick(&quantity, Qt::Key_Home);
  QTest::keyClicks(&quantity, "2");
  EXPECT_EQ(quantity.value(), 21000);
}

TEST(DateEdit, WhatIsProposedMovesOnWithTheDayAndWhatTheUserHasChosenStays) {
  const QDate newYearsEve(2026, 12, 31), newYear(2027, 1, 1);
  const struct {
    const char* typed;
    const char* shown;
    QDate allowed;
  } cases[] = {{"", "2027/01/01", newYear},
               {"2027/01/05", "2027/01/05", {2027, 1, 5}},
               {"2026/12/30", "2026/12/30", {}},
               {"2027/0", "2027/0/31", {}}};
  for (const auto& c : cases) {
    QDate today = newYearsEve;
    DateEdit edit;
    edit.offerDays([&] { return DayChoice{today, today, today.addDays(9)}; });
    edit.show();
    edit.setSelectedSection(QDateTimeEdit::YearSection);
    QTest::keyClicks(&edit, c.typed);
    today = newYear;
    edit.followMarketDay();
    EXPECT_EQ(edit.text(), c.shown) << c.typed;
    EXPECT_EQ(edit.allowedDate(), c.allowed) << c.typed;
  }
}

TEST(DateEdit, OneTabLeadsToItsFirstPartAndOneAway) {
  QWidget form;
  auto* column = new QVBoxLayout(&form);
  auto* date = new DateEdit;
  QWidget* const fields[] = {new QLineEdit, date, new TimeEdit, new QLineEdit};
  for (QWidget* field : fields) column->addWidget(field);
  form.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&form));
  fields[0]->setFocus();
  for (const auto& [key, order] : {std::pair{Qt::Key_Tab, std::array{1, 2, 3}}, {Qt::Key_Backtab, {2, 1, 0}}}) {
    for (const int next : order) {
      QTest::keyClick(QApplication::focusWidget(), key);
      EXPECT_TRUE(fields[next]->hasFocus()) << next;
      if (next != 1) continue;
      QTest::keyClicks(date, "20271128");
      EXPECT_EQ(date->date(), QDate(2027, 11, 28));
      date->setDate({2026, 12, 15});
    }
  }
}

TEST(DateEdit, WhatIsTypedStaysInIt) {
  QWidget form;
  auto* column = new QVBoxLayout(&form);
  auto *date = new DateEdit, *again = new DateEdit;
  auto* time = new TimeEdit;
  auto* amount = new QLineEdit;
  for (QWidget* field : {(QWidget*)date, (QWidget*)again, (QWidget*)time, (QWidget*)amount}) column->addWidget(field);
  form.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&form));
  for (const char* typed : {"2027/1/5", "2027/01/05", "20270105", "2027/1/5/", "2027-1-5", "2027.01.05"}) {
    date->setDate({2026, 12, 27});
    date->setFocus(Qt::TabFocusReason);
    QTest::keyClicks(date, typed);
    EXPECT_TRUE(date->hasFocus()) << typed;
    QTest::keyClick(date, Qt::Key_Tab);
    EXPECT_EQ(date->date(), QDate(2027, 1, 5)) << typed;
    EXPECT_TRUE(again->hasFocus()) << typed;
  }
  again->setDate({2026, 12, 27});
  QTest::keyClick(again, Qt::Key_End);
  QTest::keyClicks(again, "28");
  QTest::keyClick(again, Qt::Key_Home);
  QTest::keyClicks(again, "2027/11");
  EXPECT_EQ(again->date(), QDate(2027, 11, 28));
  time->setFocus(Qt::TabFocusReason);
  QTest::keyClicks(time, "9:30:00");
  QTest::keyClick(time, Qt::Key_Tab);
  EXPECT_EQ(time->time(), QTime(9, 30));
  EXPECT_TRUE(amount->hasFocus());
  EXPECT_EQ(amount->text(), "");
}

TEST(DateEdit, WhoeverClicksAnywhereAndTypesTheWholeGetsIt) {
  platform::TestClock clock;
  QWidget form;
  auto* column = new QVBoxLayout(&form);
  auto* date = new DateEdit;
  auto* time = new TimeEdit;
  for (QDateTimeEdit* field : std::initializer_list<QDateTimeEdit*>{date, time}) {
    column->addWidget(field);
    field->setFixedWidth(200);
  }
  form.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&form));
  const auto clickAndType = [](QDateTimeEdit& field, int part, const char* typed) {
    field.setDate({2026, 12, 28});
    field.setTime({22, 59, 29});
    auto* text = field.findChild<QLineEdit*>();
    const QString upToPart = field.text().left(field.text().size() - 3 * (field.sectionCount() - 1 - part) - 1);
    const int at = part < field.sectionCount() ? text->fontMetrics().horizontalAdvance(upToPart) : text->width() - 5;
    QTest::mouseClick(text, Qt::LeftButton, {}, QPoint(at, text->height() / 2));
    QTest::keyClicks(&field, typed);
    return field.text().toStdString();
  };
  constexpr int kBehind = 3;
  for (const int part : {0, 1, 2, kBehind}) {
    for (const char* typed : {"20270105", "2027/01/05", "2027/1/05"})
      EXPECT_EQ(clickAndType(*date, part, typed), "2027/01/05") << typed << part;
    for (const char* typed : {"233000", "23:30:00"})
      EXPECT_EQ(clickAndType(*time, part, typed), "23:30:00") << typed << part;
  }
  EXPECT_EQ(clickAndType(*date, 2, "30"), "2026/12/30") << "one part can be changed alone";
  EXPECT_EQ(clickAndType(*time, 1, "30"), "22:30:29");
  EXPECT_EQ(clickAndType(*time, 1, "3015"), "22:30:15");
  clock.advance(std::chrono::seconds(3));
  QTest::keyClicks(time, "45");
  EXPECT_EQ(time->text(), "22:30:45") << "corrected after a look at it";
}

TEST(DateEdit, BackspaceAndTheRightArrowGoByWhatWasTypedAlsoAfterTheEndOfAPart) {
  QWidget form;
  auto* column = new QVBoxLayout(&form);
  auto* date = new DateEdit;
  auto* time = new TimeEdit;
  for (QDateTimeEdit* field : std::initializer_list<QDateTimeEdit*>{date, time}) column->addWidget(field);
  form.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&form));
  const struct {
    QDateTimeEdit* field;
    const char* typed;  // "<" is Backspace, ">" the right arrow
    const char* meant;
  } cases[] = {
      {time, "21<03500", "20:35:00"},     {time, "2034<<3500", "20:35:00"},   {time, "209<3500", "20:35:00"},
      {time, "2034<500", "20:35:00"},     {time, "22<03000", "20:30:00"},     {time, "204<3500", "20:35:00"},
      {time, "3<203500", "20:35:00"},     {time, "203501<0", "20:35:00"},     {time, "21<<203500", "20:35:00"},
      {time, "20:34<5:00", "20:35:00"},   {time, "2034<", "20:03:29"},        {date, "2029<70105", "2027/01/05"},
      {date, "202702<105", "2027/01/05"}, {date, "20273<0105", "2027/01/05"}, {date, "2027/2</1/5", "2027/01/05"},
      {time, "21>30", "21:30:29"},        {time, "9>30>", "09:30:29"},        {date, "2027>09", "2027/09/28"},
  };
  for (const auto& c : cases) {
    c.field->setDateTime({QDate(2026, 12, 28), QTime(19, 45, 29)});
    c.field->clearFocus();
    c.field->setFocus(Qt::TabFocusReason);
    for (const char* key = c.typed; *key; ++key)
      if (*key == '<' || *key == '>')
        QTest::keyClick(c.field, *key == '<' ? Qt::Key_Backspace : Qt::Key_Right);
      else
        QTest::keyClick(c.field, *key);
    QTest::keyClick(c.field, Qt::Key_Tab);
    EXPECT_EQ(c.field->text(), c.meant) << c.typed;
  }
}

TEST(DateEdit, ItsArrowsAndItsCalendarKeepToTheAllowedDates) {
  DateEdit edit;
  edit.offerDays([] { return DayChoice{{2026, 12, 26}, {2026, 12, 26}, {2027, 6, 24}}; });
  edit.show();
  edit.setCurrentSection(QDateTimeEdit::YearSection);
  edit.stepUp();
  EXPECT_EQ(edit.allowedDate(), QDate(2027, 6, 24));
  QTest::mouseClick(&edit, Qt::LeftButton, {}, QPoint(edit.width() - 5, edit.height() / 2));
  ASSERT_TRUE(edit.calendarWidget()->isVisible());
  EXPECT_EQ(edit.calendarWidget()->minimumDate(), QDate(2026, 12, 26));
  EXPECT_EQ(edit.calendarWidget()->maximumDate(), QDate(2027, 6, 24));
}
