#include "platform/windows/HeldKeys.h"

#include <gtest/gtest.h>

#include "platform/windows/KeyMessage.h"

using namespace platform;

namespace {

constexpr quint8 kPress = 2, kRelease = 3, kFocusIn = 9, kEnter = 36;

// As Qt makes it of what X11 reports. A line that has stalled brings all keys at the same time.
QKeyEvent arrive(HeldKeys& keys, quint8 type, bool qtSaysHeld = false, quint32 time = 1000) {
  KeyMessage message{.type = type, .key = kEnter, .time = time};
  keys.nativeEventFilter("xcb_generic_event_t", &message, nullptr);
  return {type == kPress ? QEvent::KeyPress : QEvent::KeyRelease,
          Qt::Key_Return,
          {},
          kEnter,
          0,
          message.state,
          {},
          qtSaysHeld};
}

}  // namespace

TEST(HeldKeys, AreThoseThatHaveNotBeenReleased) {
  HeldKeys keys(true);
  const QKeyEvent press = arrive(keys, kPress), held = arrive(keys, kPress), release = arrive(keys, kRelease, true),
                  second = arrive(keys, kPress, true);
  EXPECT_FALSE(keys.isRepeat(press)) << "the program may hear of it after the next one has come";
  EXPECT_TRUE(keys.isRepeat(held));
  EXPECT_FALSE(keys.isRepeat(release));
  EXPECT_FALSE(keys.isRepeat(second)) << "whatever Qt makes of its time";
  arrive(keys, kFocusIn);
  EXPECT_FALSE(keys.isRepeat(arrive(keys, kPress))) << "it has gone up while the keyboard was elsewhere";
}

// The viewer of a remote desktop has broken off meanwhile.
TEST(HeldKeys, AreNoLongerHeldWhenTheirReleaseWasLost) {
  HeldKeys keys(true);
  arrive(keys, kPress);
  EXPECT_TRUE(keys.isRepeat(arrive(keys, kPress, false, 3000)))
      << "GNOME lets users wait up to 2 s for the first repeat";
  EXPECT_FALSE(keys.isRepeat(arrive(keys, kPress, false, 5500)));
  EXPECT_TRUE(keys.isRepeat(arrive(keys, kPress, false, 5530)));
}

TEST(HeldKeys, AreToldByQtWhereX11DoesNotTell) {
  HeldKeys keys(false);
  EXPECT_FALSE(keys.isRepeat(arrive(keys, kPress)));
  EXPECT_TRUE(keys.isRepeat(arrive(keys, kPress, true)));
}
