#include "core/Deployment.h"

#include <QCoreApplication>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

#include "platform/SafeFile.h"

namespace {

enum class Kind { Text, File, WebAddress };

constexpr struct {
  const char* key;
  QString Deployment::*member;
  Kind kind;
} kTexts[] = {
    {"hotline", &Deployment::hotline, Kind::Text},
    {"certificateAuthority", &Deployment::certificateAuthority, Kind::File},
    {"certificateDomain", &Deployment::certificateDomain, Kind::Text},
    {"feedServers", &Deployment::feedServers, Kind::Text},
    {"distributorServer", &Deployment::distributorServer, Kind::Text},
    {"updateServer", &Deployment::updateServer, Kind::WebAddress},
    {"updateKey", &Deployment::updateKey, Kind::File},
    {"localPassPhrase", &Deployment::localPassPhrase, Kind::Text},
};
constexpr const char* kTradingServers = "tradingServers";
constexpr const char* kFeedKeyOrder = "feedKeyOrder";
constexpr const char* kPages = "pages";
constexpr const char* kNoLongerRead = "product";  // files that were written for older versions have it

bool isWebAddress(const QString& text) {
  const QUrl url(text, QUrl::StrictMode);
  return url.isValid() && !url.host().isEmpty() && (url.scheme() == u"https" || url.scheme() == u"http");
}

class Reader {
 public:
  Reader(const QString& file, const QJsonObject& root)
      : file_(file), folder_(QFileInfo(file).absoluteDir()), root_(root) {}

  Deployment read() {
    Deployment result;
    for (const auto& text : kTexts) {
      const QString name = QLatin1String(text.key);
      if (root_.contains(name)) readText(name, root_[name], text.kind, result.*text.member);
    }
    readServers(result.tradingServers);
    readFeedKeyOrder(result.feedKeyOrder);
    readPages(result.pages);
    for (const QString& key : root_.keys())
      if (!isKnown(key)) warn(key, "is no key of a deployment");
    if (result.tradingServers.isEmpty()) fail(QLatin1String(kTradingServers), "names no server: nobody can log on");
    if (result.certificateDomain.isEmpty())
      fail(QStringLiteral("certificateDomain"), "is empty: no server is trusted, and nobody can log on");
    if (result.localPassPhrase.isEmpty())
      fail(QStringLiteral("localPassPhrase"), "is empty: registrations can't be kept");
    if (result.hotline.isEmpty()) warn(QStringLiteral("hotline"), "is empty: many sentences name it");
    if (isUseless_) result.fault = {file_, Deployment::Fault::Damaged};
    return result;
  }

 private:
  void warn(const QString& key, const char* what) {
    qWarning("Deployment file %s: \"%s\" %s.", qUtf8Printable(file_), qUtf8Printable(key), what);
  }

  void fail(const QString& key, const char* what) {
    warn(key, what);
    isUseless_ = true;
  }

  static bool isKnown(const QString& key) {
    return key == QLatin1String(kTradingServers) || key == QLatin1String(kPages) ||
           key == QLatin1String(kFeedKeyOrder) || key == QLatin1String(kNoLongerRead) ||
           std::any_of(std::begin(kTexts), std::end(kTexts),
                       [&](const auto& text) { return key == QLatin1String(text.key); });
  }

  void readText(const QString& key, const QJsonValue& value, Kind kind, QString& into) {
    if (!value.isString()) return warn(key, "should be a text");
    const QString text = value.toString();
    if (text.isEmpty()) {
      into.clear();
    } else if (kind == Kind::WebAddress && !isWebAddress(text)) {
      warn(key, "should be a web address with http or https");
    } else {
      into = kind == Kind::File ? QDir::cleanPath(folder_.absoluteFilePath(text)) : text;
    }
  }

  void readServers(QVector<Deployment::Server>& servers) {
    const QString key = QLatin1String(kTradingServers);
    const QJsonValue list = root_[key];
    if (!list.isUndefined() && !list.isArray()) return warn(key, "should be a list");
    for (const QJsonValue& entry : list.toArray()) {
      Deployment::Server server;
      server.host = entry[u"host"].toString();
      if (server.host.isEmpty()) {
        warn(key, "has an entry without a host");
        continue;
      }
      server.formerHost = entry[u"formerHost"].toString();
      // Also takes a number in quotation marks.
      if (const QJsonValue port = entry[u"port"]; !port.isUndefined()) server.port = port.toVariant().toInt();
      if (server.port < 1 || server.port > 65535) fail(key, "has an entry with a port that is none");
      servers.append(server);
    }
  }

