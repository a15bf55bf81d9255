#include "platform/windows/KeyNames.h"

#include <gtest/gtest.h>

using namespace platform;

namespace {

struct Press {
  int key;
  Qt::KeyboardModifiers modifiers;
  const char* name;
  const char* ifModifierRequired;
  int code;
};

constexpr auto kCtrl = Qt::ControlModifier, kAlt = Qt::AltModifier, kShift = Qt::ShiftModifier,
               kPad = Qt::KeypadModifier;

const Press kPresses[] = {
    {Qt::Key_B, {}, "B", "", 'B'},
    {Qt::Key_F5, kCtrl | kShift, "Ctrl+Shift+F5", "Ctrl+Shift+F5", keys::F1 + 4},
    {Qt::Key_F1, kCtrl | kAlt | kShift, "Ctrl+Alt+Shift+F1", "Ctrl+Alt+Shift+F1", keys::F1},
    {Qt::Key_Exclam, kShift, "Shift+1", "Shift+1", '1'},
    {Qt::Key_Colon, kCtrl | kShift, "Ctrl+Shift+;", "Ctrl+Shift+;", keys::Semicolon},
    {Qt::Key_Backtab, kShift, "Shift+Tab", "Shift+Tab", keys::Tab},
    {Qt::Key_Tab, {}, "Tab", "", keys::Tab},
    {Qt::Key_Return, {}, "Enter", "", keys::Enter},
    {Qt::Key_Enter, kPad, "Num Enter", "", keys::Enter},
    {Qt::Key_5, kPad, "Num 5", "", keys::Num0 + 5},
    {Qt::Key_5, kPad | kCtrl, "Ctrl+Num 5", "Ctrl+Num 5", keys::Num0 + 5},
    {Qt::Key_Plus, kPad, "Num +", "", keys::NumPlus},
    {Qt::Key_Home, {}, "Home", "", keys::Home},
    {Qt::Key_Home, kPad, "Num 7", "", keys::Home},
    {Qt::Key_PageDown, {}, "Page Down", "", keys::PageDown},
    // A modifier is not named before itself.
    {Qt::Key_Control, {}, "Ctrl", "", keys::Ctrl},
    {Qt::Key_Control, kCtrl, "Ctrl", "", keys::Ctrl},
    {Qt::Key_Shift, kCtrl | kShift, "Ctrl+Shift", "Ctrl+Shift", keys::Shift},
    // Keys without a name
    {Qt::Key_VolumeUp, {}, "", "", 0},
    {Qt::Key_VolumeUp, kCtrl, "Ctrl+", "Ctrl+", 0},
};

}  // namespace

TEST(KeyNames, NameKeysAsTheyAreStored) {
  for (const Press& press : kPresses) {
    const QKeyEvent event(QEvent::KeyPress, press.key, press.modifiers);
    EXPECT_EQ(MakeKeystrokeName(event, false).toStdString(), press.name);
    EXPECT_EQ(MakeKeystrokeName(event, true).toStdString(), press.ifModifierRequired) << press.name;
    EXPECT_EQ(keyCode(event), press.code) << press.name;
  }
}

TEST(KeyNames, TellTheRightHandModifierWhenItIsTheKeyItself) {
  const quint32 rightControl = 0xffe4;
  const QKeyEvent event(QEvent::KeyPress, Qt::Key_Control, {}, 105, rightControl, 0);
  EXPECT_EQ(MakeKeystrokeName(event, false), "Right Ctrl");
}

TEST(KeyNames, NameDigitsByTheirPlaceAlsoWhereTheKeyWritesAMark) {
  const quint32 keyOf1 = 10;
  const QKeyEvent french(QEvent::KeyPress, Qt::Key_Ampersand, kCtrl, keyOf1, 0, 0, "&");
  EXPECT_EQ(MakeKeystrokeName(french, false), "Ctrl+1");
}
