#include "shell/app/ProgramStart.h"

#include <QDebug>
#include <QFile>
#include <QGuiApplication>
#include <QProcess>

#include "core/CRegistry.h"
#include "core/Folders.h"
#include "core/Version.h"
#include "platform/Clock.h"

#ifdef Q_OS_UNIX
#include <unistd.h>
#endif

using namespace Qt::StringLiterals;

QString logFileName() {
  const QString day = platform::wallNow().toString(u"yyyyMMdd"_s);
  return stateFolder() + u"/HalvexRoraderiraza_"_s + day + u".txt"_s;
}

QString startLine() {
  return u"Halvex %1 starts as process %2 on %3, %4, with Qt %5 and %6 windows"_s.arg(
      GetAppVersionText(), QString::number(QCoreApplication::applicationPid()), QSysInfo::prettyProductName(),
      QSysInfo::currentCpuArchitecture(), QLatin1StringView(qVersion()), QGuiApplication::platformName());
}

void forgetSettings() {
  for (const QString& section : {u"Logon Preference"_s, u"Network Setting V2"_s, u"Version Setting"_s})
    CRegistry::profile(section).DeleteKey();
}

bool startAnew(const QString& program, const QStringList& arguments) {
#ifdef Q_OS_UNIX
  std::vector<QByteArray> words{QFile::encodeName(program)};
  for (const QString& argument : arguments) words.push_back(argument.toLocal8Bit());
  std::vector<char*> line;
  for (QByteArray& word : words) line.push_back(word.data());
  line.push_back(nullptr);
  execv(line[0], line.data());
#else
  if (QProcess::startDetached(program, arguments)) return true;
#endif
  qWarning() << program << "can't be started:" << qt_error_string();
  return false;
}
