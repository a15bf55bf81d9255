#include "practice/setup/MarketFolder.h"

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QJsonDocument>
#include <QJsonObject>
#include <QSslCertificate>
#include <QSslKey>

#include "core/Deployment.h"
#include "practice/setup/CertificateAuthority.h"

using namespace Qt::StringLiterals;

namespace {

const QString kDomain = u"practice.halvex.example"_s;
const QString kHost = u"127.0.0.1"_s;

constexpr struct {
  const char* name;
  quint16 Ports::*port;
} kPorts[] = {
    {"trading", &Ports::trading}, {"feed", &Ports::feed},       {"distributor", &Ports::distributor},
    {"web", &Ports::web},         {"control", &Ports::control},
};

QByteArray read(const QString& file) {
  QFile source(file);
  return source.open(QIODevice::ReadOnly) ? source.readAll() : QByteArray();
}

bool write(const QString& file, const QByteArray& content) {
  const QString problem = platform::replaceFile(file, content);
  if (!problem.isEmpty()) qWarning("%s can't be written: %s", qPrintable(file), qPrintable(problem));
  return problem.isEmpty();
}

KeyAndCertificate introduce(Certificate kind, const CertificateAuthority& authority) {
  const QString name = u"trade1."_s + kDomain;
  switch (kind) {
    case Certificate::Expired:
      return authority.issue({.hostName = name, .daysValid = 30, .startsDaysAgo = 60});
    case Certificate::SelfSigned:
      return CertificateAuthority::issueSelfSigned({.hostName = name});
    case Certificate::OtherDomain:
      return authority.issue({.hostName = u"trade1.other.example"_s});
    case Certificate::DomainInTheMiddle:
      return authority.issue({.hostName = name + u".evil.example"_s});
    case Certificate::Good:
      break;
  }
  return authority.issue({.hostName = name});
}

}  // namespace

// An absolute path, since the deployment file names paths in it, and the client may run in any folder.
MarketFolder::MarketFolder(const QString& path) : path_(QDir(path).absolutePath()) {}

bool MarketFolder::isPrepared() const { return QFile::exists(file("authority.key")); }

platform::FileLock MarketFolder::lock() const { return platform::FileLock(file("lock"), std::chrono::milliseconds(0)); }

bool MarketFolder::isHeldBy(const platform::FileLock& lock) const {
  if (lock) return true;
  const char* cause = QFileInfo(path_).isWritable() ? "runs already" : "can't run: this user may not write there";
  qWarning("The market in %s %s.", qPrintable(path_), cause);
  return false;
}

bool MarketFolder::prepare(const QString& path, const Ports& ports) {
  if (!QDir().mkpath(path)) {
    qWarning("The folder %s can't be made.", qPrintable(path));
    return false;
  }
  const MarketFolder folder(path);
  const platform::FileLock lock = folder.lock();
  if (!folder.isHeldBy(lock)) return false;
  const KeyAndCertificate authority = CertificateAuthority::create().own();
  return !authority.key.isEmpty() && write(folder.file("authority.key"), authority.key) &&
         write(folder.file("authority.pem"), authority.certificate) && folder.savePorts(ports);
}

Ports MarketFolder::ports() const {
  const QJsonObject saved = QJsonDocument::fromJson(read(file("ports.json"))).object();
  Ports ports;
  for (const auto& [name, port] : kPorts) ports.*port = quint16(saved[QLatin1StringView(name)].toInt());
  return ports;
}

bool MarketFolder::savePorts(const Ports& ports) const {
  QJsonObject saved;
  for (const auto& [name, port] : kPorts) saved.insert(QLatin1StringView(name), ports.*port);
  return write(file("ports.json"), QJsonDocument(saved).toJson()) && deployment(ports).save(deploymentFile());
}

Deployment MarketFolder::deployment(const Ports& ports) const {
  const auto address = [](quint16 port) { return QString(kHost + u':' + QString::number(port)); };
  const QString web = u"http://"_s + address(ports.web);
  Deployment deployment;
  deployment.hotline = u"+852 0000 0000"_s;
  deployment.tradingServers = {{.host = kHost, .port = ports.trading}};
  deployment.certificateAuthority = file("authority.pem");
  deployment.certificateDomain = kDomain;
  deployment.feedServers = address(ports.feed);
  deployment.distributorServer = address(ports.distributor);
  deployment.updateServer = web + u"/update"_s;
  deployment.updateKey = file("update.pem");
  deployment.localPassPhrase = u"MarbleQuietLanternSix"_s;
  const auto addPage = [&](const QString& name, const QString& suffix = {}, const QString& query = {}) {
    deployment.pages[name + suffix] = web + u"/page/"_s + name + query;
  };
  for (const QString& page : {u"website"_s, u"priceAlertApp"_s, u"optionChain1"_s, u"optionChain2"_s}) addPage(page);
  for (const QString& page : {u"password"_s, u"userGuide"_s, u"orderHelp"_s}) {
    addPage(page, {}, u"?lang=en"_s);
    addPage(page, u"Traditional"_s, u"?lang=tw"_s);
    addPage(page, u"Simplified"_s, u"?lang=cn"_s);
  }
  deployment.pages[u"indexLists"_s] = web + u"/vendor/"_s;
  return deployment;
}

QSslConfiguration MarketFolder::tls(Certificate kind) const {
  const CertificateAuthority authority({read(file("authority.key")), read(file("authority.pem"))});
  const KeyAndCertificate own = introduce(kind, authority);
  QSslConfiguration tls = QSslConfiguration::defaultConfiguration();
  tls.setLocalCertificate(QSslCertificate(own.certificate));
  tls.setPrivateKey(QSslKey(own.key, QSsl::Ec));
  tls.setPeerVerifyMode(QSslSocket::VerifyNone);
  return tls;
}
