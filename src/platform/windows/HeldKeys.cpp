#include "platform/windows/HeldKeys.h"

#include <QGuiApplication>

#include <utility>

#include "platform/windows/KeyMessage.h"

#if QT_CONFIG(xcb)
// Declared here, as the headers of Xlib define words that other headers use.
extern "C" {
int XkbSetDetectableAutoRepeat(Display* display, int isWanted, int* isSupported);
int XQueryKeymap(Display* display, char keys[32]);
}
#endif

namespace platform {
namespace {

// Marks the press of a key that was down already, in a bit that X11 leaves free among the modifiers.
constexpr quint16 kHeld = 0x8000;
constexpr quint8 kFocusIn = 9;
// Milliseconds until a held key is repeated, at most: desktops let users choose up to 2 seconds. A later press is a new
// one: X11 reports no release of the key that was down when the viewer of a remote desktop (xrdp) broke off.
constexpr quint32 kLongestDelay = 2500;

#if QT_CONFIG(xcb)
Display* x11Display() {
  const auto* x11 = qGuiApp->nativeInterface<QNativeInterface::QX11Application>();
  return x11 ? x11->display() : nullptr;
}
#endif

std::bitset<256> keysDownNow() {
  std::bitset<256> down;
#if QT_CONFIG(xcb)
  char keys[32] = {};
  if (Display* display = x11Display()) XQueryKeymap(display, keys);
  for (size_t key = 0; key < down.size(); ++key) down[key] = keys[key / 8] >> (key % 8) & 1;
#endif
  return down;
}

}  // namespace

bool HeldKeys::askX11() {
#if QT_CONFIG(xcb)
  Display* display = x11Display();
  return display && XkbSetDetectableAutoRepeat(display, true, nullptr);
#else
  return false;
#endif
}

// Keys that the program makes up have no scan code: for them, Qt's own mark counts.
bool HeldKeys::isRepeat(const QKeyEvent& key) const {
  return isTold_ && key.nativeScanCode() ? key.nativeModifiers() & kHeld : key.isAutoRepeat();
}

bool HeldKeys::nativeEventFilter(const QByteArray& type, void* message, qintptr*) {
  // When a window gets the keyboard, forgets the keys that have been released meanwhile: X11 does not report releases
  // while another program has the keyboard, or none of our windows has it.
  const bool isFocusIn = type == "xcb_generic_event_t" && *static_cast<const quint8*>(message) == kFocusIn;
  if (isFocusIn && down_.any()) down_ &= keysDownNow();
  KeyMessage* key = KeyMessage::in(type, message);
  if (!key) return false;
  if (key->isPress()) {
    const quint32 pause = key->time - std::exchange(pressedAt_[key->key], key->time);
    if (down_[key->key] && pause < kLongestDelay) key->state |= kHeld;
  }
  down_[key->key] = key->isPress();
  return false;
}

}  // namespace platform
