#include "platform/Clock.h"

#include <gmock/gmock.h>

#include <QCoreApplication>
#include <QStringList>

#include <array>
#include <thread>

#include "platform/MessageThread.h"
#include "tests/support/Wait.h"

using namespace platform;
using namespace std::chrono_literals;
using testing::ElementsAre;

TEST(Clock, ATestMovesTimersAndBothClocksInOrder) {
  TestClock clock(QDateTime(QDate(2026, 12, 28), QTime(23, 59, 30)));
  const auto begin = steadyNow();
  std::vector<std::pair<char, int>> fired;
  auto note = [&](char who) { return [&, who] { fired.emplace_back(who, int((steadyNow() - begin) / 1s)); }; };
  Timer heartbeat, once, restarted, stopped;
  heartbeat.start(45s, note('h'));
  restarted.startOnce(10s, note('x'));
  restarted.startOnce(50s, note('r'));
  stopped.start(1s, note('s'));
  stopped.stop();
  once.startOnce(60s, [&] {
    note('o')();
    heartbeat.stop();
  });

  clock.advance(44s);
  EXPECT_TRUE(fired.empty());
  EXPECT_EQ(wallNow(), QDateTime(QDate(2026, 12, 29), QTime(0, 0, 14)));
  clock.advance(100s);
  EXPECT_THAT(fired, ElementsAre(std::pair('h', 45), std::pair('r', 50), std::pair('o', 60)));
  EXPECT_EQ(steadyNow() - begin, 144s);
  EXPECT_FALSE(once.isActive());
}

TEST(Clock, NeverGoesBackAfterATest) {
  const auto before = steadyNow();
  {
    TestClock clock;
    clock.advance(1h);
  }
  EXPECT_GE(steadyNow() - before, 1h);
  EXPECT_LT(std::abs(wallNow().secsTo(QDateTime::currentDateTime())), 2);
}

TEST(Timer, TicksByItselfAndMayEndItselfInItsCallback) {
  int ticks = 0;
  auto timer = std::make_unique<Timer>();
  timer->start(2ms, [&] {
    if (++ticks == 3) timer.reset();
  });
  ASSERT_TRUE(waitFor([&] { return !timer; }));
  EXPECT_EQ(ticks, 3);
}

// Else a key that is pressed while many lists are due for a new picture would wait for all of them.
TEST(Timer, ManyThatFallDueAtOnceLeaveRoomForWhatElseHappens) {
  QStringList done;
  std::array<Timer, 5> timers;
  for (Timer& timer : timers)
    timer.startOnce(1ms, [&] {
      const auto end = steadyNow() + 5ms;
      while (steadyNow() < end) {
      }
      if (done.isEmpty())
        QMetaObject::invokeMethod(
            qApp, [&] { done << "key"; }, Qt::QueuedConnection);
      done << "list";
    });
  std::this_thread::sleep_for(3ms);
  ASSERT_TRUE(waitFor([&] { return done.size() == 6; }));
  EXPECT_LT(done.indexOf("key"), 3) << qPrintable(done.join(' '));
}

TEST(Timer, OfAnotherThreadFollowsTheTestClock) {
  struct Link : MessageThread {
    ~Link() override { stop(); }
    bool initInstance() override {
      return heartbeat.start(30s, [this] { ++beats; }), true;
    }
    void exitInstance() override { heartbeat.stop(); }
    Timer heartbeat;
    std::atomic<int> beats = 0;
    std::atomic<bool> ready = false;
  };
  TestClock clock;
  Link link;
  link.start();
  link.post([&] { link.ready = true; });
  ASSERT_TRUE(waitFor([&] { return link.ready.load(); }));
  clock.advance(29s);
  clock.advance(1s);
  EXPECT_TRUE(waitFor([&] { return link.beats == 1; }));
}
