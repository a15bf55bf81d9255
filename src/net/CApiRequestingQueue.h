// The requests of one connection, by the Reference under which the server answers them.
#pragma once

#include <QHash>
#include <QString>

#include <deque>
#include <memory>
#include <mutex>

#include "net/CApiProcessor.h"
#include "platform/Clock.h"

struct CAPIRequestItem {
  std::shared_ptr<const QString> requestText;
  std::weak_ptr<CApiProcessor*> requester;  // a window may close before it is answered
  qintptr callerTag = 0;
  std::chrono::milliseconds askedAt{};
  std::chrono::milliseconds sentAt = platform::steadyNow();
  bool isAnswered = false;
};

// Filled as requests are sent, read as replies are parsed: from any thread.
class CApiRequestingQueue {
 public:
  static constexpr int LastReference = 100'000;

  // HV1 to HV100000, then HV1 again.
  QString NextReference();

  // Under a new Reference, which it returns.
  QString add(CAPIRequestItem item);

  // Returns the request with this Reference, or an empty item. A request is kept for a minute after its first answer,
  // since others may follow; one without an answer is kept until its Reference is used again.
  CAPIRequestItem find(const QString& reference);

 private:
  struct Answer {
    std::chrono::milliseconds time;
    QString reference;
  };
  QString next();

  std::mutex mutex_;
  int counter_ = 0;
  QHash<QString, CAPIRequestItem> items_;
  std::deque<Answer> answers_;  // the first to each request, oldest first
};
