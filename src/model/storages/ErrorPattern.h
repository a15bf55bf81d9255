// One pattern of the server's error library: an expression that the server has written, run over texts that the
// server has written. It may be wrong, or built so that it would never come to an end; both are told in the log, once,
// and never match.
#pragma once

#include <QRegularExpression>

#include <optional>

class ErrorPattern {
 public:
  explicit ErrorPattern(const QString& expression);

  // The texts of its groups, where it fits the message anywhere. An unused group gives an empty text.
  std::optional<QStringList> match(const QString& message);

 private:
  void giveUp(const QString& why);

  QString source_;
  QRegularExpression expression_;
  bool usable_ = true;
};
