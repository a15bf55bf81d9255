#include "platform/windows/EarlyKeys.h"

#include <gtest/gtest.h>

#include <QDialog>
#include <QTest>

#include "platform/windows/KeyMessage.h"

using namespace platform;

// A dialog comes up by a key. The next one counts when the key before it has reached the program, and else neither does:
// half a number would be left.
TEST(EarlyKeys, CountWhenTheKeyBeforeThemHasArrived) {
  constexpr struct {
    quint64 arrivedAt;  // 0: an input method has handed it on without its time
    bool isDropped;
  } cases[] = {{1000, false}, {0, false}, {900, true}};
  for (const auto& [arrivedAt, isDropped] : cases) {
    EarlyKeys keys;
    const auto drops = [&keys](quint32 time) {
      KeyMessage press{.type = 2, .key = 36, .time = time};
      return keys.nativeEventFilter("xcb_generic_event_t", &press, nullptr);
    };
    EXPECT_FALSE(drops(1000));
    keys.noteArrival(arrivedAt);
    QDialog confirmation;
    confirmation.open();
    ASSERT_TRUE(QTest::qWaitForWindowActive(&confirmation));
    EXPECT_EQ(drops(1200), isDropped) << arrivedAt;
  }
}
