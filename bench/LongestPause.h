// For benchmarks that watch whether the whole program stays fluent at a practice market on this machine.
//
// The longest pause is the longest time between two ticks of a timer that wants to tick every millisecond: no key can
// have waited longer. What the program spent in the queue for a processor on a busy machine does not count.
#pragma once

#include <QFile>
#include <QTimer>

#include <unistd.h>

#include "bench/SampleOrders.h"

// Milliseconds, less those in which the program's own thread was ready to run but had no processor.
inline double ownTime() {
  static const Stopwatch watch;
  QFile statistics(QStringLiteral("/proc/self/task/%1/schedstat").arg(getpid()));
  const double queued = statistics.open(QIODevice::ReadOnly) ? statistics.readAll().split(' ').value(1).toDouble() : 0;
  return watch.milliseconds() - queued / 1e6;
}

// Watches for as long as it lives.
class LongestPause {
 public:
  // `onTick` is told the time.
  explicit LongestPause(std::function<void(double)> onTick = {}) {
    pulse_.setTimerType(Qt::PreciseTimer);
    pulse_.callOnTimeout([this, onTick] {
      const double time = tick();
      if (onTick) onTick(time);
    });
    pulse_.start(1);
  }
  double milliseconds() {
    tick();
    return longest_;
  }

 private:
  double tick() {
    const double time = ownTime();
    longest_ = std::max(longest_, time - std::exchange(last_, time));
    return time;
  }

  QTimer pulse_;
  double last_ = ownTime(), longest_ = 0;
};
