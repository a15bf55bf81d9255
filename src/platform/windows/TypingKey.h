// For windows whose fields get what is typed, whatever hotkeys the user has bound: see KeyTaker::leavesToField.
#pragma once

#include <QKeyEvent>

namespace platform {

// It writes or edits a text, or moves in one: any key without Ctrl or Alt, but Escape and the function keys.
inline bool isTypingKey(const QKeyEvent& key) {
  const bool isCommand = key.key() == Qt::Key_Escape || (key.key() >= Qt::Key_F1 && key.key() <= Qt::Key_F35);
  return !isCommand && !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier));
}

}  // namespace platform
