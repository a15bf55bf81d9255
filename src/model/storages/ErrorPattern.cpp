#include "model/storages/ErrorPattern.h"

#include <QDebug>

namespace {

// Limits a match to some milliseconds. Compiled expressions (JIT) count their steps loosely, so JIT is off.
constexpr char effortLimit[] = "(*LIMIT_MATCH=1000000)(*LIMIT_DEPTH=20000)(*NO_JIT)";
constexpr qsizetype longestMessage = 1000;

// The server writes ECMAScript: "\u1234" is "\x{1234}" here.
QString inOurSyntax(QString expression) {
  for (qsizetype at = 0; (at = expression.indexOf(u'\\', at)) >= 0; at += 2) {
    const QString escape = expression.mid(at + 1, 5);
    if (escape.size() == 5 && escape[0] == u'u') expression.replace(at + 1, 5, "x{" + escape.mid(1) + u'}');
  }
  return expression;
}

}  // namespace

ErrorPattern::ErrorPattern(const QString& expression) : source_(expression) {
  const QRegularExpression alone(inOurSyntax(expression));
  // The limit of steps applies to each position where a match begins. With the search inside the expression, there is
  // only one.
  expression_.setPattern(QLatin1String(effortLimit) + QLatin1String("\\A(?s:.*?)(?:") + alone.pattern() + u')');
  if (!alone.isValid() || !expression_.isValid()) giveUp((alone.isValid() ? expression_ : alone).errorString());
}

std::optional<QStringList> ErrorPattern::match(const QString& message) {
  if (!usable_ || message.size() > longestMessage) return {};
  const auto found = expression_.match(message);
  if (!found.isValid()) giveUp(QStringLiteral("it takes too long"));
  if (!found.hasMatch()) return {};
  QStringList groups;
  for (int group = 1; group <= expression_.captureCount(); ++group) groups << found.captured(group);
  return groups;
}

void ErrorPattern::giveUp(const QString& why) {
  usable_ = false;
  qWarning().noquote() << "The error library's pattern" << source_.left(200) << "is left out:" << why;
}
