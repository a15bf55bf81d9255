#include "net/SecondFactor.h"

#include "core/Crypto.h"
#include "core/Numbers.h"
#include "core/Version.h"
#include "core/XmlElement.h"

namespace {

constexpr char Channel[] = "1";
constexpr char VerifyType[] = "1";

template <class Text>
void wipe(Text& text) {
  if (text.isDetached()) text.fill({});
  text.clear();
}

XmlElement& withVersion(XmlElement& request) {
  return request.attr("VersionNo", GetAppVersionText()).attr("Build", GetAppBuildText());
}

VerifiedLogon verified(const XmlNode& reply) {
  VerifiedLogon logon;
  logon.LogonID = reply.attr("LogonID");
  logon.ClientCode = reply.attr("ClientCode");
  logon.PINLastVerifyDateTime = reply.attr("PINLastVerifyDateTime");
  return logon;
}

}  // namespace

void LogonPost::forgetSecrets() {
  wipe(pinDigest);
  wipe(devicePrivateKey);
}

QString ProtectPin(const QByteArray& pinDigest, const QString& oneTimeKey) {
  if (pinDigest.isEmpty()) return {};
  return QString::fromLatin1(RsaEncryptBase64(Base64Decode(oneTimeKey), pinDigest));
}

QString AnswerChallenge(const QString& challenge, const QString& devicePrivateKey) {
  return QString::fromLatin1(RsaDecryptBase64(Base64Decode(devicePrivateKey), challenge.toLatin1()));
}

QString BuildServiceVerifyRequest(const LogonPost& logon) {
  XmlElement request("ESERVICE_REQUESTVERIFY");
  request.attr("LogonID", logon.logonId).attr("Channel", Channel);
  return withVersion(request).text();
}

QString BuildServicePinRequest(const LogonPost& logon, const XmlNode& verifyReply) {
  const QString pin = ProtectPin(logon.pinDigest, verifyReply.attr("OneTimeKey"));
  XmlElement request("ESERVICE_PINVERIFY");
  request.attr("LogonID", logon.logonId).attr("PIN", pin).attr("Channel", Channel);
  return withVersion(request).text();
}

QString BuildSsoVerifyRequest(const LogonPost& logon) {
  return XmlElement("SSO_REQUEST_VERIFY")
      .attr("ClientCode", logon.clientCode)
      .attr("VerifyType", VerifyType)
      .attr("UUID", logon.deviceUuid)
      .attr("RegistrationID", logon.registrationId)
      .text();
}

QString BuildSsoPinRequest(const LogonPost& logon, const XmlNode& verifyReply) {
  const QString pin = ProtectPin(logon.pinDigest, verifyReply.attr("OneTimeKey"));
  XmlElement request("SSO_PIN_VERIFY");
  request.attr("ClientCode", logon.clientCode)
      .attr("PIN", pin)
      .attr("Response", AnswerChallenge(verifyReply.attr("Challenge"), logon.devicePrivateKey));
  return withVersion(request).text();
}

std::optional<VerifiedLogon> ReadServicePinReply(const XmlNode& reply) {
  if (reply.attr("Result") != "1") return std::nullopt;
  return verified(reply);
}

std::optional<VerifiedLogon> ReadSsoPinReply(const XmlNode& reply) {
  const QString result = reply.attr("Result");
  VerifiedLogon logon = verified(reply);
  if (result == "1") return logon;
  if (result == "3") {
    logon.pinState = "4";
    logon.pinReminder = true;
    return logon;
  }
  if (result != "2" && result != "4") return std::nullopt;
  logon.pinState = result == "2" ? "3" : "2";
  logon.OneTimeKey = reply.attr("OneTimeKey");
  return logon;
}

int ReadRefusalCode(const XmlNode& reply) {
  const XmlNode row = reply.is("ERRORS") ? reply.firstChild("ROW") : reply;
  return leadingInt(row.attr(row.has("ErrNo") ? "ErrNo" : "Result"));
}
