// A user's steps, written one after the other, while the program runs its own event loops, those of modal dialogs too.
//
//   Script::run([] { press(logOn); EXPECT_TRUE(Script::waits([&] { return frame.isVisible(); })); });
//
// The script has a stack of its own: it goes on from a timer, and gives way whenever it waits. So it must never call
// what opens a dialog; it posts that, see `act`.
#pragma once

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QPointer>
#include <QTimer>

#include <ucontext.h>

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "platform/UsersTurn.h"

class Script {
 public:
  // Ends the script where it stands. Whoever has to know catches it inside the steps.
  struct Stop {
    std::string why;
  };

  // Runs the program's event loop until the script or the program has ended, which has this much time for itself
  // between two steps. A script that outlives the program goes on until it would have to wait.
  static int run(std::function<void()> steps, int restMs = 2) {
    Script script(std::move(steps), restMs);
    const int result = QCoreApplication::exec();
    script.hasProgramEnded_ = true;
    script.goOn();
    return result;
  }
  static bool hasProgramEnded() { return current()->hasProgramEnded_; }
  static bool isPlaying() { return current(); }

  // False when it has not come true in time.
  template <class Condition>
  static bool waits(Condition condition, int atMostMs = 30000) {
    QElapsedTimer time;
    time.start();
    while (!condition()) {
      if (hasProgramEnded()) throw Stop{"The program has ended while the user was waiting for something else"};
      if (time.elapsed() > atMostMs) return false;
      giveWay();
    }
    return true;
  }

  // As the user's hand does it: from the event loop. Returns when the action is done or has opened a dialog. A busy
  // event loop may serve the script's timer first.
  static void act(QObject* context, std::function<void()> action) {
    if (hasProgramEnded()) throw Stop{"The program has ended before the user was done"};
    const auto hasBegun = std::make_shared<bool>(false);
    const auto byHand = [hasBegun, action = std::move(action)] {
      *hasBegun = true;
      const platform::Turn turn(platform::Turn::User);
      action();
    };
    QMetaObject::invokeMethod(context, byHand, Qt::QueuedConnection);
    waits([hasBegun, context = QPointer(context)] { return *hasBegun || !context; });
  }

 private:
  Script(std::function<void()> steps, int restMs) : steps_(std::move(steps)), stack_(4 << 20) {
    current() = this;
    getcontext(&script_);
    script_.uc_stack = {.ss_sp = stack_.data(), .ss_flags = 0, .ss_size = stack_.size()};
    script_.uc_link = &program_;
    makecontext(&script_, &Script::begin, 0);
    timer_.callOnTimeout([this] { goOn(); });
    timer_.start(restMs);
  }
  ~Script() { current() = nullptr; }

  static Script*& current() {
    static Script* script = nullptr;
    return script;
  }
  static void begin() {
    try {
      current()->steps_();
    } catch (const Stop& stop) {
      qWarning("%s", stop.why.c_str());
    }
    current()->hasEnded_ = true;
    if (!hasProgramEnded()) QCoreApplication::exit();
  }
  void goOn() {
    if (hasEnded_ || std::exchange(isRunning_, true)) return;
    const platform::Turn turn(platform::Turn::User);  // a timer is nobody's hand
    swapcontext(&program_, &script_);
    isRunning_ = false;
  }
  static void giveWay() { swapcontext(&current()->script_, &current()->program_); }

  std::function<void()> steps_;
  std::vector<char> stack_;
  ucontext_t program_, script_;
  QTimer timer_;
  bool isRunning_ = false, hasEnded_ = false, hasProgramEnded_ = false;
};
