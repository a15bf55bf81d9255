// What a process and all that it has started have used of the processors so far.
#pragma once

#include <QDir>
#include <QFile>
#include <QHash>

#include <unistd.h>

// In milliseconds. The web engine works in processes of its own, which count, too.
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
