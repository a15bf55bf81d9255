// After a step of an order's price or quantity, locks its next step for a moment, so that a nervous second click does
// not step again.
#pragma once

#include <QString>

#include <functional>

#include "platform/Clock.h"

class ActionLock {
 public:
  // With a period of 0, it never locks.
  ActionLock(std::chrono::milliseconds period, std::function<void(bool locked)> changed)
      : period_(period), changed_(std::move(changed)) {}

  bool isLockedFor(const QString& orderNo) const { return locked_ && orderNo_ == orderNo; }
  void lock(const QString& orderNo) {
    orderNo_ = orderNo;
    set(period_.count() > 0);
  }
  void release() { set(false); }
  // For a step that has been sent: releases the lock after the period.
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
