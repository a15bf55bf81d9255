// For benchmarks that watch whether the whole program stays fluent at a practice market on this machine.
//
// The longest pause is the longest time between two ticks of a timer that wants to tick every millisecond: no key can
// have waited longer. What the program spent in the queue for a processor on a busy machine does not count.
#pragma once

#include <QFile>
#include <QTimer>

#include <atomic>
#include <thread>

#include <sched.h>
#include <unistd.h>

#include "bench/SampleOrders.h"

// Milliseconds, less those in which the program's own thread was ready to run but had no processor.
inline double ownTime() {
  static const Stopwatch watch;
  QFile statistics(QStringLiteral("/proc/self/task/%1/schedstat").arg(getpid()));
  const double queued = statistics.open(QIODevice::ReadOnly) ? statistics.readAll().split(' ').value(1).toDouble() : 0;
  return watch.milliseconds() - queued / 1e6;
}

// A virtual machine can wake an idle processor 20 ms late, a bare program that only sleeps as well. So the processor of
// the thread that is watched never idles: a loop runs there that gives way to all other work.
class WakefulProcessor {
 public:
  // Called by the thread that is watched, which moves from one processor to another.
  void follow() { processor_ = sched_getcpu(); }

 private:
  void run(const std::stop_token& end) {
    const sched_param lowest{};
    sched_setscheduler(0, SCHED_IDLE, &lowest);
    for (int here = -1; !end.stop_requested();) {
      const int wanted = processor_;
      if (wanted == here) continue;
      cpu_set_t only;
      CPU_ZERO(&only);
      CPU_SET(here = wanted, &only);
      sched_setaffinity(0, sizeof only, &only);
    }
  }

  std::atomic<int> processor_ = sched_getcpu();
  std::jthread loop_{[this](const std::stop_token& end) { run(end); }};
};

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
    processor_.follow();
    const double time = ownTime();
    longest_ = std::max(longest_, time - std::exchange(last_, time));
    return time;
  }

  WakefulProcessor processor_;
  QTimer pulse_;
  double last_ = ownTime(), longest_ = 0;
};
