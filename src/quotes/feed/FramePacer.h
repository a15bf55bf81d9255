// Calls a window's `show` at most every 60 ms, however fast records come. Each window has its own moment in that beat,
// so that many quote windows never paint all at once while a key waits.
#pragma once

#include <QDeadlineTimer>
#include <QTimer>

#include <functional>

#include "shell/app/Feature.h"

// Shared by all windows with a FramePacer.
struct FrameTurns : Feature {
  int nextPhase();
  QDeadlineTimer others{0, Qt::PreciseTimer};  // until then, another window paints

 private:
  int phase_ = 0;
};

class FramePacer {
 public:
  FramePacer(QObject& window, std::function<void()> show);

  // Has `show` called at the window's next moment.
  void request();

 private:
  void onBeat();
  void showIn(int ms);

  const std::function<void()> show_;
  QTimer timer_;
  FrameTurns& turns_;
  const int phase_;  // milliseconds into the beat
  QDeadlineTimer due_{0, Qt::PreciseTimer};
  bool isPutOff_ = false;
};
