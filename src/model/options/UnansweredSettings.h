// Changes of settings that the server had not answered when the program ended. They wait on this computer for the
// user's next logon.
#pragma once

#include <QHash>

#include "model/requests/SettingChange.h"

class UnansweredSettings {
 public:
  // Notes the value that the server has for a setting.
  void noteOnServer(const SettingChange& setting) { onServer_[{setting.accountId, setting.name}] = setting.value; }

  // In the order in which they were made. False when they could not be written.
  bool keep(const QList<SettingChange>& changes) const;
  // Removes and returns the account's changes, except those that the user has changed since on another computer.
  QList<SettingChange> take(const QString& accountId) const;

 private:
  QHash<std::pair<QString, QString>, QString> onServer_;  // account and name to the value
};
