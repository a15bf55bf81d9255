// Every setting that clients keep on the server: window places, columns, options, hotkeys.
#pragma once

#include <QJsonObject>
#include <QString>

#include <map>

class SettingsBook {
 public:
  using Settings = std::map<QString, QString>;  // by setting name

  // Starts with the values of `data/first-settings.tsv` for an account that has none.
  Settings& of(const QString& accountId);

  // Gives the settings whose names begin with this text ("HV_POS", "HV_KEYSTROKE" …) their first values again.
  void clear(const QString& accountId, const QString& prefix);

  QJsonObject save() const;
  void load(const QJsonObject& saved);

 private:
  std::map<QString, Settings> byAccount_;
};
