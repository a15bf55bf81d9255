// What the program writes to its log while one of these exists, from whichever thread.
#pragma once

#include <QStringList>

#include <mutex>

#include "support/Wait.h"

class LogLines {
 public:
  LogLines() {
    former_ = qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString& line) {
      const std::scoped_lock lock(mutex_);
      lines_ << line;
    });
  }
  ~LogLines() {
    qInstallMessageHandler(former_);
    const std::scoped_lock lock(mutex_);
    lines_.clear();
  }

  bool has(const char* words) const {
    const std::scoped_lock lock(mutex_);
    return !lines_.filter(QLatin1String(words)).isEmpty();
  }
  // Waits for it.
  bool tells(const char* words) const {
    return waitFor([&] { return has(words); });
  }

 private:
  static inline std::mutex mutex_;
  static inline QStringList lines_;
  QtMessageHandler former_;
};
