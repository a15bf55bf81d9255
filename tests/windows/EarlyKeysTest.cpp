#include "platform/windows/EarlyKeys.h"

#include <gtest/gtest.h>

#include <QDialog>
#include <QTest>

#include "platform/windows/KeyMessage.h"

using namespace platform;

// A dialog comes up by a key. The next one counts when the key before it has reached the program, and else neither
// does: half a number would be left.
TEST(EarlyKeys, CountWhenTheKeyBeforeThemHasArrived) {
  constexpr struct {
    quint64 arrivedAt;  // 0: an input method has handed it on without its time
    quint32 code;
    bool isDropped;
  } cases[] = {{1000, 36, false}, {0, 36, false}, {900, 36, true}, {1000, 69, true}};
  for (const auto& [arrivedAt, code, isDropped] : cases) {
    EarlyKeys keys;
    const auto drops = [&keys](quint32 time) {
      KeyMessage press{.type = 2, .key = 36, .time = time};
      return keys.nativeEventFilter("xcb_generic_event_t", &press, nullptr);
    };
    EXPECT_FALSE(drops(1000));
    QKeyEvent arrival(QEvent::KeyPress, Qt::Key_Return, {}, code, 0, 0);
    arrival.setTimestamp(arrivedAt);
    keys.noteArrival(arrival);
    QDialog confirmation;
    confirmation.open();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&confirmation));
    EXPECT_EQ(drops(1200), isDropped) << arrivedAt << " " << code;
  }
}

TEST(EarlyKeys, AreWaitedForOnlyWhereX11ReportsThem) {
  QKeyEvent arrival(QEvent::KeyPress, Qt::Key_F3, {}, 69, 0, 0);
  arrival.setTimestamp(1000);
  EarlyKeys keys;
  keys.noteArrival(arrival);
  EXPECT_FALSE(keys.isNextRead()) << "as under Wayland";
  KeyMessage digit{.type = 2, .key = 11, .time = 1000};
  keys.nativeEventFilter("xcb_generic_event_t", &digit, nullptr);
  EXPECT_TRUE(keys.isNextRead());
}
