// However many messages wait, the user comes first. Counted in handlers, which a slow machine only makes fewer.
#include <gtest/gtest.h>

#include <QApplication>
#include <QDialog>
#include <QLineEdit>
#include <QTest>
#include <QTimer>

#include "platform/Messages.h"
#include "platform/windows/KeyboardPlace.h"
#include "tests/support/Wait.h"

using namespace platform;
using namespace std::chrono_literals;

namespace {

struct Receiver : MessageTarget {
  std::function<void(int)> handler;
  qintptr onMessage(Message& message) override { return handler(message.id), 0; }
};

void work(std::chrono::microseconds time) {
  QElapsedTimer busy;
  busy.start();
  while (std::chrono::nanoseconds(busy.nsecsElapsed()) < time) {
  }
}

}  // namespace

TEST(Flood, DelaysNeitherAKeyNorItsPaintingByAFrame) {
  struct Field : QLineEdit {
    std::function<void()> painted;
    void paintEvent(QPaintEvent* event) override { QLineEdit::paintEvent(event), painted(); }
  } field;
  constexpr int kMessages = 1000, kPressedAt = 100, kInAFrame = 32;
  int handled = 0, shownAt = 0;
  field.painted = [&] {
    if (!shownAt && field.text() == "7") shownAt = handled;
  };
  field.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&field));

  Receiver book;
  book.handler = [&](int) {
    work(500us);
    if (++handled == kPressedAt) qApp->postEvent(&field, new QKeyEvent(QEvent::KeyPress, Qt::Key_7, {}, "7"));
  };
  for (int i = 0; i < kMessages; ++i) post(book.targetId(), i);
  ASSERT_TRUE(waitFor([&] { return handled == kMessages && shownAt; }, 60'000));
  EXPECT_LE(shownAt - kPressedAt, kInAFrame);
}

// Each alone is short enough; a key that had to wait for both would be felt.
TEST(Flood, LeavesInputATurnBetweenItsOwnWorkAndThePainting) {
  struct List : QWidget {
    int painted = 0;
    void paintEvent(QPaintEvent*) override { ++painted, work(3ms); }
  } list;
  list.show();
  ASSERT_TRUE(QTest::qWaitForWindowActive(&list));

  constexpr int kMessages = 50;
  const int before = list.painted;
  int handled = 0, handledAtTick = 0, paintedAtTick = before, pausesWithBoth = 0;
  QTimer tick;
  tick.setTimerType(Qt::PreciseTimer);
  tick.callOnTimeout([&] {
    const bool both = handled != std::exchange(handledAtTick, handled);
    pausesWithBoth += (list.painted != std::exchange(paintedAtTick, list.painted)) && both;
  });
  tick.start(1ms);
  Receiver book;
  book.handler = [&](int) { ++handled, work(3ms), list.update(); };
  for (int i = 0; i < kMessages; ++i) post(book.targetId(), i);
  ASSERT_TRUE(waitFor([&] { return handled == kMessages; }, 60'000));
  EXPECT_EQ(pausesWithBoth, 0);
  EXPECT_GT(list.painted - before, kMessages / 2);  // and is not put off for long
}

TEST(Flood, GoesOnInOrderInsideAModalDialog) {
  constexpr int kMessages = 300, kOpens = 50, kEnds = 250;
  QDialog question;
  std::vector<int> seen, sent;
  int inside = 0;
  Receiver receivers[3];
  for (Receiver& receiver : receivers)
    receiver.handler = [&](int id) {
      seen.push_back(id);
      inside += platform::frontDialog() == &question;
      if (id == kOpens) question.exec();
      if (id == kEnds) question.accept();
    };
  for (int id = 0; id < kMessages; ++id) {
    post(receivers[id % 3].targetId(), id);
    sent.push_back(id);
  }
  ASSERT_TRUE(waitFor([&] { return seen.size() == sent.size(); }));
  EXPECT_EQ(seen, sent);
  EXPECT_EQ(inside, kEnds - kOpens);
}
