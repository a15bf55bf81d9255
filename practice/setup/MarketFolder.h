// What a practice market keeps in its folder:
//
//   deployment.json   what the client reads to find and trust this market
//   ports.json        where each door was last; where that is taken, or 0, the market takes a free one
//   lock              held by the market while it runs
//   authority.pem     the certificate authority that the client trusts; authority.key signs for it
//   update.pem        the key that the client checks new versions with; update.key signs them
//   state.json        everything that clients have done: orders, money, settings …
#pragma once

#include <QSslConfiguration>
#include <QString>

#include "core/Deployment.h"
#include "platform/SafeFile.h"

struct Ports {
  quint16 trading = 0;
  quint16 feed = 0;
  quint16 distributor = 0;
  quint16 web = 0;
  quint16 control = 0;

  // Fixed ports for a market that people trade in.
  static constexpr Ports usual() { return {28801, 28802, 28803, 28804, 28805}; }
};

// The certificate of the servers. All but the first are for tests.
enum class Certificate { Good, Expired, SelfSigned, OtherDomain, DomainInTheMiddle };

class MarketFolder {
 public:
  explicit MarketFolder(const QString& path);

  // Makes the folder with fresh keys, and keeps the state of an earlier market. False, with the cause in the log, when
  // that fails or a market runs there.
  static bool prepare(const QString& path, const Ports& ports = {});

  bool isPrepared() const;

  // Held by the market that uses the folder: there can be only one.
  platform::FileLock lock() const;
  // False, with the cause in the log, when another market has the lock.
  bool isHeldBy(const platform::FileLock& lock) const;

  QString file(const char* name) const { return path_ + u'/' + QLatin1String(name); }
  QString deploymentFile() const { return file("deployment.json"); }

  Ports ports() const;
  // Also writes them into the client's deployment file.
  bool savePorts(const Ports& ports) const;

  QSslConfiguration tls(Certificate kind) const;

 private:
  Deployment deployment(const Ports& ports) const;

  QString path_;
};
