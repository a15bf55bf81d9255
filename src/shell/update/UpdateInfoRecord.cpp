#include "shell/update/UpdateInfoRecord.h"

#include <QDebug>
#include <QRegularExpression>

#include "core/Deployment.h"

using namespace Qt::StringLiterals;

namespace {

// Version and installer become parts of file names.
bool isPlainName(const QString& text) {
  static const QRegularExpression plain(u"^[A-Za-z0-9_-][A-Za-z0-9._-]*$"_s);
  return plain.match(text).hasMatch();
}

bool liesBelow(const QUrl& address, const QString& folder) {
  const QUrl top(folder);
  const bool isWeb = address.scheme() == u"https" || address.scheme() == u"http";
  const QString path = address.path() + u'/';
  return isWeb && !top.host().isEmpty() && address.scheme() == top.scheme() && address.authority() == top.authority() &&
         path.startsWith(top.path().endsWith(u'/') ? top.path() : top.path() + u'/') && !path.contains(u"/../");
}

}  // namespace

QString UpdateInfoRecord::packageName() const {
  return installerName.contains(u'.') ? installerName.section(u'.', 0, -2) : installerName;
}

std::optional<UpdateInfoRecord> UpdateInfoRecord::parse(const QString& info) {
  const QStringList fields = info.split(u';', Qt::SkipEmptyParts);
  if (fields.size() < 4) return std::nullopt;
  UpdateInfoRecord record;
  record.version = fields[0];
  record.isMandatory = fields[1] == u"1";
  record.baseUrl = QUrl(fields[2], QUrl::StrictMode);
  record.installerName = fields[3];
  record.isShown = fields.value(4, u"1"_s) == u"1";
  if (isPlainName(record.version) && isPlainName(record.installerName) &&
      liesBelow(record.baseUrl, Deployment::current().updateServer))
    return record;
  qWarning() << "The offered version is not one of this deployment's update server:" << info;
  return std::nullopt;
}
