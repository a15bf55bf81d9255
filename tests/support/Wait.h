// Waiting for a condition, with the event loop running and a limit.
#pragma once

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QThread>

template <class Condition>
bool waitFor(Condition condition, int atMostMs = 10000) {
  QElapsedTimer elapsed;
  elapsed.start();
  while (!condition()) {
    if (elapsed.elapsed() > atMostMs) return false;
    QCoreApplication::processEvents(QEventLoop::AllEvents | QEventLoop::WaitForMoreEvents, 10);
  }
  return true;
}
