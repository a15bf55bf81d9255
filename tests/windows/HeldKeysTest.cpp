#include "platform/windows/HeldKeys.h"

#include <gtest/gtest.h>

#include "platform/windows/KeyMessage.h"

using namespace platform;

namespace {

constexpr quint8 kPress = 2, kRelease = 3, kEnter = 36;

bool isRepeat(HeldKeys& keys, quint8 type, bool qtSaysSo) {
  KeyMessage message{.type = type, .key = kEnter, .time = 1000};  // a line that has stalled brings all at once
  keys.nativeEventFilter("xcb_generic_event_t", &message, nullptr);
  return keys.isRepeat(QKeyEvent(type == kPress ? QEvent::KeyPress : QEvent::KeyRelease, Qt::Key_Return, {}, kEnter, 0,
                                 0, {}, qtSaysSo));
}

}  // namespace

TEST(HeldKeys, AreThoseThatHaveNotBeenReleased) {
  HeldKeys keys(true);
  EXPECT_FALSE(isRepeat(keys, kPress, false));
  EXPECT_TRUE(isRepeat(keys, kPress, false));
  EXPECT_TRUE(isRepeat(keys, kPress, false));
  EXPECT_FALSE(isRepeat(keys, kRelease, true));
  EXPECT_FALSE(isRepeat(keys, kPress, true)) << "a second press, whatever Qt makes of its time";
  keys.forget();
  EXPECT_FALSE(isRepeat(keys, kPress, false)) << "it has gone up in another program";
}

TEST(HeldKeys, AreToldByQtWhereX11DoesNotTell) {
  HeldKeys keys(false);
  EXPECT_FALSE(isRepeat(keys, kPress, false));
  EXPECT_TRUE(isRepeat(keys, kPress, true));
}
