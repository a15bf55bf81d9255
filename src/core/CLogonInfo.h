// The one record of the current logon: what the user typed and chose, what the server said of it, and the trading
// servers there are. Keeps the preferences and the servers in the user's settings. For the GUI thread.
#pragma once

#include <QByteArray>
#include <QString>

#include <array>
#include <optional>
#include <vector>

struct CServer {
  QString text;  // "host:port": what lists show, and how a server is found again
  QString host;
  int port = 0;
  friend bool operator==(const CServer&, const CServer&) = default;
};

class CLogonInfo {
 public:
  // Reads the settings. A server that was never saved there is the deployment's.
  explicit CLogonInfo(bool singleSignOn = true);

  // The current session
  QString LogonID;
  QString LogonType;   // "NS" by logon id, "SL" from a registered computer, "SR" to register one
  QString ClientCode;  // the next four are those of the registered computer
  QString RegistrationID;
  QString DeviceID;
  QString PKey;
  QString OneTimeKey;  // encrypts a new PIN where one is due; empty otherwise
  QString PinState;    // "2" first PIN, "3" forced change, "4" reminder; nothing to do otherwise
  bool PinReminder = false;

  // The PIN itself is nowhere: every later use works on its SHA-256, as 64 hexadecimal digits.
  void SetPin(const QString& pin) { SetPinDigest(DigestOfPin(pin)); }
  void SetPinDigest(const QByteArray& digest) {
    pinDigest_ = digest;
    newPinDigest_.clear();
  }
  bool IsPin(const QString& pin) const;
  const QByteArray& PinDigest() const { return pinDigest_; }
  static QByteArray DigestOfPin(const QString& pin);
  // From the request for a new PIN until its answer, which may never come, either the old or the new PIN may hold.
  void expectPinDigest(const QByteArray& digest) { newPinDigest_ = digest; }
  void forgetNewPin() { newPinDigest_.clear(); }  // the server has refused the change
  bool mayNewPinHold() const { return !newPinDigest_.isEmpty(); }
  const QByteArray& NewPinDigest() const { return newPinDigest_; }
  // Puts the new PIN in the place of the old one, which the server has refused. False when there is no new one.
  bool takeNewPin();

  // Preferences. They are written after a successful logon.
  bool KeepLogonID = false;
  QString LastLogonID;
  QString LastLogonServer;  // a CServer's text
  int Language = 1;         // 0 English, 1 Traditional, 2 Simplified Chinese
  void SavePreferences();
  bool SaveLanguage();  // false when it could not be written
  // Writes the logon id and the id of this computer to the registered user's entry in SsoStore.
  void SaveSsoIds();

  // Servers without an address or a port are left out.
  std::vector<CServer> BuildServerList() const;
  std::optional<CServer> FindServer(const QString& text) const;
  // `slot` from 1 to 5. Written at once.
  void SetServer(int slot, const QString& host, int port);
  const CServer& ServerSlot(int slot) const { return servers_.at(size_t(slot - 1)); }

 private:
  void readServers();
  QString readLastLogonId() const;

  const bool singleSignOn_;
  QByteArray pinDigest_, newPinDigest_;
  std::array<CServer, 5> servers_;
};
