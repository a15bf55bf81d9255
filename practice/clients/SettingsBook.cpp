#include "practice/clients/SettingsBook.h"

#include "practice/reference/DataTable.h"

namespace {

void giveFirst(SettingsBook::Settings& settings, const QString& prefix) {
  for (const DataRow& row : DataTable::get("first-settings").rows())
    if (const QString name = row.text("SettingName"); name.startsWith(prefix))
      settings[name] = row.text("SettingValue");
}

}  // namespace

SettingsBook::Settings& SettingsBook::of(const QString& accountId) {
  const auto [at, isNew] = byAccount_.try_emplace(accountId);
  if (isNew) giveFirst(at->second, QString());
  return at->second;
}

void SettingsBook::clear(const QString& accountId, const QString& prefix) {
  Settings& settings = of(accountId);
  std::erase_if(settings, [&](const auto& setting) { return setting.first.startsWith(prefix); });
  giveFirst(settings, prefix);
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
