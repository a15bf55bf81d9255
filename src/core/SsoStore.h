// The users that are registered on this computer, each under a key of their own in the settings store. Everything in
// it is enciphered, the name of a user's key too.
#pragma once

#include <QString>
#include <QStringList>

#include "core/Computer.h"
#include "platform/SettingsStore.h"

struct SsoUser {
  QString clientCode;
  QString logonId;
  QString registrationId;
  QString deviceId;    // what the server knows this computer by; empty when only an adapter address can tell
  QString privateKey;  // Base64 of its PEM text
};

struct LastAccounts {
  QString hkAccountId, hkAccountType;
  QString globalAccountId, globalAccountType;
};

class SsoStore {
 public:
  explicit SsoStore(platform::SettingsStore& store = platform::SettingsStore::user(),
                    QString computer = GetComputerNameText())
      : store_(store), computer_(std::move(computer)) {}

  // The keys of this deployment's users, which `read` and `remove` take. Leaves out the users of another deployment,
  // whose texts are enciphered with another pass phrase.
  QStringList users() const;
  SsoUser read(const QString& userKey) const;
  void remove(const QString& userKey);

  // These find the user by the client code, and answer false when nothing could be written.
  bool save(const SsoUser& user);
  bool saveIds(const QString& clientCode, const QString& logonId, const QString& deviceId);
  bool SaveLastAccounts(const QString& clientCode, const LastAccounts& accounts);
  LastAccounts lastAccounts(const QString& clientCode) const;

 private:
  bool isReadable(const QString& userKey) const;
  QString text(const QString& userKey, const char* name) const;
  bool setTexts(const QString& clientCode, std::initializer_list<std::pair<const char*, QString>> texts);

  platform::SettingsStore& store_;
  // Settings are carried over between computers: the name before the device's id tells which one they were made on.
  QString computer_;
};
