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

// Enter, Esc and Space alone lead out of a field or dialog, or press what has the keyboard. Whoever leaves the field in
// which a hotkey is chosen does not mean to bind them; earlier versions let users do so, and those hotkeys still hold.
bool isForControls(const QString& key);
// Whether an action may be given this key now: none of those, nor a modifier alone.
bool canBeHotkey(const QString& key);
// In the order of the text. Entries without an action or a key are left out, and modifiers alone.
QList<KeyBinding> ReadKeyBindings(const QString& text);
// Those that have a key and an action, as a setting keeps them.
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
