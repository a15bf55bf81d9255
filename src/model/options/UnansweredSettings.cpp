#include "model/options/UnansweredSettings.h"

#include "core/CRegistry.h"
#include "core/Crypto.h"

namespace {

// Each account has a list there, under its enciphered number, with three texts for a change: its name, what the server
// held, and what it is to hold.
constexpr qsizetype textsOfChange = 3;
QString section() { return CRegistry::profile(QStringLiteral("Unanswered Settings")).key(); }

}  // namespace

bool UnansweredSettings::keep(const QList<SettingChange>& changes) const {
  QHash<QString, QStringList> lists;
  for (const auto& [accountId, name, value] : changes)
    lists[accountId] << name << onServer_.value({accountId, name}) << value;
  bool isWritten = true;
  for (auto list = lists.cbegin(); list != lists.cend(); ++list)
    isWritten &= platform::SettingsStore::user().setValue(section(), EncryptLocalText(list.key()), list.value());
  return isWritten;
}

QList<SettingChange> UnansweredSettings::take(const QString& accountId) const {
  platform::SettingsStore& store = platform::SettingsStore::user();
  const QString list = EncryptLocalText(accountId);
  const auto kept = store.value(section(), list);
  const auto* texts = kept ? std::get_if<QStringList>(&*kept) : nullptr;
  if (!texts) return {};
  store.removeValue(section(), list);
  QList<SettingChange> due;
  for (qsizetype at = 0; at + textsOfChange <= texts->size(); at += textsOfChange) {
    const QString &name = texts->at(at), &before = texts->at(at + 1), &value = texts->at(at + 2);
    const QString now = onServer_.value({accountId, name});
    if (now.isEmpty() || now == before) due << SettingChange{accountId, name, value};
  }
  return due;
}
