// One pattern of the server's error library: a regular expression. One that is invalid, or takes too long, is logged
// once and never matches again.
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
