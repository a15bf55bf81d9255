// Shows what has arrived, every 60 ms at most, however fast records come. Each window has its own moment in
// that beat, so that a desktop full of quotes never paints all at once while a key waits.
#pragma once

#include <QDeadlineTimer>
#include <QTimer>

#include <functional>

#include "shell/app/Feature.h"

// What the windows have to share.
struct FrameTurns : Feature {
  int nextPhase();
  QDeadlineTimer others{0, Qt::PreciseTimer};  // until then, another window paints

 private:
  int phase_ = 0;
};

class FramePacer {
 public:
  FramePacer(QObject& window, std::function<void()> show);

  // There is something new.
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
