#include "model/storages/ErrorPattern.h"

#include <QDebug>

namespace {

// Steps of the matcher, some milliseconds of work. The compiler of expressions counts them loosely, so it stays off.
constexpr char effortLimit[] = "(*LIMIT_MATCH=200000)(*LIMIT_DEPTH=20000)(*NO_JIT)";
constexpr qsizetype longestMessage = 4096;

}  // namespace

ErrorPattern::ErrorPattern(const QString& expression)
    : expression_(QLatin1String(effortLimit) + expression, QRegularExpression::NoPatternOption) {
  if (!expression_.isValid()) giveUp(expression_.errorString());
}

std::optional<QStringList> ErrorPattern::match(const QString& message) {
  if (!usable_) return {};
  const auto found = expression_.match(message.left(longestMessage));
  if (!found.isValid()) giveUp(QStringLiteral("it takes too long"));
  if (!found.hasMatch()) return {};
  QStringList groups;
  for (int group = 1; group <= expression_.captureCount(); ++group) groups << found.captured(group);
  return groups;
}

void ErrorPattern::giveUp(const QString& why) {
  usable_ = false;
  const QString pattern = expression_.pattern().mid(qsizetype(sizeof(effortLimit)) - 1);
  qWarning().noquote() << "The error library's pattern" << pattern.left(200) << "is left out:" << why;
}