  void readFeedKeyOrder(FeedKeyOrder& order) {
    const QString key = QLatin1String(kFeedKeyOrder);
    if (!root_.contains(key)) return;
    const QJsonArray list = root_[key].toArray();
    const auto isPosition = [](const QJsonValue& value) { return value.toInt(-1) >= 0 && value.toInt() < 32; };
    if (size_t(list.size()) != order.size() || !std::all_of(list.begin(), list.end(), isPosition))
      return warn(key, "should be a list of 32 numbers from 0 to 31");
    std::transform(list.begin(), list.end(), order.begin(), [](const QJsonValue& value) { return value.toInt(); });
  }

  void readPages(QMap<QString, QString>& pages) {
    const QString key = QLatin1String(kPages);
    const QJsonValue object = root_[key];
    if (!object.isUndefined() && !object.isObject()) return warn(key, "should be an object");
    const QJsonObject entries = object.toObject();
    for (auto entry = entries.begin(); entry != entries.end(); ++entry) {
      QString address;
      readText(entry.key(), entry.value(), Kind::WebAddress, address);
      if (!address.isEmpty()) pages[entry.key()] = address;
    }
  }

  const QString file_;
  const QDir folder_;
  const QJsonObject root_;
  bool isUseless_ = false;
};

QString chosenFile() {
  const QString named = qEnvironmentVariable("HALVEX_DEPLOYMENT");
  return named.isEmpty() ? QCoreApplication::applicationDirPath() + QStringLiteral("/deployment.json") : named;
}

Deployment& instance(const Deployment* first = nullptr) {
  static Deployment deployment = first ? *first : Deployment::load(chosenFile());
  return deployment;
}

}  // namespace

const Deployment& Deployment::current() { return instance(); }
void Deployment::use(Deployment deployment) { instance(&deployment) = deployment; }

QUrl Deployment::page(const QString& name, int language) const {
  if (language == 1 || language == 2) {
    for (const QString& suffix :
         {language == 1 ? QStringLiteral("Traditional") : QStringLiteral("Simplified"), QStringLiteral("Chinese")})
      if (const QUrl page = this->page(name + suffix); !page.isEmpty()) return page;
  }
  return page(name);
}

Deployment Deployment::load(const QString& file) {
  QFile source(file);
  if (!source.open(QIODevice::ReadOnly)) {
    qWarning("The deployment file %s can't be read: %s.", qUtf8Printable(file), qUtf8Printable(source.errorString()));
    return {.fault = Fault{file, source.exists() ? Fault::Closed : Fault::Missing}};
  }
  QJsonParseError error;
  const QByteArray json = source.readAll();
  const auto document = QJsonDocument::fromJson(json, &error);
  if (!document.isObject()) {
    const int line = 1 + int(json.left(error.offset).count('\n'));
    qWarning("The deployment file %s is damaged in line %d: %s.", qUtf8Printable(file), line,
             qUtf8Printable(error.errorString()));
    return {.fault = Fault{file, Fault::Damaged}};
  }
  return Reader(file, document.object()).read();
}

bool Deployment::save(const QString& file) const {
  const QDir folder = QFileInfo(file).absoluteDir();
  QJsonObject root;
  for (const auto& text : kTexts) {
    const QString& value = this->*text.member;
    root[QLatin1String(text.key)] =
        text.kind == Kind::File && !value.isEmpty() ? folder.relativeFilePath(value) : value;
  }
  QJsonArray servers;
  for (const Server& server : tradingServers) {
    QJsonObject entry{{"host", server.host}, {"port", server.port}};
    if (!server.formerHost.isEmpty()) entry[u"formerHost"] = server.formerHost;
    servers.append(entry);
  }
  root[QLatin1String(kTradingServers)] = servers;
  QJsonArray order;
  for (const int position : feedKeyOrder) order.append(position);
  root[QLatin1String(kFeedKeyOrder)] = order;
  QJsonObject addresses;
  for (auto page = pages.begin(); page != pages.end(); ++page) addresses[page.key()] = page.value();
  root[QLatin1String(kPages)] = addresses;

  const QString fault = platform::saveFile(file, QJsonDocument(root).toJson());
  if (!fault.isEmpty())
    qWarning("The deployment file %s can't be written: %s.", qUtf8Printable(file), qUtf8Printable(fault));
  return fault.isEmpty();
}
