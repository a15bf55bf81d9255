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

  // Those whose names hold this text at their beginning: "HV_POS", "HV_KEYSTROKE" …
  void clear(const QString& accountId, const QString& prefix);

  QJsonObject save() const;
  void load(const QJsonObject& saved);

 private:
  std::map<QString, Settings> byAccount_;
};
