// The hotkeys of one zone: which key runs which action, and the key that a caption shows for an action.
//
// Settings keep them as entries of key, comma, action and semicolon: "F2,BUYINPUT;Ctrl+B,ORDERBUY;". Nothing is
// quoted, so the comma and semicolon keys read by rules of their own: ",,BUY;" and ";,BUY;".
#pragma once

#include <QHash>
#include <QString>
#include <QStringList>

struct KeyBinding {
  QString key;
  QString action;
  friend bool operator==(const KeyBinding&, const KeyBinding&) = default;
};

// True for Enter, Esc and Space alone. They leave a field or dialog, or press a button, so the field in which a hotkey
// is chosen does not bind them. Earlier versions did, and those hotkeys still work.
bool isForControls(const QString& key);
// Whether a key can be bound to an action now: all but Enter, Esc, Space and modifiers alone.
bool canBeHotkey(const QString& key);
// In the order of the text, without modifiers alone and entries that lack an action or a key.
QList<KeyBinding> ReadKeyBindings(const QString& text);
// The text of a setting, without bindings that lack an action or a key.
QString WriteKeyBindings(const QList<KeyBinding>& bindings);

class KeyBindings {
 public:
  KeyBindings() = default;
  // Of two entries for one key, or for one action, the later one holds.
  explicit KeyBindings(const QList<KeyBinding>& bindings);

  // Empty when nothing is bound.
  QString action(const QString& key) const { return KeyToAction.value(key); }
  QString key(const QString& action) const { return ActionToKey.value(action); }

 private:
  QHash<QString, QString> KeyToAction;
  QHash<QString, QString> ActionToKey;
};
