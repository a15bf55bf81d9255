// Shows what has arrived, every 60 ms at most, however fast records come. Each window has its own moment in
// that beat, so that a desktop full of quotes never paints all at once while a key waits.
#pragma once

#include <QTimer>

#include <functional>

class FramePacer {
 public:
  FramePacer(QObject& window, std::function<void()> show);

  // There is something new.
  void request();

 private:
  void onBeat();

  const std::function<void()> show_;
  QTimer timer_;
  const int phase_;  // milliseconds into the beat
};
