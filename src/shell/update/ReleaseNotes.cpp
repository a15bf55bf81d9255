#include "shell/update/ReleaseNotes.h"

#include <QByteArray>

QString releaseNotesName(const QString& version, int level, int language) {
  const char* levelCode = level == 2 ? "PR" : level == 1 ? "SK" : "NM";
  const char* languageCode = language == 1 ? "TW" : language == 2 ? "CN" : "EN";
  return QStringLiteral("HV_Version_%1_%2_%3.html")
      .arg(QLatin1StringView(levelCode), QLatin1StringView(languageCode), version);
}

bool isReleaseNotesPage(const QByteArray& page) {
  return !page.isEmpty() && !page.first(qMin<qsizetype>(page.size(), 65536)).toUpper().contains("STATUS 404");
}
