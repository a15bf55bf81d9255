// The lists that the model has asked for and that are not answered yet. The wait is over with the last answer, in
// whatever order they come, or when none of them has come for so long that the rest won't.
#pragma once

#include <QStringList>

#include <functional>

#include "net/CApiReplyData.h"
#include "platform/Clock.h"

class AwaitedAnswers {
 public:
  static constexpr std::chrono::seconds longestSilence{30};

  // `onEnd` hears which requests have had no answer.
  explicit AwaitedAnswers(std::function<void(const QStringList& unanswered)> onEnd) : onEnd_(std::move(onEnd)) {}

  void add(const QString& request);
  void strike(const CApiReplyData& reply);
  // Without an end: they went with the link.
  void forget();
  bool empty() const { return requests_.isEmpty(); }
  bool contains(const QString& request) const { return requests_.contains(request); }
  const QStringList& requests() const { return requests_; }

 private:
  void waitOn();
  void end();

  std::function<void(const QStringList& unanswered)> onEnd_;
  QStringList requests_;
  platform::Timer silence_;
};
