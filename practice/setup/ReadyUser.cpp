#include "practice/setup/ReadyUser.h"

#include <algorithm>

#include "core/Computer.h"
#include "core/Crypto.h"
#include "practice/PracticeMarket.h"

bool registerThisComputer(PracticeMarket& market, const QString& logonId, SsoStore clients) {
  User* user = market.users.findByLogonId(logonId);
  if (!user) {
    qWarning("The practice market has no user %s.", qPrintable(logonId));
    return false;
  }
  const RsaKeyPair key = GenerateRsaKeyPair();
  const Computer& computer = user->addComputer(GetDeviceId(), Base64Decode(key.publicKey));
  market.changed();
  const bool isSaved = clients.save({.clientCode = user->clientCode,
                                     .logonId = user->logonId,
                                     .registrationId = computer.registrationId,
                                     .deviceId = computer.deviceId,
                                     .privateKey = QString::fromLatin1(key.privateKey)});
  if (!isSaved) qWarning("The client's settings can't be written.");
  return isSaved;
}
