// The requests of one connection, by the Reference under which the server answers them.
#pragma once

#include <QHash>
#include <QString>

#include <memory>
#include <mutex>

#include "net/CApiProcessor.h"

struct CAPIRequestItem {
  std::shared_ptr<const QString> requestText;
  std::weak_ptr<CApiProcessor*> requester;  // a window may close before it is answered
  qintptr callerTag = 0;
  std::chrono::milliseconds askedAt{};
};

// Filled as requests are sent, read as replies are parsed: from any thread.
class CApiRequestingQueue {
 public:
  static constexpr int LastReference = 100'000;

  // HV1 to HV100000, then HV1 again.
  QString NextReference();

  // Under a new Reference, which it returns.
  QString add(CAPIRequestItem item);

  // Without a requester when nobody asked. Items stay, since one request may be answered in several messages; they go
  // when their Reference comes round again, or with the connection.
  CAPIRequestItem find(const QString& reference) const;

 private:
  QString next();

  mutable std::mutex mutex_;
  int counter_ = 0;
  QHash<QString, CAPIRequestItem> items_;
};
