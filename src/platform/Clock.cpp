#include "platform/Clock.h"

#include <QCoreApplication>
#include <QPointer>
#include <QTimerEvent>

#include <algorithm>
#include <atomic>
#include <map>
#include <mutex>
#include <vector>

#ifdef Q_OS_LINUX
#include <ctime>
#endif

#include "platform/Messages.h"

namespace platform {
namespace {

using std::chrono::milliseconds;

const QEvent::Type kClockMoved = QEvent::Type(QEvent::registerEventType());

std::atomic<bool> clockIsSet{false};
std::atomic<qint64> setSteady{0};     // the steady time, while the clock is set
std::atomic<qint64> setWallAhead{0};  // wall time less steady time, while the clock is set
std::atomic<qint64> skipped{0};       // what earlier tests have moved the clock on: the time never goes back

// CLOCK_BOOTTIME counts the hours in which the computer sleeps. On Linux, std::chrono::steady_clock does not.
qint64 systemSteadyNow() {
#ifdef Q_OS_LINUX
  timespec now{};
  if (clock_gettime(CLOCK_BOOTTIME, &now) == 0) return now.tv_sec * 1000 + now.tv_nsec / 1'000'000;
#endif
  return std::chrono::duration_cast<milliseconds>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

}  // namespace

milliseconds steadyNow() { return milliseconds(clockIsSet ? setSteady.load() : systemSteadyNow() + skipped); }

QDateTime wallNow() {
  return clockIsSet ? QDateTime::fromMSecsSinceEpoch(setSteady + setWallAhead) : QDateTime::currentDateTime();
}

QDateTime hongKongNow() { return wallNow().toOffsetFromUtc(int(std::chrono::seconds(kHongKongAhead).count())); }

// All timers of one thread. The system's timers belong to this object, so a callback may end its own Timer. Callbacks
// are called as messages, one by one: many that fall due at once would else hold up the user's input together.
class TimerHub : public QObject, public MessageTarget {
 public:
  using State = std::shared_ptr<Timer::State>;

  static TimerHub& ofThisThread() {
    thread_local TimerHub hub;
    return hub;
  }
  // A test has moved the clock: fires what is due on other threads.
  static void tellOthers();

  void add(const State& timer);
  void remove(Timer::State& timer);
  State nextDue(milliseconds until) const;
  void fire(const State& timer);

 protected:
  void timerEvent(QTimerEvent* event) override;
  bool event(QEvent* event) override;
  qintptr onMessage(Message& message) override;

 private:
  struct All {
    std::mutex lock;
    std::vector<TimerHub*> hubs;
  };
  static All& all() {
    static auto* all = new All;
    return *all;
  }
  TimerHub();
  ~TimerHub() override;

  std::map<int, State> timers_;
};

struct Timer::State {
  QPointer<TimerHub> hub;
  int systemTimer = 0;  // 0: stopped
  milliseconds period{};
  milliseconds due{};
  bool once = false;
  bool posted = false;   // due, but its callback has not been called yet
  bool running = false;  // its callback has not returned yet: ticks are dropped until then
  std::function<void()> tick;
};

TimerHub::TimerHub() {
  std::lock_guard guard(all().lock);
  all().hubs.push_back(this);
}

TimerHub::~TimerHub() {
  std::lock_guard guard(all().lock);
  std::erase(all().hubs, this);
}

void TimerHub::tellOthers() {
  std::lock_guard guard(all().lock);
  for (TimerHub* hub : all().hubs)
    if (hub->thread() != QThread::currentThread()) QCoreApplication::postEvent(hub, new QEvent(kClockMoved));
}

void TimerHub::add(const State& timer) {
  timer->hub = this;
  timer->systemTimer = startTimer(timer->period, Qt::PreciseTimer);
  timer->due = steadyNow() + timer->period;
  if (timer->systemTimer) timers_[timer->systemTimer] = timer;
}

void TimerHub::remove(Timer::State& timer) {
  killTimer(timer.systemTimer);
  timers_.erase(std::exchange(timer.systemTimer, 0));
}

TimerHub::State TimerHub::nextDue(milliseconds until) const {
  State next;
  for (const auto& [id, timer] : timers_)
    if (!timer->running && timer->due <= until && (!next || timer->due < next->due)) next = timer;
  return next;
}

void TimerHub::fire(const State& timer) {
  if (timer->once) remove(*timer);
  timer->posted = false;
  timer->running = true;
  timer->tick();
  timer->running = false;
  timer->due += timer->period;
  if (timer->due <= steadyNow()) timer->due = steadyNow() + timer->period;
}

void TimerHub::timerEvent(QTimerEvent* event) {
  const auto found = timers_.find(event->timerId());
  if (clockIsSet || found == timers_.end() || found->second->running) return;
  if (!std::exchange(found->second->posted, true)) post(targetId(), event->timerId());
}

qintptr TimerHub::onMessage(Message& message) {
  const auto found = timers_.find(message.id);
  if (found != timers_.end() && found->second->posted) fire(State(found->second));
  return 0;
}

bool TimerHub::event(QEvent* event) {
  if (event->type() != kClockMoved) return QObject::event(event);
  while (State timer = nextDue(steadyNow())) fire(timer);
  return true;
}

Timer::Timer() = default;
Timer::~Timer() { stop(); }

void Timer::start(milliseconds period, std::function<void()> tick) {
  begin(std::max(period, milliseconds(1)), std::move(tick), false);
}

void Timer::startOnce(milliseconds delay, std::function<void()> tick) { begin(delay, std::move(tick), true); }

void Timer::begin(milliseconds period, std::function<void()> tick, bool once) {
  stop();
  state_ = std::make_shared<State>();
  state_->period = period;
  state_->tick = std::move(tick);
  state_->once = once;
  TimerHub::ofThisThread().add(state_);
}

void Timer::stop() {
  if (isActive()) state_->hub->remove(*state_);
}

bool Timer::isActive() const { return state_ && state_->systemTimer && state_->hub; }

TestClock::TestClock(QDateTime wall) {
  Q_ASSERT(!clockIsSet);
  setSteady = steadyNow().count();
  setWall(std::move(wall));
  clockIsSet = true;
}

TestClock::~TestClock() {
  skipped = std::max<qint64>(skipped, setSteady - systemSteadyNow());
  clockIsSet = false;
}

void TestClock::advance(milliseconds time) {
  const qint64 end = setSteady + time.count();
  while (auto timer = TimerHub::ofThisThread().nextDue(milliseconds(end))) {
    setSteady = std::max<qint64>(setSteady, timer->due.count());
    TimerHub::ofThisThread().fire(timer);
  }
  setSteady = std::max<qint64>(setSteady, end);
  TimerHub::tellOthers();
}

void TestClock::sleep(milliseconds time) { setSteady += time.count(); }

void TestClock::setWall(QDateTime wall) { setWallAhead = wall.toMSecsSinceEpoch() - setSteady; }

}  // namespace platform
