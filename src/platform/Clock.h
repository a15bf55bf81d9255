// Time, as the program sees it. Tests replace both clocks and move them on by hand.
#pragma once

#include <QDateTime>

#include <chrono>
#include <functional>
#include <memory>

namespace platform {

// The time of a clock that never goes back, and goes on while the computer sleeps: for everything that measures how
// long something took or is still to take. Timers, and the times of keys and clicks, leave that sleep out.
std::chrono::milliseconds steadyNow();
// The date and time by this computer's clock.
QDateTime wallNow();
// The date and time in Hong Kong, wherever this computer is: the servers, and all that they send, go by it.
QDateTime hongKongNow();
inline constexpr std::chrono::hours kHongKongAhead{8};  // of UTC; without summer time since 1979

// Calls a function after a while, once or again and again, on the thread that started the timer; stop the timer there,
// too. Ticks that were missed are not made up for. The function should only post a message: while it runs a dialog, the
// timer stands still.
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

// While a TestClock exists, both clocks stand still until the test moves them on, and timers follow them.
class TestClock {
 public:
  explicit TestClock(QDateTime wall = QDateTime(QDate(2026, 12, 28), QTime(10, 0)));
  ~TestClock();
  // Fires the timers of this thread that fall due, in order, with the clocks standing at the time of each. Timers of
  // other threads fire once, by themselves, when they are due at the end.
  void advance(std::chrono::milliseconds time);
  // Plays a computer that sleeps: the clocks go on, the timers do not.
  void sleep(std::chrono::milliseconds time);
  void setWall(QDateTime wall);
};

}  // namespace platform
