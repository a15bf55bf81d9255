// After a step of price or quantity the next one of the same order waits a moment, so that a nervous hand does not step
// twice.
#pragma once

#include <QString>

#include <functional>

#include "platform/Clock.h"

class ActionLock {
 public:
  // No period: never locks.
  ActionLock(std::chrono::milliseconds period, std::function<void(bool locked)> changed)
      : period_(period), changed_(std::move(changed)) {}

  bool isLockedFor(const QString& orderNo) const { return locked_ && orderNo_ == orderNo; }
  void lock(const QString& orderNo) {
    orderNo_ = orderNo;
    set(period_.count() > 0);
  }
  void release() { set(false); }
  // The step is on its way.
  void releaseLater() {
    if (locked_) timer_.startOnce(period_, [this] { release(); });
  }

 private:
  void set(bool locked) {
    timer_.stop();
    locked_ = locked;
    changed_(locked);
  }

  const std::chrono::milliseconds period_;
  const std::function<void(bool)> changed_;
  platform::Timer timer_;
  QString orderNo_;
  bool locked_ = false;
};
