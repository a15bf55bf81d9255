#include "shell/update/UpdateSwap.h"

#include <QDebug>
#include <QDir>
#include <QFile>
#include <QFileInfo>

#include "core/CRegistry.h"
#include "core/Folders.h"
#include "core/Version.h"
#include "shell/update/UpdatePackage.h"
#include "web/WebEngineFile.h"

using namespace Qt::StringLiterals;

namespace {

CRegEntry nextVersion() { return CRegistry::profile(u"Version Setting"_s).GetEntry(u"Next Version No"_s); }
CRegEntry nextProgram() { return CRegistry::profile(u"Version Setting"_s).GetEntry(u"Next Version Source Path"_s); }

bool isInFolder(const QString& program) {
  const QString place = QFileInfo(program).canonicalPath();
  return !place.isEmpty() && place == QFileInfo(update::folder()).canonicalFilePath();
}

QString backupOf(const QString& installed) {
  const QFileInfo file(installed);
  return file.path() + u'/' + file.completeBaseName() + u".bak"_s;
}

// Also where nothing is installed yet.
bool exchange(const QString& installed, const QString& copy) {
  QFile::remove(backupOf(installed));
  if (QFile::exists(installed) && !QFile::rename(installed, backupOf(installed))) return false;
  if (QFile::rename(copy, installed)) return true;
  QFile::rename(backupOf(installed), installed);
  return false;
}

// The plug-in goes first: should the power fail in between, the old program is offered the update again.
bool exchangeBoth(const QString& running, const QString& plugin, const PackageFiles& copies) {
  if (!QFile::exists(copies.plugin)) return exchange(running, copies.program);
  if (!exchange(plugin, copies.plugin)) return false;
  if (exchange(running, copies.program)) return true;
  QFile::remove(plugin);
  QFile::rename(backupOf(plugin), plugin);
  return false;
}

// Everything that can fail for a reason of its own happens to copies beside the running program. It is they that are
// checked, so what is installed is what was signed.
bool install(const QString& version, const PackageFiles& package, const QString& running) {
  const QString plugin = QFileInfo(running).dir().filePath(kWebEngineFile);
  const PackageFiles copies{running + u".new"_s, plugin + u".new"_s, package.signature};
  const auto removeCopies = [&] { QFile::remove(copies.program), QFile::remove(copies.plugin); };
  const auto copy = [&](const QString& from, const QString& to) {
    return QFile::copy(from, to) && QFile::setPermissions(to, QFile::permissions(running));
  };
  removeCopies();
  const bool isCopied =
      copy(package.program, copies.program) && (!QFile::exists(package.plugin) || copy(package.plugin, copies.plugin));
  const bool isDone = isCopied && isGenuine(version, copies) && exchangeBoth(running, plugin, copies);
  removeCopies();
  return isDone;
}

}  // namespace

QString update::folder() {
  const QString path = stateFolder() + u"/update"_s;
  QDir().mkpath(path);
  QFile::setPermissions(path, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
  return path;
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
  const PackageFiles package = PackageFiles::beside(program);
  if (!install(version, package, running)) {
    qWarning() << "Version" << version << "could not take the place of" << running;
    return false;
  }
  qInfo() << "The program is now version" << version;
  package.remove();
  return true;
}
