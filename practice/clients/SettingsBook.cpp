#include "practice/clients/SettingsBook.h"

#include "practice/reference/DataTable.h"

SettingsBook::Settings& SettingsBook::of(const QString& accountId) {
  const auto [at, isNew] = byAccount_.try_emplace(accountId);
  if (isNew) {
    for (const DataRow& row : DataTable::get("first-settings").rows()) {
      at->second[row.text("SettingName")] = row.text("SettingValue");
    }
  }
  return at->second;
}

void SettingsBook::clear(const QString& accountId, const QString& prefix) {
  std::erase_if(of(accountId), [&](const auto& setting) { return setting.first.startsWith(prefix); });
}

QJsonObject SettingsBook::save() const {
  QJsonObject all;
  for (const auto& [account, settings] : byAccount_) {
    QJsonObject one;
    for (const auto& [name, value] : settings) one.insert(name, value);
    all.insert(account, one);
  }
  return all;
}

void SettingsBook::load(const QJsonObject& saved) {
  for (auto account = saved.begin(); account != saved.end(); ++account) {
    Settings& settings = byAccount_[account.key()];
    settings.clear();
    const QJsonObject one = account.value().toObject();
    for (auto setting = one.begin(); setting != one.end(); ++setting) {
      settings[setting.key()] = setting.value().toString();
    }
  }
}
