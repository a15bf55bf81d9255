#include "net/CApiRequestingQueue.h"

#include "platform/Clock.h"

namespace {
constexpr std::chrono::minutes kFurtherAnswers{1};
}

QString CApiRequestingQueue::next() {
  counter_ = counter_ % LastReference + 1;
  return QStringLiteral("HV%1").arg(counter_);
}

QString CApiRequestingQueue::NextReference() {
  const std::scoped_lock lock(mutex_);
  return next();
}

QString CApiRequestingQueue::add(CAPIRequestItem item) {
  const std::scoped_lock lock(mutex_);
  const QString reference = next();
  items_.insert(reference, std::move(item));
  return reference;
}

CAPIRequestItem CApiRequestingQueue::find(const QString& reference) {
  const std::scoped_lock lock(mutex_);
  const std::chrono::milliseconds now = platform::steadyNow();
  for (; !answers_.empty() && now - answers_.front().time > kFurtherAnswers; answers_.pop_front())
    if (const auto old = items_.constFind(answers_.front().reference); old != items_.cend() && old->isAnswered)
      items_.erase(old);
  const auto item = items_.find(reference);
  if (item == items_.end()) return {};
  if (!std::exchange(item->isAnswered, true)) answers_.push_back({now, reference});
  return *item;
}
