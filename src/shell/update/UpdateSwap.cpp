#include "shell/update/UpdateSwap.h"

#include <QDebug>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QJsonObject>
#include <QPluginLoader>
#include <QProcess>
#include <QTemporaryFile>

#include <filesystem>

#include "core/CRegistry.h"
#include "core/Computer.h"
#include "core/Folders.h"
#include "core/Version.h"
#include "resources/Text.h"
#include "shell/update/UpdatePackage.h"
#include "web/WebEngineFile.h"
#include "web/WebEngineLoader.h"

using namespace std::chrono_literals;
using namespace Qt::StringLiterals;

namespace {

CRegEntry nextVersion() { return CRegistry::profile(u"Version Setting"_s).GetEntry(u"Next Version No"_s); }
CRegEntry nextProgram() { return CRegistry::profile(u"Version Setting"_s).GetEntry(u"Next Version Source Path"_s); }

// Each process of this user has a folder in it, named by its number. Starting the program anew keeps the number.
QString allPackages() { return stateFolder() + u"/update"_s; }

bool isPackage(const QString& program) {
  const QString owner = QFileInfo(program).canonicalPath();
  return !owner.isEmpty() && QFileInfo(owner).path() == QFileInfo(allPackages()).canonicalFilePath();
}

// Starts the program with --version. It answers with this version, unless it lacks a library on this computer.
bool startsAs(const QString& version, const QString& program) {
  QProcess process;
  QProcessEnvironment surroundings = QProcessEnvironment::systemEnvironment();
  surroundings.insert(u"QT_QPA_PLATFORM"_s, u"offscreen"_s);  // a program that ignores --version opens its windows
  process.setProcessEnvironment(surroundings);
  process.start(program, {u"--version"_s});
  const bool hasEnded = process.waitForFinished(10'000) && process.exitCode() == 0;
  const QByteArray answer = process.readAllStandardOutput().trimmed();
  if (hasEnded && answer == version.toLatin1()) return true;
  qWarning() << program << "does not start as version" << version << ":" << process.errorString() << answer
             << process.readAllStandardError();
  process.kill();
  process.waitForFinished();
  return false;
}

QString backupOf(const QString& installed) {
  const QFileInfo file(installed);
  return file.path() + u'/' + file.completeBaseName() + u".bak"_s;
}

bool keepBackup(const QString& installed) {
  const QString backup = backupOf(installed);
  QFile::remove(backup);
  if (!QFile::exists(installed)) return true;
  std::error_code noLinks;
  std::filesystem::create_hard_link(installed.toStdU16String(), backup.toStdU16String(), noLinks);
  return !noLinks || QFile::copy(installed, backup);
}

// The old file has its name until the new one takes it over.
bool exchange(const QString& installed, const QString& copy) {
  return keepBackup(installed) && platform::moveOver(copy, installed).isEmpty();
}

// Replaces the plug-in first. A program that finds a plug-in of another version loads the backup: so the old program
// has its own until it is replaced, and while it still runs.
bool exchangeBoth(const QString& running, const QString& plugin, const PackageFiles& copies) {
  if (!QFile::exists(copies.plugin)) return exchange(running, copies.program);
  // A client who has gone back to this program uses its plug-in as a backup. That stays, so that they can do so again.
  const bool usesBackup = isOfThisVersion(QPluginLoader(backupOf(plugin)).metaData());
  const bool isExchanged =
      usesBackup ? platform::moveOver(copies.plugin, plugin).isEmpty() : exchange(plugin, copies.plugin);
  if (!isExchanged) return false;
  if (exchange(running, copies.program)) return true;
  if (QFile::exists(backupOf(plugin)))
    platform::moveOver(backupOf(plugin), plugin);
  else
    QFile::remove(plugin);
  return false;
}

// Copies the package beside the running program, checks the copies and renames them: so what is installed is what was
// checked. Returns the id of the text that says why it was not installed, or 0.
int install(const QString& version, const PackageFiles& package, const QString& running) {
  const QString plugin = QFileInfo(running).dir().filePath(kWebEngineFile);
  const PackageFiles copies{running + u".new"_s, plugin + u".new"_s, package.signature};
  const auto removeCopies = [&] { QFile::remove(copies.program), QFile::remove(copies.plugin); };
  const auto copy = [&](const QString& from, const QString& to) {
    return QFile::copy(from, to) && platform::flushToDisk(to) && QFile::setPermissions(to, QFile::permissions(running));
  };
  removeCopies();
  const auto leave = qScopeGuard(removeCopies);
  if (!copy(package.program, copies.program) || (QFile::exists(package.plugin) && !copy(package.plugin, copies.plugin)))
    return Text::UpdateNotWritten;
  if (!isGenuine(version, copies)) return Text::UpdateNotGenuine;
  if (!startsAs(version, copies.program)) return Text::UpdateDoesNotStart;
  return exchangeBoth(running, plugin, copies) ? 0 : Text::UpdateNotWritten;
}

}  // namespace

QString update::folder() {
  const QDir all(allPackages());
  const QString own = all.filePath(QString::number(QCoreApplication::applicationPid()));
  for (const QString& process : all.entryList(QDir::Dirs | QDir::NoDotAndDotDot))
    if (!IsProcessRunning(process.toLongLong())) QDir(all.filePath(process)).removeRecursively();
  QDir().mkpath(own);
  for (const QString& folder : {all.path(), own})
    QFile::setPermissions(folder, QFile::ReadOwner | QFile::WriteOwner | QFile::ExeOwner);
  return own;
}

void update::prepareSwap(const QString& version, const QString& program) {
  nextVersion().SetString(version);
  nextProgram().SetString(program);
}

void update::forgetSwap() {
  const QString program = nextProgram().GetString();
  if (nextVersion().GetString().isEmpty() && program.isEmpty()) return;
  const qint64 owner = QFileInfo(QFileInfo(program).path()).fileName().toLongLong();
  // Another program of this user may be about to start anew for it.
  if (owner == QCoreApplication::applicationPid() || !IsProcessRunning(owner)) prepareSwap({}, {});
}

bool update::isFolderOpen(const QString& running) { return QTemporaryFile(running + u".XXXXXX"_s).open(); }

platform::FileLock update::swapLock() { return {allPackages() + u"/lock"_s, 30s}; }

update::Swap update::swapProgram(const QString& running, bool anyVersion) {
  const QString version = nextVersion().GetString(), program = nextProgram().GetString();
  if (version.isEmpty() || !(anyVersion || IsNewerThanAppVersion(version))) return {};
  const PackageFiles package = PackageFiles::beside(program);
  const int problem = !isFolderOpen(running) ? Text::UpdateFolderClosed
                      : !isPackage(program)  ? Text::UpdateNotGenuine
                                             : install(version, package, running);
  if (problem)
    qWarning() << "Version" << version << "could not take the place of" << running;
  else
    qInfo() << "The program is now version" << version;
  if (isPackage(program)) package.remove();
  return {version, problem};
}
