#include "core/SsoStore.h"

#include <QRegularExpression>

#include "core/Crypto.h"

namespace {

const QString usersKey = QStringLiteral("Software\\Quorvin\\HalvexRoraderiraza\\SSO");

QString pathOf(const QString& userKey) { return usersKey + u'\\' + userKey; }

QString withoutComputer(QString text, const QString& computer) {
  if (text.startsWith(computer)) text.remove(0, computer.size());
  // Also removes the computer's name from within the id, but not a name like "A" or "00", which may be digits of it.
  static const QRegularExpression likeAnId(QStringLiteral("^[0-9A-Fa-f-]*$"));
  return likeAnId.match(computer).hasMatch() ? text : text.remove(computer);
}

}  // namespace

QStringList SsoStore::users() const {
  QStringList ours = store_.keys(usersKey);
  ours.removeIf([this](const QString& key) { return !isReadable(key); });
  return ours;
}

SsoUser SsoStore::read(const QString& userKey) const {
  return {text(userKey, "ClientCode"), text(userKey, "LogonID"), text(userKey, "RegistrationID"),
          withoutComputer(text(userKey, "UUID"), computer_), text(userKey, "PKey")};
}

void SsoStore::remove(const QString& userKey) {
  // With an empty key, the path would be that of all users.
  if (!userKey.isEmpty()) store_.removeKey(pathOf(userKey));
}

bool SsoStore::save(const SsoUser& user) {
  return setTexts(user.clientCode, {{"RegistrationID", user.registrationId},
                                    {"UUID", computer_ + user.deviceId},
                                    {"PKey", user.privateKey},
                                    {"LogonID", user.logonId},
                                    {"ClientCode", user.clientCode}});
}

bool SsoStore::saveIds(const QString& clientCode, const QString& logonId, const QString& deviceId) {
  return setTexts(clientCode, {{"LogonID", logonId}, {"UUID", computer_ + deviceId}});
}

bool SsoStore::SaveLastAccounts(const QString& clientCode, const LastAccounts& accounts) {
  return setTexts(clientCode, {{"LastHkAccID", accounts.hkAccountId},
                               {"LastHkAccType", accounts.hkAccountType},
                               {"LastGlobalAccID", accounts.globalAccountId},
                               {"LastGlobalAccType", accounts.globalAccountType}});
}

LastAccounts SsoStore::lastAccounts(const QString& clientCode) const {
  const QString userKey = EncryptLocalText(clientCode);
  return {text(userKey, "LastHkAccID"), text(userKey, "LastHkAccType"), text(userKey, "LastGlobalAccID"),
          text(userKey, "LastGlobalAccType")};
}

bool SsoStore::isReadable(const QString& userKey) const {
  // Compares the stored private key with what it becomes when it is deciphered and enciphered again. With another pass
  // phrase they differ, since it deciphers to bytes that are no text. Shorter texts might be equal by chance.
  const auto stored = store_.value(pathOf(userKey), QStringLiteral("PKey"));
  const auto* hidden = stored ? std::get_if<QString>(&*stored) : nullptr;
  return !hidden || EncryptLocalText(DecryptLocalText(*hidden)) == *hidden;
}

QString SsoStore::text(const QString& userKey, const char* name) const {
  const auto stored = store_.value(pathOf(userKey), QString::fromLatin1(name));
  const auto* hidden = stored ? std::get_if<QString>(&*stored) : nullptr;
  return hidden ? DecryptLocalText(*hidden) : QString();
}

bool SsoStore::setTexts(const QString& clientCode, std::initializer_list<std::pair<const char*, QString>> texts) {
  const QString userKey = EncryptLocalText(clientCode);
  if (userKey.isEmpty()) return false;
  std::vector<std::pair<QString, platform::SettingsStore::Value>> values;
  for (const auto& [name, value] : texts) values.emplace_back(QString::fromLatin1(name), EncryptLocalText(value));
  return store_.setValues(pathOf(userKey), values);
}
