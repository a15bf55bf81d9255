#include "quotes/feed/FramePacer.h"

#include <QDeadlineTimer>

namespace {

constexpr int kBeatMs = 60;

// A step near the golden section of the beat keeps any number of windows well apart.
int nextPhase() {
  static int phase = 0;
  return phase = (phase + 23) % kBeatMs;
}

}  // namespace

FramePacer::FramePacer(QObject& window, std::function<void()> show)
    : show_(std::move(show)), timer_(&window), phase_(nextPhase()) {
  timer_.setSingleShot(true);
  timer_.setTimerType(Qt::PreciseTimer);
  timer_.callOnTimeout([this] { onBeat(); });
}

// After a hold-up several windows are due at once: each waits until the one before it has been painted.
void FramePacer::onBeat() {
  static QDeadlineTimer othersTurn(0, Qt::PreciseTimer);
  if (!othersTurn.hasExpired()) return timer_.start(1);
  show_();
  othersTurn.setPreciseRemainingTime(0, 500'000, Qt::PreciseTimer);
}

void FramePacer::request() {
  if (!timer_.isActive()) timer_.start(kBeatMs - int((QDeadlineTimer::current().deadline() + phase_) % kBeatMs));
}
