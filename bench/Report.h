// How benchmarks tell what they have measured, and judge it.
#pragma once

#include <QStringList>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <thread>
#include <vector>

#include "bench/Usage.h"

class Stopwatch {
 public:
  double milliseconds() const {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start_).count();
  }

 private:
  std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
};

// Counts only while this thread has a processor, for work that waits for nobody.
class WorkWatch {
 public:
  double milliseconds() const { return processorTimeOf(CLOCK_THREAD_CPUTIME_ID) - start_; }

 private:
  double start_ = processorTimeOf(CLOCK_THREAD_CPUTIME_ID);
};

inline double median(std::vector<double> values) {
  std::ranges::sort(values);
  return values[values.size() / 2];
}

// For what waits for other threads: whatever else runs here can only add to it, so the fastest tenth counts.
inline double fastTenth(std::vector<double> values) {
  std::ranges::sort(values);
  return values[values.size() / 10];
}

// One line a measure. False when it takes more than `limit` times the reference.
inline bool report(const char* name, double ours, double reference, double limit) {
  const bool isWithin = ours <= limit * reference;
  std::printf("%s %.3f %.3f %.2f%s\n", name, ours, reference, ours / reference, isWithin ? "" : "  over the limit");
  std::fflush(stdout);
  return isWithin;
}

// Writes 2,000 numbers and sorts them as texts: the kind of work that lists do. Returns the milliseconds of the
// processor that this takes in this run. Whatever else runs here can only add to them, so the fastest try counts.
inline double fixedWork() {
  static double fastest = 1e9;
  for (int i = 0; i < 100; ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    const WorkWatch watch;
    QStringList texts;
    for (int number = 0; number < 2000; ++number) texts << QString::number(number * 7919 % 100'003 / 7., 'f', 3);
    texts.sort();
    fastest = std::min(fastest, watch.milliseconds());
  }
  return fastest;
}

// For a time without a reference of its own. The limit is a multiple of the fixed work: one in milliseconds would be
// broken wherever the machine is slow just then.
inline bool reportTime(const char* name, double milliseconds, double limit) {
  return report(name, milliseconds, fixedWork(), limit);
}

// For the longest time that a key or click may have to wait.
inline bool reportPause(const char* name, double milliseconds) { return reportTime(name, milliseconds, 40); }
