// What the program has used so far: of the processors, and of memory.
#pragma once

#include <QDir>
#include <QFile>
#include <QHash>

#include <unistd.h>

#include <ctime>

inline double residentMegabytes() {
  QFile statistics(QStringLiteral("/proc/self/statm"));
  if (!statistics.open(QIODevice::ReadOnly)) return 0;
  return statistics.readAll().split(' ').value(1).toDouble() * getpagesize() / 1e6;
}

// In milliseconds, by CLOCK_THREAD_CPUTIME_ID or CLOCK_PROCESS_CPUTIME_ID.
inline double processorTimeOf(clockid_t clock) {
  timespec now;
  clock_gettime(clock, &now);
  return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

// Of this process and all that it has started: the web engine works in processes of its own.
inline double processorTime() {
  QHash<qint64, qint64> parents, ticks;
  for (const QString& process : QDir(QStringLiteral("/proc")).entryList({QStringLiteral("[0-9]*")}, QDir::Dirs)) {
    QFile status("/proc/" + process + "/stat");
    if (!status.open(QIODevice::ReadOnly)) continue;
    const QByteArray line = status.readAll();
    const QByteArrayList fields = line.mid(line.lastIndexOf(')') + 2).split(' ');  // those behind its name
    constexpr int parent = 1, inProgram = 11, inSystem = 12;
    parents[process.toLongLong()] = fields.value(parent).toLongLong();
    ticks[process.toLongLong()] = fields.value(inProgram).toLongLong() + fields.value(inSystem).toLongLong();
  }
  qint64 used = 0;
  for (const qint64 process : ticks.keys()) {
    qint64 ancestor = process;
    while (ancestor > 0 && ancestor != getpid()) ancestor = parents.value(ancestor);
    if (ancestor > 0) used += ticks[process];
  }
  return double(used) * 1000 / double(sysconf(_SC_CLK_TCK));
}
