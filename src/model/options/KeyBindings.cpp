#include "model/options/KeyBindings.h"

namespace {

KeyBinding readEntry(const QString& entry) {
  const qsizetype comma = entry.indexOf(u',');
  if (comma < 0) return {};
  // A second comma: the first one belongs to the key.
  const qsizetype second = entry.indexOf(u',', comma + 1);
  if (second >= 0) return {entry.left(comma + 1), entry.mid(second + 1)};
  // Nothing before the comma: the key was a semicolon, which has parted the entries.
  return {comma == 0 ? QStringLiteral(";") : entry.left(comma), entry.mid(comma + 1)};
}

// A modifier alone can't be a hotkey: it would run with the first key of every longer combination.
bool isModifiersAlone(const QString& key) {
  const QString last = key.section(u'+', -1).section(u' ', -1);
  return last == u"Ctrl" || last == u"Alt" || last == u"Shift";
}

}  // namespace

bool isForControls(const QString& key) {
  return key == u"Enter" || key == u"Num Enter" || key == u"Esc" || key == u"Space";
}

bool canBeHotkey(const QString& key) { return !key.isEmpty() && !isModifiersAlone(key) && !isForControls(key); }

QList<KeyBinding> ReadKeyBindings(const QString& text) {
  QList<KeyBinding> bindings;
  for (const QString& entry : text.split(u';', Qt::SkipEmptyParts)) {
    KeyBinding binding = readEntry(entry);
    const bool isWhole = !binding.key.isEmpty() && !binding.action.isEmpty();
    if (isWhole && !isModifiersAlone(binding.key)) bindings << std::move(binding);
  }
  return bindings;
}

QString WriteKeyBindings(const QList<KeyBinding>& bindings) {
  QString text;
  for (const KeyBinding& binding : bindings)
    if (!binding.key.isEmpty() && !binding.action.isEmpty()) text += binding.key + u',' + binding.action + u';';
  return text;
}

KeyBindings::KeyBindings(const QList<KeyBinding>& bindings) {
  for (const KeyBinding& binding : bindings) {
    KeyToAction.insert(binding.key, binding.action);
    ActionToKey.insert(binding.action, binding.key);
  }
}
