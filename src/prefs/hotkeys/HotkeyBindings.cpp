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

void HotkeyBindings::bind(const QString& word, const QString& key) {
  keys_[word] = key;
  changed_.removeOne(word);
  changed_ << word;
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
  return *std::ranges::max_element(owners, {}, [this](const QString& word) { return changed_.indexOf(word); });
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
