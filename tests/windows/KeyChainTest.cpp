// Keys are sent to the native window, as the system does.
#include <gmock/gmock.h>

#include <QAbstractEventDispatcher>
#include <QComboBox>
#include <QDialog>
#include <QInputMethodEvent>
#include <QLineEdit>
#include <QMainWindow>
#include <QMenuBar>
#include <QPushButton>
#include <QTest>

#include "look/Look.h"
#include "platform/windows/Application.h"
#include "platform/windows/KeyMessage.h"
#include "platform/windows/KeyNames.h"
#include "platform/windows/WordFields.h"
#include "tests/support/Hands.h"
#include "tests/support/Wait.h"

using namespace platform;
using testing::ElementsAre;

namespace {

std::vector<std::string> taken;

struct Taker : KeyTaker {
  std::string name;
  QStringList keys, typed;
  bool leavesToField(const QKeyEvent& key) const override { return typed.contains(MakeKeystrokeName(key, false)); }
  bool wantsKey(const QKeyEvent& key) const override { return keys.contains(MakeKeystrokeName(key, false)); }
  bool takeKey(const QKeyEvent& key) override {
    if (!wantsKey(key)) return false;
    taken.push_back(name + " " + MakeKeystrokeName(key, false).toStdString() + (key.isAutoRepeat() ? " again" : ""));
    return true;
  }
};

struct KeyPad : QWidget, Taker {};

struct KeyChain : testing::Test {
  void SetUp() override {
    look::dress();
    taken.clear();
    pad = new KeyPad;
    pad->name = "pad";
    pad->keys = QStringList{"F5", "Alt+B", "F9"};
    edit = new QLineEdit(pad);
    buy = new QPushButton("&Buy", pad);
    QObject::connect(buy, &QPushButton::clicked, [] { taken.push_back("button"); });
    main.menuBar()->addMenu("&File")->addAction("Exit");
    main.setCentralWidget(pad);
    main.show();
    frame.name = "frame";
    frame.keys = QStringList{"F5", "F6", "Alt+F", "B"};
    application().setMainKeyTaker(&frame);
    ASSERT_TRUE(QTest::qWaitForWindowActive(&main));
    edit->setFocus();
  }
  void TearDown() override { application().setMainKeyTaker(nullptr); }
  static Application& application() { return *static_cast<Application*>(qApp); }
  void press(Qt::Key key, Qt::KeyboardModifiers modifiers = {}) {
    QTest::keyClick(QGuiApplication::focusWindow(), key, modifiers);
  }

  QMainWindow main;
  KeyPad* pad;
  QLineEdit* edit;
  QPushButton* buy;
  Taker frame;
};

}  // namespace

TEST_F(KeyChain, ThePadComesBeforeTheFrameAndBothBeforeMenusMnemonicsAndFields) {
  press(Qt::Key_F5);
  press(Qt::Key_F6);
  press(Qt::Key_B, Qt::AltModifier);
  press(Qt::Key_F, Qt::AltModifier);
  press(Qt::Key_B);
  press(Qt::Key_C);
  EXPECT_THAT(taken, ElementsAre("pad F5", "frame F6", "pad Alt+B", "frame Alt+F"));
  EXPECT_EQ(edit->text(), "bc") << "what is typed into a field is no hotkey of the main window";
  EXPECT_FALSE(QApplication::activePopupWidget());

  pad->keys.clear();
  press(Qt::Key_B, Qt::AltModifier);
  EXPECT_TRUE(waitFor([] { return taken.back() == "button"; })) << "a mnemonic that nobody wants works as ever";
}

TEST_F(KeyChain, AHotkeyThatNobodyTakesWritesAndChoosesNothing) {
  QComboBox types(pad);
  types.addItems({"EL", "SL", "4L"});
  types.show();
  press(Qt::Key_7);
  for (QWidget* field : {static_cast<QWidget*>(edit), static_cast<QWidget*>(&types)}) {
    field->setFocus();
    for (const Qt::Key key : {Qt::Key_4, Qt::Key_S})
      for (const Qt::KeyboardModifier held : {Qt::AltModifier, Qt::MetaModifier}) press(key, held);
  }
  EXPECT_EQ(edit->text(), "7");
  EXPECT_EQ(types.currentText(), "EL");
  press(Qt::Key_S);
  EXPECT_EQ(types.currentText(), "SL") << "the letter alone chooses as ever";
}

