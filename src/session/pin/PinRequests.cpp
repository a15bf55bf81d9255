#include "session/pin/PinRequests.h"

#include "core/CLogonInfo.h"
#include "core/XmlElement.h"
#include "net/SecondFactor.h"

QString BuildSsoRequestChangePin(const CLogonInfo& logon) {
  return XmlElement("SSO_REQUEST_CHANGE_PIN")
      .attr("LogonID", logon.LogonID)
      .attr("UUID", logon.DeviceID)
      .attr("RegistrationID", logon.RegistrationID)
      .text();
}

QString BuildSsoChangePin(const CLogonInfo& logon, const QByteArray& newPin, const QByteArray& oldPin,
                          const QString& oneTimeKey) {
  const QString protectedNew = ProtectPin(newPin, oneTimeKey);
  const QString protectedOld = ProtectPin(oldPin, oneTimeKey);
  if (protectedNew.isEmpty() || protectedOld.isEmpty()) return {};
  return XmlElement("SSO_CHANGE_PIN")
      .attr("LogonID", logon.LogonID)
      .attr("PIN", protectedNew)
      .attr("Old_PIN", protectedOld)
      .text();
}

QString BuildSsoForceChangePin(const CLogonInfo& logon, const QByteArray& newPin) {
  const QString pin = ProtectPin(newPin, logon.OneTimeKey);
  if (pin.isEmpty()) return {};
  return XmlElement("SSO_FORCE_CHANGE_PIN").attr("LogonID", logon.LogonID).attr("PIN", pin).text();
}

QString BuildSsoFirstTimePin(const CLogonInfo& logon, const QByteArray& newPin, const QString& newLogonId) {
  const QString pin = ProtectPin(newPin, logon.OneTimeKey);
  if (pin.isEmpty()) return {};
  return XmlElement("SSO_FIRSTTIME_PIN")
      .attr("LogonID", logon.LogonID)
      .attr("PIN", pin)
      .attr("NewLogonID", newLogonId)
      .text();
}
