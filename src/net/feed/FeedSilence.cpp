#include "net/feed/FeedSilence.h"

using namespace std::chrono_literals;

namespace {

// The server is asked after `kQuiet` seconds without a byte. It is asked after `kStill` already when bytes have come in
// `kLively` different seconds since the last question: prices that have just moved are taken for current ones.
constexpr int kQuiet = 30, kStill = 3;
constexpr int kLively = 10;
constexpr int kPatience = 10;  // seconds for the answer
// A false alarm: the server sends something within `kAtOnce` seconds on the next connection, so it had not been
// hanging. After `kMostFalseAlarms` in a row it seems to ignore repeated registrations, and is not asked any more. Each
// of the two questions has its own count: a server with short pauses is still asked after a long one.
constexpr int kAtOnce = 10;
constexpr int kMostFalseAlarms = 2;

}  // namespace

// The seconds are counted one by one, so that a computer that has slept reads what has arrived before it hangs up.
void FeedSilence::onConnected() {
  seconds_ = lively_ = question_ = 0;
  isAsked_ = false;
  second_.start(1s, [this] { onSecond(); });
}

void FeedSilence::onReceived() {
  if (const int question = std::exchange(hungUpAfter_, 0)) {
    int& alarms = falseAlarms_[question];
    alarms = seconds_ < kAtOnce ? alarms + 1 : 0;
  } else if (isAsked_ && seconds_ >= kQuiet) {
    falseAlarms_.clear();
  }
  if (seconds_ > 0) ++lively_;
  seconds_ = question_ = 0;
  isAsked_ = false;
}

void FeedSilence::onSecond() {
  ++seconds_;
  const bool isDue = seconds_ == kQuiet || (seconds_ == kStill && lively_ >= kLively);
  if (isDue && falseAlarms_[seconds_] < kMostFalseAlarms) {
    question_ = seconds_;
    lively_ = 0;
    owner_.askAgain();
  }
  if (question_ == 0 || seconds_ != question_ + kPatience || !isAsked_) return;
  hungUpAfter_ = question_;
  owner_.hangUp();
}