// Ctrl+Space switches an input method, and Ctrl is still down at the next key or click.
TEST_F(KeyChain, TheCtrlOfCtrlSpaceBelongsToNoOtherKeyOrClick) {
  using enum Qt::Key;
  const struct {
    std::vector<Qt::Key> pressed;
    const char *written, *hotkey;
  } cases[] = {
      {{Key_Control, Key_Space, Key_1, Key_Period, Key_B}, "1.b", nullptr},
      {{Key_Control, Key_Space, Key_F5}, "", "pad Ctrl+F5"},
      {{Key_Control, Key_Space, Key_Control, Key_1}, "", "pad Ctrl+1"},
      {{Key_Control, Key_1}, "", "pad Ctrl+1"},
  };
  struct Clicked : QWidget {
    using QWidget::QWidget;
    void mousePressEvent(QMouseEvent* event) override { modifiers = event->modifiers(); }
    Qt::KeyboardModifiers modifiers;
  } row(&main);
  row.setGeometry(0, 0, 9, 9);
  row.show();
  pad->keys = QStringList{"Ctrl+1", "Ctrl+F5"};
  for (const auto& [pressed, written, hotkey] : cases) {
    SCOPED_TRACE(testing::PrintToString(pressed));
    taken.clear();
    edit->clear();
    for (const Qt::Key key : pressed) {
      QKeyEvent event(QEvent::KeyPress, key, key == Key_Control ? Qt::NoModifier : Qt::ControlModifier);
      QCoreApplication::sendEvent(main.windowHandle(), &event);
    }
    EXPECT_EQ(edit->text(), written);
    EXPECT_EQ(taken, hotkey ? std::vector<std::string>{hotkey} : std::vector<std::string>());
    QTest::mouseClick(main.windowHandle(), Qt::LeftButton, Qt::ControlModifier, {5, 5});
    EXPECT_EQ(row.modifiers == Qt::ControlModifier, pressed[pressed.size() - 2] == Key_Control);
  }
}

// The program has stood still since the user chose an entry, and typed on.
TEST_F(KeyChain, AKeyForAMenuThatHasClosedReachesTheWindowBehind) {
  QMenu menu(&main);
  menu.addAction("Modify");
  menu.popup(main.pos());
  QWindow* const closed = menu.windowHandle();
  menu.close();
  QKeyEvent press(QEvent::KeyPress, Qt::Key_7, {}, "7");
  QCoreApplication::sendEvent(closed, &press);
  EXPECT_EQ(edit->text(), "7");

  const auto receiverOf = [](WId window) {
    KeyMessage key{.type = 2, .key = 16, .window = quint32(window)};
    QAbstractEventDispatcher::instance()->filterNativeEvent("xcb_generic_event_t", &key, nullptr);
    return WId(key.window);
  };
  QWindow other;
  other.create();
  EXPECT_EQ(receiverOf(other.winId()), other.winId());
  constexpr WId kDeleted = 4711;
  EXPECT_EQ(receiverOf(kDeleted), main.winId());
}

TEST_F(KeyChain, AHotkeyWithAltLeavesTheKeyboardWhicheverKeyIsReleasedFirst) {
  QWindow* window = main.windowHandle();
  QTest::keyPress(window, Qt::Key_Alt, Qt::AltModifier);
  QTest::keyPress(window, Qt::Key_F, Qt::AltModifier);
  QTest::keyRelease(window, Qt::Key_Alt);
  QTest::keyRelease(window, Qt::Key_F);
  EXPECT_THAT(taken, ElementsAre("frame Alt+F"));
  EXPECT_EQ(QApplication::focusWidget(), edit);
}

