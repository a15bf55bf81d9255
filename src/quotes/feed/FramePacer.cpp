#include "quotes/feed/FramePacer.h"

#include "shell/app/CHalvexClientApp.h"

namespace {
constexpr int kBeatMs = 60;
}

// A step near the golden section of the beat keeps any number of windows well apart.
int FrameTurns::nextPhase() { return phase_ = (phase_ + 23) % kBeatMs; }

FramePacer::FramePacer(QObject& window, std::function<void()> show)
    : show_(std::move(show)),
      timer_(&window),
      turns_(theApp().m_features.get<FrameTurns>()),
      phase_(turns_.nextPhase()) {
  timer_.setSingleShot(true);
  timer_.setTimerType(Qt::PreciseTimer);
  timer_.callOnTimeout([this] { onBeat(); });
}

// After a hold-up several windows are due at once: each waits until the one before it has been painted.
void FramePacer::onBeat() {
  if (!turns_.others.hasExpired()) return timer_.start(1);
  show_();
  turns_.others.setPreciseRemainingTime(0, 500'000, Qt::PreciseTimer);
}

void FramePacer::request() {
  if (!timer_.isActive()) timer_.start(kBeatMs - int((QDeadlineTimer::current().deadline() + phase_) % kBeatMs));
}
