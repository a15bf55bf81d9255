// Time, as the program sees it. Tests replace both clocks and move them on by hand.
#pragma once

#include <QDateTime>

#include <chrono>
#include <functional>
#include <memory>

namespace platform {

// Never goes back, and goes on while the computer sleeps: for everything that measures how long something took or is
// still to take. Timers, and the times of keys and clicks, leave that sleep out.
std::chrono::milliseconds steadyNow();
// What this computer's clock says.
QDateTime wallNow();
// What the clocks in Hong Kong say, wherever this computer is: the time of the servers, and of all that they tell.
QDateTime hongKongNow();
inline constexpr std::chrono::hours kHongKongAhead{8};  // of UTC; without summer time since 1979

// Calls back on the thread that started it. Ticks that were missed are not made up for. The callback should only
// post a message: while it runs a dialog, the timer stands still. Stop it on the thread that started it.
class Timer {
 public:
  Timer();
  ~Timer();
  Timer(const Timer&) = delete;
  Timer& operator=(const Timer&) = delete;

  void start(std::chrono::milliseconds period, std::function<void()> tick);
  void startOnce(std::chrono::milliseconds delay, std::function<void()> tick);
  void stop();
  bool isActive() const;

 private:
  friend class TimerHub;
  struct State;
  void begin(std::chrono::milliseconds period, std::function<void()> tick, bool once);
  std::shared_ptr<State> state_;
};

// While one exists, both clocks stand still until they are moved on, and timers follow them.
class TestClock {
 public:
  explicit TestClock(QDateTime wall = QDateTime(QDate(2026, 12, 28), QTime(10, 0)));
  ~TestClock();
  // Fires what falls due on this thread, in order, with the clocks standing at each one's time. Timers of other
  // threads fire once, by themselves, when they are due at the end.
  void advance(std::chrono::milliseconds time);
  // The computer sleeps: the clocks go on, the timers do not.
  void sleep(std::chrono::milliseconds time);
  void setWall(QDateTime wall);
};

}  // namespace platform
