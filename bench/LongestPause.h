// For benchmarks that watch whether the whole program stays fluent at a practice market on this machine.
//
// The longest pause is the longest time between two ticks of a timer that wants to tick every millisecond: no key can
// have waited longer. What the program spent in the queue for a processor on a busy machine does not count.
#pragma once

#include <QFile>
#include <QTimer>

#include <sched.h>
#include <unistd.h>

#include "bench/Report.h"

// Milliseconds that the program's own thread has been ready to run, but had no processor.
inline double queuedTime() {
  QFile statistics(QStringLiteral("/proc/self/task/%1/schedstat").arg(getpid()));
  return statistics.open(QIODevice::ReadOnly) ? statistics.readAll().split(' ').value(1).toDouble() / 1e6 : 0;
}

// Milliseconds, less those in the queue. Reads both again if the thread was in the queue between the two readings: that
// time would pass for a pause.
inline double ownTime() {
  static const Stopwatch watch;
  while (true) {
    const double queued = queuedTime(), time = watch.milliseconds();
    if (queuedTime() == queued) return time - queued;
  }
}

// A virtual machine can wake an idle processor 20 ms late, a bare program that only sleeps as well. So none is idle for
// long: on each runs a loop that gives way to all other work. And its host can stop a processor for exactly 100 ms that
// has been busy without a break: so the loops take one now and then.
class WakefulProcessors {
 public:
  WakefulProcessors() {
    for (unsigned int number = 0; number < std::thread::hardware_concurrency(); ++number)
      loops_.emplace_back([number](const std::stop_token& end) { run(number, end); });
  }
  double timeUsed() {
    double sum = 0;
    for (std::jthread& loop : loops_) {
      clockid_t clock;
      if (pthread_getcpuclockid(loop.native_handle(), &clock) == 0) sum += processorTimeOf(clock);
    }
    return sum;
  }

 private:
  static constexpr int kBusyMs = 49, kBreakMs = 1;  // the host counts a much shorter break as work

  static void run(unsigned int number, const std::stop_token& end) {
    const sched_param lowest{};
    sched_setscheduler(0, SCHED_IDLE, &lowest);
    cpu_set_t only;
    CPU_ZERO(&only);
    CPU_SET(number, &only);
    sched_setaffinity(0, sizeof only, &only);
    while (!end.stop_requested()) {
      const Stopwatch watch;
      while (watch.milliseconds() < kBusyMs) continue;
      std::this_thread::sleep_for(std::chrono::milliseconds(kBreakMs));
    }
  }

  std::vector<std::jthread> loops_;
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
  // By the watching itself, for a benchmark that also measures what the program uses.
  double processorTimeUsed() { return processors_.timeUsed(); }

 private:
  double tick() {
    const double time = ownTime();
    longest_ = std::max(longest_, time - std::exchange(last_, time));
    return time;
  }

  WakefulProcessors processors_;
  QTimer pulse_;
  double last_ = ownTime(), longest_ = 0;
};
