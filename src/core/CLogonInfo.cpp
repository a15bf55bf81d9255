#include "core/CLogonInfo.h"

#include "core/CRegistry.h"
#include "core/Crypto.h"
#include "core/Deployment.h"
#include "core/Format.h"
#include "core/SsoStore.h"

namespace {

CRegistry servers() { return CRegistry::profile(QStringLiteral("Network Setting V2")); }
CRegistry preferences() { return CRegistry::profile(QStringLiteral("Logon Preference")); }

const QString kLanguage = QStringLiteral("Last Langauge");  // spelled as stored settings have it
const QString kKeepLogonId = QStringLiteral("Keep Last LogonID");
const QString kLastServer = QStringLiteral("Last Logon Server");
const QString kSsoLogonId = QStringLiteral("SSO Last LoginID");
const QString kLogonId = QStringLiteral("Last LoginID");
const QString kPlainLogonId = QStringLiteral("Last LogonID");  // as older versions kept it

CServer server(const QString& host, int port) { return {host + u':' + QString::number(port), host, port}; }

// The deployment's server for this slot; without a host when it has fewer.
Deployment::Server presetOf(int slot) { return Deployment::current().tradingServers.value(slot - 1, {.port = 0}); }

// Keeps the id from being read at a glance, no more.
QByteArray obscured(QByteArray text) {
  for (char& c : text) c = char(c ^ 0x5A);
  return text;
}

}  // namespace

CLogonInfo::CLogonInfo(bool singleSignOn) : singleSignOn_(singleSignOn) {
  readServers();
  CRegistry stored = preferences();
  KeepLogonID = stored.GetEntry(kKeepLogonId).GetNumber() != 0;
  if (KeepLogonID) LastLogonID = readLastLogonId();
  LastLogonServer = stored.GetEntry(kLastServer).GetString();
  for (const Deployment::Server& known : Deployment::current().tradingServers)
    if (!known.formerHost.isEmpty() && LastLogonServer == server(known.formerHost, known.port).text)
      LastLogonServer = server(known.host, known.port).text;
  const quint32 language = stored.GetEntry(kLanguage).GetNumber(1);
  Language = language <= 2 ? int(language) : 0;  // one that the program does not speak reads as English
  stored.GetEntry(kPlainLogonId).Delete();
}

void CLogonInfo::readServers() {
  const CRegistry stored = servers();
  for (int slot = 1; slot <= int(servers_.size()); ++slot) {
    const CRegEntry address = stored.GetEntry(QStringLiteral("Server Address %1").arg(slot));
    const QString host = address.GetString();
    const int port = int(std::min(stored.GetEntry(QStringLiteral("Server Port %1").arg(slot)).GetNumber(), 65535u));
    const Deployment::Server preset = presetOf(slot);
    if (!address.exists())
      servers_[size_t(slot - 1)] = server(preset.host, preset.port);
    else if (!host.isEmpty() && host == preset.formerHost)
      SetServer(slot, preset.host, port);
    else
      servers_[size_t(slot - 1)] = server(host, port);
  }
  if (!BuildServerList().empty()) return;
  for (int slot = 1; slot <= int(servers_.size()); ++slot)
    servers_[size_t(slot - 1)] = server(presetOf(slot).host, presetOf(slot).port);
}

QString CLogonInfo::readLastLogonId() const {
  const CRegistry stored = preferences();
  if (const QString hidden = stored.GetEntry(kSsoLogonId).GetString(); singleSignOn_ && !hidden.isEmpty())
    return DecryptLocalText(hidden);
  const QString hidden = stored.GetEntry(kLogonId).GetString();
  if (hidden.isEmpty()) return stored.GetEntry(kPlainLogonId).GetString();
  const QByteArray bytes = HexToBytes(hidden);
  return bytes.isEmpty() ? hidden : QString::fromUtf8(obscured(bytes));
}

void CLogonInfo::SavePreferences() {
  CRegistry stored = preferences();
  stored.GetEntry(kKeepLogonId).SetNumber(KeepLogonID);
  CRegEntry logonId = stored.GetEntry(singleSignOn_ ? kSsoLogonId : kLogonId);
  if (!KeepLogonID)
    logonId.SetString({});
  else if (!LastLogonID.isEmpty())
    logonId.SetString(singleSignOn_ ? EncryptLocalText(LastLogonID) : BytesToHex(obscured(LastLogonID.toUtf8())));
  stored.GetEntry(kLastServer).SetString(LastLogonServer);
  SaveLanguage();
  if (singleSignOn_) SaveSsoIds();
}

bool CLogonInfo::SaveLanguage() { return preferences().GetEntry(kLanguage).SetNumber(quint32(Language)); }

void CLogonInfo::SaveSsoIds() { SsoStore().saveIds(ClientCode, LogonID, DeviceID); }

QByteArray CLogonInfo::DigestOfPin(const QString& pin) { return ComputeSha256(pin.toUtf8()).toHex(); }

bool CLogonInfo::IsPin(const QString& pin) const {
  const QByteArray digest = DigestOfPin(pin);
  return digest == pinDigest_ || digest == newPinDigest_;
}

bool CLogonInfo::takeNewPin() {
  if (newPinDigest_.isEmpty()) return false;
  pinDigest_ = std::exchange(newPinDigest_, {});
  return true;
}

std::vector<CServer> CLogonInfo::BuildServerList() const {
  std::vector<CServer> list;
  std::copy_if(servers_.begin(), servers_.end(), std::back_inserter(list),
               [](const CServer& server) { return !server.host.isEmpty() && server.port > 0; });
  return list;
}

std::optional<CServer> CLogonInfo::FindServer(const QString& text) const {
  for (const CServer& server : BuildServerList())
    if (server.text == text) return server;
  return std::nullopt;
}

void CLogonInfo::SetServer(int slot, const QString& host, int port) {
  servers_.at(size_t(slot - 1)) = server(host, port);
  const CRegistry stored = servers();
  stored.GetEntry(QStringLiteral("Server Address %1").arg(slot)).SetString(host);
  stored.GetEntry(QStringLiteral("Server Port %1").arg(slot)).SetNumber(quint32(port));
}
