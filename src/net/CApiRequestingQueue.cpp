#include "net/CApiRequestingQueue.h"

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

CAPIRequestItem CApiRequestingQueue::find(const QString& reference) const {
  const std::scoped_lock lock(mutex_);
  return items_.value(reference);
}
