#include "core/Folders.h"

#include <QCoreApplication>
#include <QDir>
#include <QStandardPaths>

#include <filesystem>

QString GetExeFolder() { return QCoreApplication::instance() ? QCoreApplication::applicationDirPath() : QString(); }

bool isProgramReplaced() {
#ifdef Q_OS_LINUX
  std::error_code unknown;
  const std::filesystem::path program(QCoreApplication::applicationFilePath().toStdU16String());
  return !std::filesystem::equivalent("/proc/self/exe", program, unknown) && !unknown;
#else
  return false;  // the file of a running program can't be replaced here
#endif
}

QString stateFolder() {
#ifdef Q_OS_LINUX
  QString base = qEnvironmentVariable("XDG_STATE_HOME");
  if (base.isEmpty()) base = QDir::homePath() + QStringLiteral("/.local/state");
#else
  const QString base = QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation);
#endif
  const QString folder = base + QStringLiteral("/halvex");
  std::error_code fault;
  std::filesystem::create_directories(folder.toStdU16String(), fault);
  if (fault) qWarning("The folder %s can't be made: %s", qUtf8Printable(folder), fault.message().c_str());
  return folder;
}
