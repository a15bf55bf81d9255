// Tells keys that write or edit a text from hotkeys and modifiers, for windows whose fields get what is typed, whatever
// hotkeys the user has bound: see KeyTaker::leavesToField.
#pragma once

#include <QKeyEvent>
#include <QKeySequence>
#include <algorithm>

namespace platform {

// True for Enter, also that of the keypad.
inline bool isEnter(const QKeyEvent& key) { return key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter; }

// True for a key that only changes the press which follows.
inline bool isModifier(const QKeyEvent& key) {
  using enum Qt::Key;
  static constexpr Qt::Key kModifiers[] = {Key_Shift, Key_Control, Key_Alt, Key_AltGr, Key_Meta};
  return std::ranges::find(kModifiers, key.key()) != std::end(kModifiers);
}

// True for a key that writes or edits a text, or moves in one: any key without Ctrl or Alt, but Escape and the function
// keys.
inline bool isTypingKey(const QKeyEvent& key) {
  const bool isCommand = key.key() == Qt::Key_Escape || (key.key() >= Qt::Key_F1 && key.key() <= Qt::Key_F35);
  return !isCommand && !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier));
}

// True for a key that a focused text field uses: also for what edits with Ctrl held, such as Ctrl+V, or Ctrl+Delete for
// a word.
inline bool editsText(const QKeyEvent& key) {
  using enum QKeySequence::StandardKey;
  static constexpr QKeySequence::StandardKey kWithCtrl[] = {SelectAll,
                                                            Copy,
                                                            Cut,
                                                            Paste,
                                                            Undo,
                                                            Redo,
                                                            MoveToNextWord,
                                                            SelectNextWord,
                                                            MoveToPreviousWord,
                                                            SelectPreviousWord,
                                                            DeleteEndOfWord,
                                                            DeleteStartOfWord};
  return isTypingKey(key) || std::ranges::any_of(kWithCtrl, [&](auto edit) { return key.matches(edit); });
}

}  // namespace platform
