#include "core/Folders.h"

#include <QCoreApplication>
#include <QDir>
#include <QStandardPaths>

QString GetExeFolder() { return QCoreApplication::instance() ? QCoreApplication::applicationDirPath() : QString(); }

QString stateFolder() {
#ifdef Q_OS_LINUX
  QString base = qEnvironmentVariable("XDG_STATE_HOME");
  if (base.isEmpty()) base = QDir::homePath() + QStringLiteral("/.local/state");
#else
  const QString base = QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation);
#endif
  const QString folder = base + QStringLiteral("/halvex");
  QDir().mkpath(folder);
  return folder;
}
