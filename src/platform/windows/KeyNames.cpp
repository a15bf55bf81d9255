#include "platform/windows/KeyNames.h"

namespace platform {
namespace {

enum Place { Main, Keypad };

struct NamedKey {
  int code;
  Place place;
  Qt::Key key;
  const char* name;
  Qt::Key withShift = Qt::Key_unknown;
};

constexpr NamedKey kKeys[] = {
    {keys::Ctrl, Main, Qt::Key_Control, "Ctrl"},
    {keys::Alt, Main, Qt::Key_Alt, "Alt"},
    {keys::Alt, Main, Qt::Key_AltGr, "Right Alt"},
    {keys::Shift, Main, Qt::Key_Shift, "Shift"},

    {keys::Escape, Main, Qt::Key_Escape, "Esc"},
    {keys::Backspace, Main, Qt::Key_Backspace, "Backspace"},
    {keys::Tab, Main, Qt::Key_Tab, "Tab", Qt::Key_Backtab},
    {keys::Enter, Main, Qt::Key_Return, "Enter"},
    {keys::Space, Main, Qt::Key_Space, "Space"},
    {keys::CapsLock, Main, Qt::Key_CapsLock, "Caps Lock"},
    {keys::ScrollLock, Main, Qt::Key_ScrollLock, "Scroll Lock"},
    {keys::PrintScreen, Main, Qt::Key_Print, "Prnt Scrn", Qt::Key_SysReq},
    {keys::Pause, Main, Qt::Key_Pause, "Pause"},
    {keys::Cancel, Main, Qt::Key_Cancel, "Break"},
    {keys::LeftWindows, Main, Qt::Key_Super_L, "Left Windows"},
    {keys::LeftWindows, Main, Qt::Key_Meta, "Left Windows"},
    {keys::RightWindows, Main, Qt::Key_Super_R, "Right Windows"},
    {keys::Application, Main, Qt::Key_Menu, "Application"},

    {keys::Insert, Main, Qt::Key_Insert, "Insert"},
    {keys::Delete, Main, Qt::Key_Delete, "Delete"},
    {keys::Home, Main, Qt::Key_Home, "Home"},
    {keys::End, Main, Qt::Key_End, "End"},
    {keys::PageUp, Main, Qt::Key_PageUp, "Page Up"},
    {keys::PageDown, Main, Qt::Key_PageDown, "Page Down"},
    {keys::Left, Main, Qt::Key_Left, "Left"},
    {keys::Up, Main, Qt::Key_Up, "Up"},
    {keys::Right, Main, Qt::Key_Right, "Right"},
    {keys::Down, Main, Qt::Key_Down, "Down"},

    {keys::Semicolon, Main, Qt::Key_Semicolon, ";", Qt::Key_Colon},
    {keys::Equals, Main, Qt::Key_Equal, "=", Qt::Key_Plus},
    {keys::Comma, Main, Qt::Key_Comma, ",", Qt::Key_Less},
    {keys::Minus, Main, Qt::Key_Minus, "-", Qt::Key_Underscore},
    {keys::Period, Main, Qt::Key_Period, ".", Qt::Key_Greater},
    {keys::Slash, Main, Qt::Key_Slash, "/", Qt::Key_Question},
    {keys::Backquote, Main, Qt::Key_QuoteLeft, "`", Qt::Key_AsciiTilde},
    {keys::OpenBracket, Main, Qt::Key_BracketLeft, "[", Qt::Key_BraceLeft},
    {keys::Backslash, Main, Qt::Key_Backslash, "\\", Qt::Key_Bar},
    {keys::CloseBracket, Main, Qt::Key_BracketRight, "]", Qt::Key_BraceRight},
    {keys::Quote, Main, Qt::Key_Apostrophe, "'", Qt::Key_QuoteDbl},

    {'0', Main, Qt::Key_0, "0", Qt::Key_ParenRight},
    {'1', Main, Qt::Key_1, "1", Qt::Key_Exclam},
    {'2', Main, Qt::Key_2, "2", Qt::Key_At},
    {'3', Main, Qt::Key_3, "3", Qt::Key_NumberSign},
    {'4', Main, Qt::Key_4, "4", Qt::Key_Dollar},
    {'5', Main, Qt::Key_5, "5", Qt::Key_Percent},
    {'6', Main, Qt::Key_6, "6", Qt::Key_AsciiCircum},
    {'7', Main, Qt::Key_7, "7", Qt::Key_Ampersand},
    {'8', Main, Qt::Key_8, "8", Qt::Key_Asterisk},
    {'9', Main, Qt::Key_9, "9", Qt::Key_ParenLeft},

    {keys::NumLock, Main, Qt::Key_NumLock, "Num Lock"},
    {keys::Enter, Main, Qt::Key_Enter, "Num Enter"},
    {keys::NumDivide, Keypad, Qt::Key_Slash, "Num /"},
    {keys::NumMultiply, Keypad, Qt::Key_Asterisk, "Num *"},
    {keys::NumMinus, Keypad, Qt::Key_Minus, "Num -"},
    {keys::NumPlus, Keypad, Qt::Key_Plus, "Num +"},
    {keys::NumPoint, Keypad, Qt::Key_Period, "Num Del", Qt::Key_Comma},
    // With Num Lock off the keypad moves the cursor, and its keys keep their names.
    {keys::Insert, Keypad, Qt::Key_Insert, "Num 0"},
    {keys::End, Keypad, Qt::Key_End, "Num 1"},
    {keys::Down, Keypad, Qt::Key_Down, "Num 2"},
    {keys::PageDown, Keypad, Qt::Key_PageDown, "Num 3"},
    {keys::Left, Keypad, Qt::Key_Left, "Num 4"},
    {keys::Clear, Keypad, Qt::Key_Clear, "Num 5"},
    {keys::Right, Keypad, Qt::Key_Right, "Num 6"},
    {keys::Home, Keypad, Qt::Key_Home, "Num 7"},
    {keys::Up, Keypad, Qt::Key_Up, "Num 8"},
    {keys::PageUp, Keypad, Qt::Key_PageUp, "Num 9"},
    {keys::Delete, Keypad, Qt::Key_Delete, "Num Del"},
};

struct Name {
  int code = 0;
  QString text;
};

// Letters, function keys and keypad digits follow from their numbers; the table names the rest.
Name nameOf(Qt::Key key, Place place) {
  if (key >= Qt::Key_A && key <= Qt::Key_Z) return {key, QChar(key)};
  if (key >= Qt::Key_F1 && key <= Qt::Key_F24)
    return {keys::F1 + key - Qt::Key_F1, u'F' + QString::number(1 + key - Qt::Key_F1)};
  if (place == Keypad && key >= Qt::Key_0 && key <= Qt::Key_9)
    return {keys::Num0 + key - Qt::Key_0, QStringLiteral("Num ") + QChar(key)};
  for (const NamedKey& row : kKeys)
    if (row.place == place && (row.key == key || row.withShift == key)) return {row.code, QLatin1String(row.name)};
  return place == Keypad ? nameOf(key, Main) : Name();
}

Name nameOf(const QKeyEvent& event) {
  const auto key = Qt::Key(event.key());
#ifdef Q_OS_MACOS
  const bool arrow = key >= Qt::Key_Left && key <= Qt::Key_Down;  // macOS reports the arrows as keypad keys
#else
  const bool arrow = false;
#endif
  Name name = nameOf(key, event.modifiers() & Qt::KeypadModifier && !arrow ? Keypad : Main);
#ifdef Q_OS_LINUX
  // Names the keys in the row of the digits by their place: there, a French keyboard writes other characters.
  constexpr quint32 kKeyOf1 = 10;
  const quint32 place = event.nativeScanCode() - kKeyOf1;
  if (place < 10) name = nameOf(Qt::Key(Qt::Key_0 + (place + 1) % 10), Main);
  // Only the key symbol of X11 and Wayland tells the right-hand modifiers from the left.
  constexpr quint32 kRightShift = 0xffe2, kRightCtrl = 0xffe4, kRightAlt = 0xffea;
  const quint32 symbol = event.nativeVirtualKey();
  if (symbol == kRightShift || symbol == kRightCtrl || symbol == kRightAlt) name.text.prepend(QLatin1String("Right "));
#endif
  return name;
}

struct Modifier {
  Qt::KeyboardModifier held;
  int code;
  QLatin1String prefix;
};
constexpr Modifier kModifiers[] = {
    {Qt::ControlModifier, keys::Ctrl, QLatin1String("Ctrl+")},
    {Qt::AltModifier, keys::Alt, QLatin1String("Alt+")},
    {Qt::ShiftModifier, keys::Shift, QLatin1String("Shift+")},
};

}  // namespace

int keyCode(const QKeyEvent& key) { return nameOf(key).code; }

HotkeyUse hotkeyUse(int keyCode) {
  using enum HotkeyUse;
  constexpr struct {
    int from, to;
    HotkeyUse use;
  } kUses[] = {
      {keys::Cancel, keys::Cancel, WithModifier},
      {keys::Backspace, keys::Backspace, Alone},
      {keys::Tab, keys::Tab, WithModifier},
      {keys::Enter, keys::Enter, Alone},
      {keys::Shift, keys::Alt, Alone},
      {keys::CapsLock, keys::CapsLock, WithModifier},
      {keys::Escape, keys::Escape, Alone},
      {keys::Space, keys::Down, Alone},
      {keys::PrintScreen, keys::PrintScreen, WithModifier},
      {keys::Insert, keys::Delete, Alone},
      {'0', '9', Alone},
      {'A', 'Z', Alone},
      {keys::LeftWindows, keys::RightWindows, WithModifier},
      {keys::Application, keys::Application, Alone},
      {keys::Num0, keys::Num9, WithModifier},
      {keys::NumMultiply, keys::F12, Alone},
      {keys::NumLock, keys::NumLock, Alone},
      {keys::ScrollLock, keys::ScrollLock, WithModifier},
      {keys::Semicolon, keys::Backquote, Alone},
      {keys::OpenBracket, keys::Quote, Alone},
  };
  for (const auto& row : kUses)
    if (keyCode >= row.from && keyCode <= row.to) return row.use;
  return Never;
}

}  // namespace platform

QString MakeKeystrokeName(const QKeyEvent& key, bool modifierRequired) {
  const platform::Name own = platform::nameOf(key);
  QString name;
  for (const auto& modifier : platform::kModifiers)
    if (key.modifiers() & modifier.held && own.code != modifier.code) name += modifier.prefix;
  if (!modifierRequired || !name.isEmpty()) name += own.text;
  return name;
}
