// Changes of settings that the server had not answered when the program ended. They wait on this computer for the
// user's next logon.
#pragma once

#include <QHash>

#include "model/requests/SettingChange.h"

class UnansweredSettings {
 public:
  // The server is known to hold this value.
  void noteOnServer(const SettingChange& setting) { onServer_[{setting.accountId, setting.name}] = setting.value; }

  // In the order in which they were made. False when they could not be written.
  bool keep(const QList<SettingChange>& changes) const;
  // Those of the account that are still due. One that the user has changed since, on another computer, is not.
  QList<SettingChange> take(const QString& accountId) const;

 private:
  QHash<std::pair<QString, QString>, QString> onServer_;  // account and name to the value
};
