#include "net/feed/FeedSilence.h"

#include <gtest/gtest.h>

#include "platform/Clock.h"

using namespace std::chrono_literals;

namespace {

// A client that shows one code, and a server after the close: it only speaks when it is asked.
struct QuietLine {
  explicit QuietLine(bool isCodeKnown, bool answersAgain) : isCodeKnown(isCodeKnown), answersAgain(answersAgain) {
    connect();
  }
  void connect() {
    silence.onConnected();
    if (isCodeKnown) silence.onReceived();
  }
  void askAgain() {
    if (!isCodeKnown) return;
    silence.onAsked();
    if (answersAgain) silence.onReceived();
  }
  // A record each second.
  void trade(int seconds) {
    for (; seconds > 0; --seconds) {
      clock.advance(1s);
      silence.onReceived();
    }
  }
  int lossesWithin(std::chrono::seconds time) {
    losses = 0;
    clock.advance(time);
    return losses;
  }

  const bool isCodeKnown;
  bool answersAgain;
  int losses = 0;
  platform::TestClock clock;
  FeedSilence silence{{.askAgain = [this] { askAgain(); },
                       .hangUp =
                           [this] {
                             ++losses;
                             silence.onClosed();
                             connect();
                           }}};
};

}  // namespace

TEST(FeedSilence, OnlyAServerThatHangsIsGivenUp) {
  EXPECT_EQ(QuietLine(true, true).lossesWithin(1h), 0) << "it lives, and has nothing to tell";
  EXPECT_EQ(QuietLine(false, false).lossesWithin(1h), 0) << "there is no such code";

  QuietLine hanging(true, true);
  ASSERT_EQ(hanging.lossesWithin(10min), 0);
  hanging.answersAgain = false;
  EXPECT_EQ(hanging.lossesWithin(60s), 1);
}

TEST(FeedSilence, PricesThatHaveJustMovedStandStillForAFewSecondsOnly) {
  QuietLine hanging(true, false);
  hanging.trade(60);
  EXPECT_EQ(hanging.lossesWithin(15s), 1);

  QuietLine closing(true, true);
  closing.trade(60);
  EXPECT_EQ(closing.lossesWithin(1h), 0) << "it lives, and the market has closed";
}

TEST(FeedSilence, AServerThatOnlyPausesIsStillNoticedWhenItHangs) {
  QuietLine line(true, false);
  for (int pause = 0; pause < 5; ++pause) {
    line.trade(60);
    EXPECT_EQ(line.lossesWithin(20s), pause < 2) << pause;
  }
  EXPECT_EQ(line.lossesWithin(21s), 1);
}

TEST(FeedSilence, AServerThatPassesOverRepeatedRegistrationsIsSoonLeftAlone) {
  QuietLine line(true, false);
  EXPECT_EQ(line.lossesWithin(5min), 2);
  EXPECT_EQ(line.lossesWithin(1h), 0);
}
