#include "prefs/hotkeys/HotkeyBindings.h"

#include <QSet>

#include "model/options/KeyBindings.h"

void HotkeyBindings::LoadKeystrokes(const HotkeyRows& rows, const QString& stored) {
  const KeyBindings bindings(ReadKeyBindings(stored));
  QStringList& saved = savedWords_.emplace_back();
  for (const HotkeyRow& row : rows) {
    keys_[row.word] = loadedKeys_[row.word] = bindings.key(row.word);
    if (row.isSaved) saved << row.word;
    if (row.isSaved && row.state == HotkeyRow::Hidden) hidden_.push_back(row);
  }
}

const HotkeyRow* HotkeyBindings::hiddenOwner(const QString& key) const {
  const auto owner = std::ranges::find_if(hidden_, [&](const HotkeyRow& row) { return this->key(row.word) == key; });
  return key.isEmpty() || owner == hidden_.end() ? nullptr : &*owner;
}

QStringList HotkeyBindings::BuildKeystrokes() const {
  QStringList values;
  for (const QStringList& words : savedWords_) {
    QList<KeyBinding> bindings;
    for (const QString& word : words) bindings << KeyBinding{key(word), word};
    values << WriteKeyBindings(bindings);
  }
  return values;
}

bool HotkeyBindings::isTakenByAnother(const QString& word, const QString& key) const {
  if (key.isEmpty()) return false;
  for (const QStringList& words : savedWords_)
    for (const QString& other : words)
      if (other != word && this->key(other) == key) return true;
  return false;
}

QString HotkeyBindings::firstDuplicate() const {
  QSet<QString> met;
  for (const QStringList& words : savedWords_) {
    for (const QString& word : words) {
      const QString bound = key(word);
      if (met.contains(bound)) return bound;
      if (!bound.isEmpty()) met << bound;
    }
  }
  return {};
}
