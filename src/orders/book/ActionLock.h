// After a step of price or quantity the next one waits a moment, so that a nervous hand does not step twice.
#pragma once

#include <functional>

#include "platform/Clock.h"

class ActionLock {
 public:
  // No period: never locks.
  ActionLock(std::chrono::milliseconds period, std::function<void(bool locked)> changed)
      : period_(period), changed_(std::move(changed)) {}

  bool isLocked() const { return locked_; }
  void lock() { set(period_.count() > 0); }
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
  bool locked_ = false;
};
