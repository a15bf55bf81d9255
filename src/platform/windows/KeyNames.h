// The names by which hotkeys are captured, stored on the server and looked up: "Ctrl+Shift+F5", "Num 5", "B". They are
// the same on every system and in every language.
#pragma once

#include <QKeyEvent>
#include <QString>

// The names of the held modifiers in the order Ctrl, Alt, Shift, and that of the key, joined by "+". With
// `modifierRequired`, a key pressed alone has no name.
QString MakeKeystrokeName(const QKeyEvent& key, bool modifierRequired);

namespace platform {

// Tells keys apart as the hotkey rules of the windows do: one number for a key whatever its modifiers, another for its
// twin on the keypad. 0 for a key without a name.
int keyCode(const QKeyEvent& key);

// The numbers that stand in the rules. Letters and digits are their own ASCII codes, as in 'A' and '5'.
namespace keys {
inline constexpr int Cancel = 3, Backspace = 8, Tab = 9, Clear = 12, Enter = 13, Shift = 16, Ctrl = 17, Alt = 18,
                     Pause = 19, CapsLock = 20, Escape = 27, Space = 32, PageUp = 33, PageDown = 34, End = 35,
                     Home = 36, Left = 37, Up = 38, Right = 39, Down = 40, PrintScreen = 44, Insert = 45, Delete = 46,
                     LeftWindows = 91, RightWindows = 92, Application = 93, Num0 = 96, Num9 = 105, NumMultiply = 106,
                     NumPlus = 107, NumMinus = 109, NumPoint = 110, NumDivide = 111, F1 = 112, F12 = 123, F24 = 135,
                     NumLock = 144, ScrollLock = 145, Semicolon = 186, Equals = 187, Comma = 188, Minus = 189,
                     Period = 190, Slash = 191, Backquote = 192, OpenBracket = 219, Backslash = 220, CloseBracket = 221,
                     Quote = 222;
}  // namespace keys

// Whether a key can be a hotkey at all: only with Ctrl, Alt or Shift, or also by itself. Windows may want a modifier
// for more keys, and never for fewer.
enum class HotkeyUse { Never, WithModifier, Alone };
HotkeyUse hotkeyUse(int keyCode);

}  // namespace platform
