// One of the user's own settings, on its way to the server.
#pragma once

#include <QString>

struct SettingChange {
  QString accountId;
  QString name;
  QString value;
};
