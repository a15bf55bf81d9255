// Builds and reads the messages by which a user proves the PIN to the trading server, and a registered computer its
// registration.
//
// The PIN itself is never sent: the server hands out a public key that serves once, and gets the PIN's digest encrypted
// with it. There are two ways, by the logon type: "NS" with the logon id, "SL" with the registration of this computer.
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

  // Overwrites the digest and the key in memory, unless a copy of this object still uses them.
  void forgetSecrets();
};

// Encrypts the PIN's digest for a request. Empty without a digest or a valid key.
QString ProtectPin(const QByteArray& pinDigest, const QString& oneTimeKey);
// Decrypts the challenge, which proves that this computer has the key. Empty when it was not encrypted for this key.
QString AnswerChallenge(const QString& challenge, const QString& devicePrivateKey);

// The verify request asks for a one-time key, and the PIN request sends the PIN encrypted with it. Without a valid key
// in the reply, the PIN is left empty, and the server refuses it.
QString BuildServiceVerifyRequest(const LogonPost& logon);
QString BuildServicePinRequest(const LogonPost& logon, const XmlNode& verifyReply);
QString BuildSsoVerifyRequest(const LogonPost& logon);
QString BuildSsoPinRequest(const LogonPost& logon, const XmlNode& verifyReply);

// None when the server refused.
std::optional<VerifiedLogon> ReadServicePinReply(const XmlNode& reply);
std::optional<VerifiedLogon> ReadSsoPinReply(const XmlNode& reply);
// The server's code for a refusal: the reply's `Result`, or the number of its error. 0 when it has none.
int ReadRefusalCode(const XmlNode& reply);
