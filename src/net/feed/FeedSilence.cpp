#include "net/feed/FeedSilence.h"

using namespace std::chrono_literals;

namespace {

constexpr int kQuiet = 30, kSilent = 40;  // seconds
// A server that speaks so soon after it was hung up on had not been hanging. After as many false alarms it is believed
// to pass over repeated registrations, and is asked no more.
constexpr int kAtOnce = 10;
constexpr int kMostFalseAlarms = 2;

}  // namespace

// By seconds: a computer that has slept first reads what lies there.
void FeedSilence::onConnected() {
  seconds_ = 0;
  isAsked_ = answers_ = false;
  second_.start(1s, [this] { onSecond(); });
}

void FeedSilence::onSent(const QString& request) { isAsked_ |= request.startsWith(u"<DFREGISTER"); }

void FeedSilence::onReceived() {
  if (std::exchange(hungUp_, false))
    falseAlarms_ = seconds_ < kAtOnce ? falseAlarms_ + 1 : 0;
  else if (isAsked_ && seconds_ >= kQuiet)
    falseAlarms_ = 0;
  answers_ |= std::exchange(isAsked_, false);
  seconds_ = 0;
}

void FeedSilence::onSecond() {
  ++seconds_;
  if (falseAlarms_ >= kMostFalseAlarms) return;
  if (seconds_ == kQuiet) owner_.askAgain();
  if (seconds_ != kSilent || !isAsked_ || !answers_) return;
  hungUp_ = true;
  owner_.hangUp();
}
