// Waiting for a condition, with the event loop running and a limit.
#pragma once

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QEventLoop>
#include <QThread>
#include <QTimer>

// The limit only says when a test has failed: beside other work, all takes many times as long.
template <class Condition>
[[nodiscard]] bool waitFor(Condition condition, int atMostMs = 30000) {
  QElapsedTimer elapsed;
  elapsed.start();
  while (!condition()) {
    if (elapsed.elapsed() > atMostMs) return false;
    QCoreApplication::processEvents(QEventLoop::AllEvents | QEventLoop::WaitForMoreEvents, 10);
  }
  return true;
}

// For what has no sign of being over, such as a first painting.
inline void letTimePass(int ms) {
  QEventLoop loop;
  QTimer::singleShot(ms, &loop, &QEventLoop::quit);
  loop.exec();
}
