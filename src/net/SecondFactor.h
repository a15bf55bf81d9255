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
  QByteArray pinDigest;  // SHA-256, as hexadecimal digits
  QString logonType;     // "NS", "SL", or "SR" while this computer is being registered
  QString registrationId;
  QString deviceUuid;
  QString devicePrivateKey;  // Base64 of a PEM text, as it was stored at the registration
  QString clientCode;

  // Overwrites the digest and the key, where nobody else holds the same text.
  void forgetSecrets();
};

// The PIN's digest as requests carry it. Empty when there is no digest, or the key is no key.
QString ProtectPin(const QByteArray& pinDigest, const QString& oneTimeKey);
// Empty when the challenge was not made for this key.
QString AnswerChallenge(const QString& challenge, const QString& devicePrivateKey);

// First a key is asked for, then the PIN goes out under it. When the key is none, the PIN is left empty, and the
// server refuses it.
QString BuildServiceVerifyRequest(const LogonPost& logon);
QString BuildServicePinRequest(const LogonPost& logon, const XmlNode& verifyReply);
QString BuildSsoVerifyRequest(const LogonPost& logon);
QString BuildSsoPinRequest(const LogonPost& logon, const XmlNode& verifyReply);

// None when the server refused.
std::optional<VerifiedLogon> ReadServicePinReply(const XmlNode& reply);
std::optional<VerifiedLogon> ReadSsoPinReply(const XmlNode& reply);
// The server's code for a refusal: the reply's `Result`, or the number of its error. 0 when it has none.
int ReadRefusalCode(const XmlNode& reply);
