// The hotkeys of one zone while a dialog changes them. The fields of the dialog only show what stands here.
#pragma once

#include <QStringList>

#include "prefs/hotkeys/HotkeyRows.h"

class HotkeyBindings {
 public:
  // Adds a group of actions, with the keys that its setting holds. Words that are not among the rows are left out.
  void LoadKeystrokes(const HotkeyRows& rows, const QString& stored);
  // The new setting of each group.
  QStringList BuildKeystrokes() const;

  // Empty for none.
  QString key(const QString& word) const { return keys_.value(word); }
  QString loadedKey(const QString& word) const { return loadedKeys_.value(word); }
  void bind(const QString& word, const QString& key);

  // The other actions that would be saved with the key.
  QStringList otherOwners(const QString& word, const QString& key) const;
  // The first key that would be saved for more than one action; empty when there is none.
  QString firstDuplicate() const;
  // The action that the user has last given this key to.
  QString latestOwner(const QString& key) const;

 private:
  std::vector<QStringList> savedWords_;  // of each group
  QHash<QString, QString> keys_, loadedKeys_;
  QStringList changed_;  // the actions, as the user has last changed their keys
};
