#include "platform/windows/MenuKeys.h"

#include <QGuiApplication>

#include <algorithm>

#include "platform/windows/KeyMessage.h"

namespace platform {

QWindow* MenuKeys::behindClosed(const QObject& receiver, const QEvent& event) {
  const auto type = event.type();
  const bool isKey = type == QEvent::KeyPress || type == QEvent::KeyRelease || type == QEvent::ShortcutOverride;
  if (!isKey || !receiver.isWindowType()) return nullptr;
  const auto& menu = static_cast<const QWindow&>(receiver);
  return menu.type() == Qt::Popup && !menu.isVisible() ? menu.transientParent() : nullptr;
}

bool MenuKeys::nativeEventFilter(const QByteArray& type, void* message, qintptr*) {
  KeyMessage* key = KeyMessage::in(type, message);
  const QWindow* focus = key ? QGuiApplication::focusWindow() : nullptr;
  if (!focus) return false;
  const auto isReceiver = [key](const QWindow* window) { return window->handle() && window->winId() == key->window; };
  if (std::ranges::none_of(QGuiApplication::allWindows(), isReceiver)) key->window = quint32(focus->winId());
  return false;
}

}  // namespace platform
