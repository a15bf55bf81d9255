#include "model/LogOnce.h"

#include <QDebug>
#include <QSet>

#include <mutex>

namespace {

constexpr qsizetype mostLines = 1000;
constexpr qsizetype longestPart = 200;

bool isNews(const QString& what) {
  static std::mutex mutex;
  static QSet<QString> logged;
  const std::lock_guard lock(mutex);
  if (logged.size() == mostLines || logged.contains(what)) return false;
  logged << what;
  return true;
}

}  // namespace

void logOnce(const QString& what, const QString& example) {
  const QString line = what.left(longestPart);
  if (!isNews(line)) return;
  if (example.isEmpty())
    qWarning().noquote() << line;
  else
    qWarning().noquote() << line + u':' << example.left(longestPart);
}
