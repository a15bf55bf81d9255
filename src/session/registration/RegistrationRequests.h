// Registering this computer for a user takes three requests: for a key, with the user's data, and with the code that
// has come by SMS.
#pragma once

#include <QString>

struct RegistrationEntries {
  QString logonId;
  QString identity;      // the first characters of the document's number
  QByteArray pinDigest;
  QString countryCode;
  QString mobileNo;
};

QString BuildSsoRequestRegistration(const QString& logonId);
// Empty when the PIN can't be protected with this key: nothing may be sent then.
QString BuildSsoRegistration(const RegistrationEntries& entries, const QString& oneTimeKey);
QString BuildSsoRegistrationVerify(const QString& logonId, const QString& smsCode, const QString& deviceId,
                                   const QString& publicKey);
