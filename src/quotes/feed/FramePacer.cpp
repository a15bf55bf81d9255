#include "quotes/feed/FramePacer.h"

#include "shell/app/CHalvexClientApp.h"

namespace {
constexpr int kBeatMs = 60;
constexpr std::chrono::milliseconds kStandstill{200};
}  // namespace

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

// After a hold-up several windows are due: each waits until the one before has been painted. After `kStandstill`, all
// wait one beat longer, so that clicks made meanwhile are handled with the old prices still on screen.
void FramePacer::onBeat() {
  if (!turns_.others.hasExpired()) return timer_.start(1);
  isPutOff_ = !isPutOff_ && due_ + kStandstill < QDeadlineTimer::current(Qt::PreciseTimer);
  if (isPutOff_) return showIn(kBeatMs);
  show_();
  turns_.others.setPreciseRemainingTime(0, 500'000, Qt::PreciseTimer);
}

void FramePacer::request() {
  if (!timer_.isActive()) showIn(kBeatMs - int((QDeadlineTimer::current().deadline() + phase_) % kBeatMs));
}

void FramePacer::showIn(int ms) {
  due_.setRemainingTime(ms, Qt::PreciseTimer);
  timer_.start(ms);
}
