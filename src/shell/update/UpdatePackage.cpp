#include "shell/update/UpdatePackage.h"

#include <QCryptographicHash>
#include <QDebug>
#include <QFile>
#include <QFileInfo>

#include "core/Crypto.h"
#include "core/Deployment.h"
#include "shell/update/CUnzipper.h"

namespace {

QByteArray contentOf(const QString& file) {
  QFile source(file);
  return source.open(QFile::ReadOnly) ? source.readAll() : QByteArray();
}

}  // namespace

QByteArray signedTextOf(const QString& version, const QString& program) {
  QFile file(program);
  QCryptographicHash digest(QCryptographicHash::Sha256);
  if (!file.open(QFile::ReadOnly) || !digest.addData(&file)) return {};
  return version.toUtf8() + '\n' + digest.result().toHex() + '\n';
}

bool isGenuine(const QString& version, const QString& program, const QString& signatureFile) {
  const QByteArray text = signedTextOf(version, program);
  const bool isOurs = !text.isEmpty() &&
                      IsSignedBy(contentOf(Deployment::current().updateKey), text, contentOf(signatureFile));
  if (!isOurs) qWarning() << program << "is not version" << version << "as signed with the update key. It is refused.";
  return isOurs;
}

bool unpackUpdate(const QString& version, const QString& archive, const QString& program,
                  const QString& signatureFile) {
  const qint64 packedSize = QFileInfo(archive).size();
  qint64 size = 0;
  CUnzipper unzipper;
  const bool isUnpacked = unzipper.Open(archive) && unzipper.ExtractFirstFile(size, program) && size > packedSize;
  unzipper.Close();
  QFile::remove(archive);
  if (!isUnpacked) qWarning() << archive << "could not be unpacked";
  if (isUnpacked && isGenuine(version, program, signatureFile)) return true;
  QFile::remove(program);
  QFile::remove(signatureFile);
  return false;
}
