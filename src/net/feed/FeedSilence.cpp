#include "net/feed/FeedSilence.h"

using namespace std::chrono_literals;

namespace {

// In seconds. After the close nothing comes for hours, and a question now and then is enough. A line that has just been
// lively is asked at once: its prices look as if they followed the market.
constexpr int kQuiet = 30, kStill = 3;
constexpr int kLively = 10;  // seconds in which something came
constexpr int kPatience = 10;
// A server that speaks so soon after it was hung up on had not been hanging. After as many false alarms it is believed
// to pass over repeated registrations, and is asked no more. Each of the two questions has its own: a server that only
// pauses for a moment now and then is still asked when it has been quiet for longer.
constexpr int kAtOnce = 10;
constexpr int kMostFalseAlarms = 2;

}  // namespace

// By seconds: a computer that has slept first reads what lies there.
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
