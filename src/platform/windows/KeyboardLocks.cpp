#include "platform/windows/KeyboardLocks.h"

#include <QGuiApplication>

#ifdef Q_OS_WIN
#include <qt_windows.h>
#else
#include <QLibrary>
#endif

namespace platform {

std::optional<KeyboardLocks> keyboardLocks() {
#if defined(Q_OS_WIN)
  return KeyboardLocks{(GetKeyState(VK_CAPITAL) & 1) != 0, (GetKeyState(VK_NUMLOCK) & 1) != 0};
#elif QT_CONFIG(xcb)
  const auto* x11 = qGuiApp->nativeInterface<QNativeInterface::QX11Application>();
  if (!x11 || !x11->display()) return std::nullopt;
  // The X11 library is there wherever Qt has a display of it: for one call, the program need not be linked with it.
  using GetIndicatorState = int (*)(void* display, unsigned device, unsigned* state);
  static const auto ask = GetIndicatorState(QLibrary::resolve(QStringLiteral("X11"), 6, "XkbGetIndicatorState"));
  constexpr unsigned coreKeyboard = 0x100, caps = 1, num = 2;
  unsigned state = 0;
  if (!ask || ask(x11->display(), coreKeyboard, &state) != 0) return std::nullopt;
  return KeyboardLocks{(state & caps) != 0, (state & num) != 0};
#else
  return std::nullopt;
#endif
}

}  // namespace platform