TEST_F(KeyChain, AControlThatIsSwitchedOffKeepsTheKeyboardWhenItsWindowComesBack) {
  struct : QPushButton {
    bool focusNextPrevChild(bool) override { return true; }
  } cancel;
  cancel.setParent(pad);
  cancel.show();
  cancel.setFocus();
  cancel.setEnabled(false);
  QWidget other;
  other.show();
  for (QWidget* window : {&other, static_cast<QWidget*>(&main)}) {
    window->activateWindow();
    ASSERT_TRUE(QTest::qWaitForWindowActive(window));
  }
  press(Qt::Key_F9);
  EXPECT_THAT(taken, ElementsAre("pad F9"));
}

TEST_F(KeyChain, AHeldKeyIsMarked) {
  QWindow* window = main.windowHandle();
  for (const bool again : {false, true}) {
    QKeyEvent press(QEvent::KeyPress, Qt::Key_F5, {}, QString(), again);
    QCoreApplication::sendEvent(window, &press);
  }
  EXPECT_THAT(taken, ElementsAre("pad F5")) << "a held key is one press";
}

TEST_F(KeyChain, AModalDialogKeepsItsKeysFromTheFrame) {
  struct Dialog : QDialog, Taker {
    using QDialog::QDialog;
  } dialog(&main);
  dialog.name = "dialog";
  dialog.keys = QStringList{"F9"};
  QLineEdit pin(&dialog);
  dialog.open();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&dialog));
  pin.setFocus();
  for (const Qt::Key key : {Qt::Key_F5, Qt::Key_F6, Qt::Key_F9, Qt::Key_B}) press(key);
  EXPECT_THAT(taken, ElementsAre("dialog F9"));
  EXPECT_EQ(pin.text(), "b");
}

TEST_F(KeyChain, WorksWithoutAFocusedField) {
  edit->clearFocus();
  ASSERT_FALSE(QApplication::focusWidget());
  press(Qt::Key_F6);
  EXPECT_THAT(taken, ElementsAre("frame F6"));
}

TEST_F(KeyChain, OnlyFieldsForWordsHearOfInputMethods) {
  QLineEdit comment(pad);
  takeWords(comment);
  QComboBox types(pad);
  for (QWidget* field : std::initializer_list<QWidget*>{edit, &comment, &types, types.view()}) {
    QInputMethodQueryEvent query(Qt::ImEnabled);
    QCoreApplication::sendEvent(field, &query);
    EXPECT_EQ(query.value(Qt::ImEnabled).toBool(), field == &comment) << field->metaObject()->className();
  }
  // What the user was composing when they moved on may still come.
  for (QLineEdit* field : {edit, &comment}) {
    QInputMethodEvent composed;
    composed.setCommitString("買\u200B");  // a zero width space is not part of the word
    QCoreApplication::sendEvent(field, &composed);
  }
  EXPECT_EQ(edit->text(), "");
  EXPECT_EQ(comment.text(), "買");
}

TEST_F(KeyChain, AKeyThatAWindowLeavesToItsFieldIsNoHotkeyOfTheFrame) {
  pad->typed = QStringList{"B"};
  press(Qt::Key_B);
  press(Qt::Key_F6);
  EXPECT_EQ(edit->text(), "b");
  EXPECT_THAT(taken, ElementsAre("frame F6"));
}

TEST_F(KeyChain, WhatEditsATextIsNoHotkeyOfTheFrameWithCtrlEither) {
  frame.keys = QStringList{"Ctrl+Left", "Ctrl+Delete", "Ctrl+B"};
  edit->setText("not this one");
  press(Qt::Key_Left, Qt::ControlModifier);
  press(Qt::Key_Delete, Qt::ControlModifier);
  press(Qt::Key_B, Qt::ControlModifier);
  EXPECT_EQ(edit->text(), "not this ");
  EXPECT_THAT(taken, ElementsAre("frame Ctrl+B"));

  buy->setFocus();
  press(Qt::Key_Delete, Qt::ControlModifier);
  EXPECT_EQ(taken.back(), "frame Ctrl+Delete") << "no text has the keyboard";
}

TEST_F(KeyChain, ShiftAndF10OpenTheMenuOfTheField) {
  edit->setContextMenuPolicy(Qt::CustomContextMenu);
  int asked = 0;
  QObject::connect(edit, &QWidget::customContextMenuRequested, [&] { ++asked; });
  press(Qt::Key_F10, Qt::ShiftModifier);
  EXPECT_EQ(asked, 1);
}
