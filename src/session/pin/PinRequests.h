// Changing the PIN. Each PIN travels as its digest, encrypted with a key that the server has given out for this once.
#pragma once

#include <QString>

class CLogonInfo;

QString BuildSsoRequestChangePin(const CLogonInfo& logon);
// These three are empty when a PIN can't be protected with the key: nothing may be sent then.
QString BuildSsoChangePin(const CLogonInfo& logon, const QByteArray& newPin, const QByteArray& oldPin,
                          const QString& oneTimeKey);
QString BuildSsoForceChangePin(const CLogonInfo& logon, const QByteArray& newPin);
QString BuildSsoFirstTimePin(const CLogonInfo& logon, const QByteArray& newPin, const QString& newLogonId);
