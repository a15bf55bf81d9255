#include "shell/update/UpdateSwap.h"

#include <QDebug>
#include <QDir>
#include <QFile>
#include <QFileInfo>

#include "core/CRegistry.h"
#include "core/Folders.h"
#include "core/Version.h"
#include "shell/update/UpdatePackage.h"

using namespace Qt::StringLiterals;

namespace {

CRegEntry nextVersion() { return CRegistry::profile(u"Version Setting"_s).GetEntry(u"Next Version No"_s); }
CRegEntry nextProgram() { return CRegistry::profile(u"Version Setting"_s).GetEntry(u"Next Version Source Path"_s); }

bool isInFolder(const QString& program) {
  const QString place = QFileInfo(program).canonicalPath();
  return !place.isEmpty() && place == QFileInfo(update::folder()).canonicalFilePath();
}

// Everything that can fail for a reason of its own happens to a copy beside the running program.
bool exchange(const QString& running, const QString& copy) {
  const QFileInfo old(running);
  const QString backup = old.path() + u'/' + old.completeBaseName() + u".bak"_s;
  if (!QFile::setPermissions(copy, old.permissions())) return false;
  QFile::remove(backup);
  if (!QFile::rename(running, backup)) return false;
  if (QFile::rename(copy, running)) return true;
  QFile::rename(backup, running);
  return false;
}

}  // namespace

QString update::folder() {
  const QString path = stateFolder() + u"/update"_s;
  QDir().mkpath(path);
  QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
  return path;
}

void update::discard(const QString& program) {
  QFile::remove(program);
  QFile::remove(signatureOf(program));
}

void update::prepareSwap(const QString& version, const QString& program) {
  nextVersion().SetString(version);
  nextProgram().SetString(program);
}

void update::forgetSwap() {
  if (nextVersion().GetString().isEmpty() && nextProgram().GetString().isEmpty()) return;
  prepareSwap({}, {});
}

bool update::swapProgram(const QString& running, bool anyVersion) {
  const QString version = nextVersion().GetString(), program = nextProgram().GetString();
  if (version.isEmpty() || !(anyVersion || IsNewerThanAppVersion(version)) || !isInFolder(program)) return false;
  const QString copy = running + u".new"_s;
  QFile::remove(copy);
  const bool isDone =
      QFile::copy(program, copy) && isGenuine(version, copy, signatureOf(program)) && exchange(running, copy);
  if (!isDone) {
    qWarning() << "Version" << version << "could not take the place of" << running;
    QFile::remove(copy);
    return false;
  }
  qInfo() << "The program is now version" << version;
  discard(program);
  return true;
}
