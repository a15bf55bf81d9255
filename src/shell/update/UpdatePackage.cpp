#include "shell/update/UpdatePackage.h"

#include <QCryptographicHash>
#include <QDebug>
#include <QFile>
#include <QFileInfo>

#include "core/Crypto.h"
#include "core/Deployment.h"
#include "shell/update/CUnzipper.h"
#include "web/WebEngineFile.h"

namespace {

QByteArray contentOf(const QString& file) {
  QFile source(file);
  return source.open(QFile::ReadOnly) ? source.readAll() : QByteArray();
}

// Empty when a file can't be read.
QByteArray signedTextOf(const QString& version, const PackageFiles& files) {
  QStringList signedFiles{files.program};
  if (QFile::exists(files.plugin)) signedFiles << files.plugin;
  QByteArray text = version.toUtf8() + '\n';
  for (const QString& name : signedFiles) {
    QFile file(name);
    QCryptographicHash digest(QCryptographicHash::Sha256);
    if (!file.open(QFile::ReadOnly) || !digest.addData(&file)) return {};
    text += digest.result().toHex() + '\n';
  }
  return text;
}

bool extractPackage(const QString& archive, const PackageFiles& files) {
  QFile::remove(files.plugin);  // that of an earlier download
  qint64 programSize = 0, pluginSize = 0;
  CUnzipper unzipper(kLargestPart);
  if (!unzipper.Open(archive) || !unzipper.ExtractFirstFile(programSize, files.program)) return false;
  if (unzipper.contains(kWebEngineFile) && !unzipper.extract(kWebEngineFile, pluginSize, files.plugin)) return false;
  return programSize + pluginSize > QFileInfo(archive).size();
}

}  // namespace

PackageFiles PackageFiles::beside(const QString& program) {
  return {program, program + QStringLiteral(".plugin"), program + QStringLiteral(".sig")};
}

void PackageFiles::remove() const {
  for (const QString& file : {program, plugin, signature}) QFile::remove(file);
}

bool isGenuine(const QString& version, const PackageFiles& files) {
  const QByteArray text = signedTextOf(version, files);
  if (!text.isEmpty() && IsSignedBy(contentOf(Deployment::current().updateKey), text, contentOf(files.signature)))
    return true;
  qWarning() << files.program << "is not version" << version << "as signed with the update key. It is refused.";
  return false;
}

bool unpackUpdate(const QString& version, const QString& archive, const PackageFiles& files) {
  const bool isUnpacked = extractPackage(archive, files);
  QFile::remove(archive);
  if (!isUnpacked) qWarning() << archive << "could not be unpacked";
  if (isUnpacked && isGenuine(version, files)) return true;
  files.remove();
  return false;
}
