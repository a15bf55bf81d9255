// The model's requests that are not answered yet. The wait ends with the last answer, or after `longestSilence` without
// any.
#pragma once

#include <QStringList>

#include <functional>

#include "net/CApiReplyData.h"
#include "platform/Clock.h"

class AwaitedAnswers {
 public:
  static constexpr std::chrono::seconds longestSilence{30};

  // `onEnd` gets the requests that had no answer.
  explicit AwaitedAnswers(std::function<void(const QStringList& unanswered)> onEnd) : onEnd_(std::move(onEnd)) {}

  void add(const QString& request);
  void strike(const CApiReplyData& reply);
  // Forgets the requests without calling `onEnd`: their answers are lost with the link.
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
