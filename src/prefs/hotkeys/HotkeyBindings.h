// The hotkeys of one zone while a dialog changes them. The fields of the dialog only show what stands here.
#pragma once

#include <QStringList>

#include "prefs/hotkeys/HotkeyRows.h"

class HotkeyBindings {
 public:
  // Adds a group of actions, with the keys that its setting holds. Words that are not among the rows are left out.
  void LoadKeystrokes(const HotkeyRows& rows, const QString& stored);
  // What the setting of each group is to hold now.
  QStringList BuildKeystrokes() const;

  // Empty for none.
  QString key(const QString& word) const { return keys_.value(word); }
  QString loadedKey(const QString& word) const { return loadedKeys_.value(word); }
  void bind(const QString& word, const QString& key) { keys_[word] = key; }

  // The action without a field that holds this key; null when there is none.
  const HotkeyRow* hiddenOwner(const QString& key) const;
  // Rows that are not saved stand in nobody's way.
  bool isTakenByAnother(const QString& word, const QString& key) const;
  // The first key that would be saved for a second action; empty when there is none.
  QString firstDuplicate() const;

 private:
  std::vector<QStringList> savedWords_;  // of each group
  HotkeyRows hidden_;
  QHash<QString, QString> keys_, loadedKeys_;
};
