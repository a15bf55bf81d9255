#include "platform/windows/HeldKeys.h"

#include <QGuiApplication>

#include "platform/windows/KeyMessage.h"

#if QT_CONFIG(xcb)
// Of Xlib, whose headers define words that others use.
extern "C" int XkbSetDetectableAutoRepeat(Display* display, int isWanted, int* isSupported);
#endif

namespace platform {

bool HeldKeys::askX11() {
#if QT_CONFIG(xcb)
  const auto* x11 = qGuiApp->nativeInterface<QNativeInterface::QX11Application>();
  return x11 && x11->display() && XkbSetDetectableAutoRepeat(x11->display(), true, nullptr);
#else
  return false;
#endif
}

// Keys that the program makes up have no code.
bool HeldKeys::isRepeat(const QKeyEvent& key) const {
  const quint32 code = key.nativeScanCode();
  if (!isTold_ || !code || code >= repeated_.size()) return key.isAutoRepeat();
  return key.type() == QEvent::KeyPress && repeated_[code];
}

bool HeldKeys::nativeEventFilter(const QByteArray& type, void* message, qintptr*) {
  const KeyMessage* key = KeyMessage::in(type, message);
  if (!key) return false;
  if (key->isPress()) repeated_[key->key] = down_[key->key];
  down_[key->key] = key->isPress();
  return false;
}

}  // namespace platform
