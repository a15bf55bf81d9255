// How a user proves the PIN to the trading server, and a registered computer proves that it is the one.
//
// The PIN never travels: the server hands out a public key that serves once, and gets the PIN's digest encrypted with
// it. There are two ways, by the logon type: "NS" with the logon id, "SL" with the registration of this computer.
#pragma once

#include <QString>

#include <optional>

#include "core/XmlNode.h"
#include "net/ApiClientEvent.h"

// What the logon dialogs collect, and nothing more than one connection needs.
struct LogonPost {
  QString logonId;
  QByteArray pinDigest;  // see CLogonInfo::PinDigest
  QString logonType;  // "NS", "SL", or "SR" while this computer is being registered
  QString registrationId;
  QString deviceUuid;
  QString devicePrivateKey;  // Base64 of a PEM text, as it was stored at the registration
  QString clientCode;

  // Overwrites the PIN's digest and the key, where nobody else holds the same text.
  void forgetSecrets();
};

// The PIN as requests carry it. Empty when the key is no key.
QString ProtectPin(const QByteArray& pinDigest, const QString& oneTimeKey);
// Empty when the challenge was not made for this key.
QString AnswerChallenge(const QString& challenge, const QString& devicePrivateKey);

QString BuildServiceVerifyRequest(const LogonPost& logon);
QString BuildServicePinRequest(const LogonPost& logon, const XmlNode& verifyReply);
QString BuildSsoVerifyRequest(const LogonPost& logon);
QString BuildSsoPinRequest(const LogonPost& logon, const XmlNode& verifyReply);

// None when the server refused; its code is the reply's `Result`.
std::optional<VerifiedLogon> ReadServicePinReply(const XmlNode& reply);
std::optional<VerifiedLogon> ReadSsoPinReply(const XmlNode& reply);
