#include "core/CTQueue.h"

#include <gtest/gtest.h>

#include <QSemaphore>

#include <thread>

namespace {

TEST(CTQueue, KeepsTheOrderOfEachThreadAndEveryItem) {
  constexpr int kThreads = 4, kItems = 5000;
  std::vector<std::pair<int, int>> seen;
  CTQueue<std::unique_ptr<std::pair<int, int>>> queue("test", [&](auto& item) { seen.push_back(*item); });
  std::vector<std::thread> threads;
  for (int t = 0; t < kThreads; ++t)
    threads.emplace_back([&, t] {
      for (int i = 0; i < kItems; ++i) EXPECT_TRUE(queue.push(std::make_unique<std::pair<int, int>>(t, i)));
    });
  for (auto& thread : threads) thread.join();
  queue.finish();
  EXPECT_FALSE(queue.push(nullptr));

  ASSERT_EQ(seen.size(), size_t(kThreads * kItems));
  int next[kThreads] = {};
  for (const auto& [thread, item] : seen) ASSERT_EQ(item, next[thread]++);
}

TEST(CTQueue, AnExceptionCostsOneItem) {
  std::vector<int> done;
  CTQueue<int> queue("test", [&](int item) {
    if (item == 1) throw std::runtime_error("one");
    if (item == 2) throw 2;
    done.push_back(item);
  });
  for (int i = 0; i < 5; ++i) queue.push(i);
  queue.finish();
  EXPECT_EQ(done, std::vector<int>({0, 3, 4}));
}

TEST(CTQueue, StopsBehindTheItemInWorkAndFreesTheRest) {
  QSemaphore started, goOn;
  int done = 0;
  const auto waiting = std::make_shared<int>();
  {
    CTQueue<std::shared_ptr<int>> queue("test", [&](auto&) {
      started.release();
      goOn.acquire();
      ++done;
    });
    for (int i = 0; i < 10; ++i) queue.push(waiting);
    started.acquire();
    std::thread stopper([&] { queue.stop(); });
    while (queue.push(waiting)) std::this_thread::yield();
    goOn.release();
    stopper.join();
  }
  EXPECT_EQ(done, 1);
  EXPECT_EQ(waiting.use_count(), 1);
}

}  // namespace
