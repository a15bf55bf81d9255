#include "prefs/hotkeys/HotkeyBindings.h"

#include <QSet>

#include "model/options/KeyBindings.h"

void HotkeyBindings::LoadKeystrokes(const HotkeyRows& rows, const QString& stored) {
  const KeyBindings bindings(ReadKeyBindings(stored));
  QStringList& saved = savedWords_.emplace_back();
  for (const HotkeyRow& row : rows) {
    keys_[row.word] = loadedKeys_[row.word] = bindings.key(row.word);
    if (row.isSaved) saved << row.word;
  }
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

QStringList HotkeyBindings::otherOwners(const QString& word, const QString& key) const {
  QStringList owners;
  for (const QStringList& words : savedWords_)
    for (const QString& other : words)
      if (!key.isEmpty() && other != word && this->key(other) == key) owners << other;
  return owners;
}

QString HotkeyBindings::latestOwner(const QString& key) const {
  const QStringList owners = otherOwners({}, key);
  const auto latest = std::ranges::find_if(owners, [&](const QString& word) { return loadedKey(word) != key; });
  return latest == owners.end() ? owners.value(0) : *latest;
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
