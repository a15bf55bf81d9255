#include "session/registration/RegistrationRequests.h"

#include "core/Version.h"
#include "core/XmlElement.h"
#include "net/SecondFactor.h"

namespace {

QString withProgram(XmlElement& request) {
  return request.attr("Provider", "N")
      .attr("Channel", "1")
      .attr("VersionNo", GetAppVersionText())
      .attr("Build", GetAppBuildText())
      .text();
}

}  // namespace

QString BuildSsoRequestRegistration(const QString& logonId) {
  return withProgram(XmlElement("SSO_REQUEST_REGISTRATION").attr("LogonID", logonId));
}

QString BuildSsoRegistration(const RegistrationEntries& entries, const QString& oneTimeKey) {
  const QString pin = ProtectPin(entries.pinDigest, oneTimeKey);
  if (pin.isEmpty()) return {};
  return withProgram(XmlElement("SSO_REGISTRATION")
                         .attr("LogonID", entries.logonId)
                         .attr("IDNo", entries.identity)
                         .attr("PIN", pin)
                         .attr("MobileCountryCode", entries.countryCode)
                         .attr("MobileNo", entries.mobileNo));
}

QString BuildSsoRegistrationVerify(const QString& logonId, const QString& smsCode, const QString& deviceId,
                                   const QString& publicKey) {
  return withProgram(XmlElement("SSO_REGISTRATION_VERIFY")
                         .attr("LogonID", logonId)
                         .attr("SMSCode", smsCode)
                         .attr("UUID", deviceId)
                         .attr("ClientKey", publicKey));
}
