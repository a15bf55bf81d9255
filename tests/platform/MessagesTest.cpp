#include "platform/Messages.h"

#include <gmock/gmock.h>

#include <QEventLoop>
#include <QTimer>

#include <atomic>
#include <thread>

#include "platform/MessageThread.h"
#include "tests/support/Wait.h"

using namespace platform;
using testing::ElementsAre;

namespace {

struct Window : MessageTarget {
  std::function<qintptr(Message&)> handler;
  Window(std::function<qintptr(Message&)> h) : handler(std::move(h)) {}
  qintptr onMessage(Message& message) override { return handler(message); }
};

struct Counted {
  static inline std::atomic<int> alive = 0;
  Counted() { ++alive; }
  ~Counted() { --alive; }
};

}  // namespace

TEST(Messages, KeepTheirOrderAcrossReceiversAndNestedLoops) {
  std::vector<int> seen;
  int depth = 0, deepest = 0;
  auto note = [&](Message& m) {
    seen.push_back(m.id);
    if (m.id % 100 == 0 && depth < 8) {
      deepest = std::max(deepest, ++depth);
      QEventLoop dialog;
      QTimer::singleShot(5, &dialog, &QEventLoop::quit);
      dialog.exec();
      --depth;
    }
    return 0;
  };
  Window a(note), b(note), c(note);
  Window* all[] = {&a, &b, &c};
  std::vector<int> sent;
  for (int i = 0; i < 5000; ++i) {
    post(all[i * 7 % 3]->targetId(), i);
    sent.push_back(i);
  }
  ASSERT_TRUE(waitFor([&] { return seen.size() == sent.size(); }));
  EXPECT_EQ(seen, sent);
  EXPECT_GT(deepest, 1);
}

TEST(Messages, FromManyThreadsArriveInEachOnesOrder) {
  std::vector<std::vector<int>> seen(4);
  size_t count = 0;
  Window window([&](Message& m) {
    seen[m.wParam].push_back(m.id);
    return ++count;
  });
  const TargetId id = window.targetId();
  std::vector<std::thread> senders;
  for (int t = 0; t < 4; ++t)
    senders.emplace_back([=] {
      for (int i = 0; i < 10000; ++i) post(id, i, t);
    });
  EXPECT_TRUE(waitFor([&] { return count == 40000; }));
  for (auto& sender : senders) sender.join();
  for (auto& numbers : seen) EXPECT_TRUE(std::is_sorted(numbers.begin(), numbers.end()));
}

TEST(Messages, ToATargetThatHasGoneFreeWhatTheyCarry) {
  auto window = std::make_unique<Window>([](Message&) { return ADD_FAILURE() << "delivered to a closed window", 0; });
  const TargetId id = window->targetId();
  ASSERT_TRUE(post(id, 1, 0, 0, std::make_unique<Counted>()));
  window.reset();
  EXPECT_FALSE(post(id, 2, 0, 0, std::make_unique<Counted>()));
  EXPECT_EQ(send(id, Message{3}), 0);

  // The next one takes the same place, and must not get the first one's letters.
  int received = 0;
  Window next([&](Message& m) { return received = m.id; });
  ASSERT_EQ(next.targetId().slot, id.slot);
  post(next.targetId(), 4);
  ASSERT_TRUE(waitFor([&] { return received; }));
  EXPECT_EQ(received, 4);
  EXPECT_EQ(Counted::alive, 0);
}

TEST(Messages, ARetiredTargetHearsNothingMoreWhileItIsStillOnTheStack) {
  int calls = 0;
  Window* self = nullptr;
  bool last = false;
  Window window([&](Message&) {
    ++calls;
    self->retire();
    return 0;
  });
  self = &window;
  Window end([&](Message&) { return last = true; });
  post(window.targetId(), 1);
  post(window.targetId(), 2);
  post(end.targetId(), 3);
  ASSERT_TRUE(waitFor([&] { return last; }));
  EXPECT_EQ(calls, 1);
}

// 2,000 handlers of 0.5 ms are a second of work. A key, a tick or a repaint must not wait for it.
TEST(Messages, AFloodHoldsUpNothingElse) {
  int handled = 0;
  Window window([&](Message&) {
    QElapsedTimer busy;
    busy.start();
    while (busy.nsecsElapsed() < 500'000) {
    }
    return ++handled;
  });
  for (int i = 0; i < 2000; ++i) post(window.targetId(), i);

  // Counted in handlers, which a slow machine only makes fewer: 32 of them fill a frame.
  int atLastTick = 0, mostBetween = 0;
  QTimer tick;
  QObject::connect(&tick, &QTimer::timeout,
                   [&] { mostBetween = std::max(mostBetween, handled - std::exchange(atLastTick, handled)); });
  tick.start(0);
  ASSERT_TRUE(waitFor([&] { return atLastTick == 2000; }, 60'000));
  EXPECT_LE(mostBetween, 32);
}

TEST(MessageThread, DoesItsWorkOnItsOwnThreadAndFreesWhatWaitsAtTheEnd) {
  struct Worker : MessageThread {
    ~Worker() override { stop(); }
    bool initInstance() override { return home = QThread::currentThread(), true; }
    bool give(int id) {
      return post([this, id, counted = std::make_shared<Counted>()] {
        EXPECT_EQ(QThread::currentThread(), home);
        seen.push_back(id);
        if (id == 3) quit();
      });
    }
    QThread* home = nullptr;
    std::vector<int> seen;
  };

  Worker worker;
  EXPECT_FALSE(worker.give(1));
  for (int run = 0; run < 2; ++run) {
    worker.seen.clear();
    ASSERT_TRUE(worker.start());
    for (int id = 1; id <= 4; ++id) worker.give(id);
    ASSERT_TRUE(waitFor([&] { return !worker.isRunning(); }));
    EXPECT_THAT(worker.seen, ElementsAre(1, 2, 3));
    EXPECT_EQ(Counted::alive, 0);
    EXPECT_FALSE(worker.give(5));
  }
}

TEST(MessageThread, EndsWithoutALoopWhenItCannotBegin) {
  struct Refuses : MessageThread {
    ~Refuses() override { stop(); }
    bool initInstance() override { return false; }
  } thread;
  thread.start();
  EXPECT_TRUE(waitFor([&] { return !thread.isRunning(); }));
}
