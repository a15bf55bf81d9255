#include "platform/windows/BlockedClicks.h"

#include <QApplication>
#include <QWidget>

namespace platform {
namespace {

// As the input extension of X11 has it, up to what matters here.
struct ClickMessage {
  quint8 type, extension;
  quint16 sequence;
  quint32 length;
  quint16 kind, device;
  quint32 time, button, root, window;
};

constexpr int kExtensionEvent = 35, kButtonDown = 4, kLeftButton = 1;

}  // namespace

QEvent::Type BlockedClicks::eventType() {
  static const int type = QEvent::registerEventType();
  return QEvent::Type(type);
}

bool BlockedClicks::nativeEventFilter(const QByteArray& type, void* message, qintptr*) {
  if (type != "xcb_generic_event_t") return false;
  const auto& click = *static_cast<const ClickMessage*>(message);
  const bool isPress =
      (click.type & 0x7f) == kExtensionEvent && click.kind == kButtonDown && click.button == kLeftButton;
  QWidget* dialog = isPress ? QApplication::activeModalWidget() : nullptr;
  const QWidget* beside = dialog ? QWidget::find(click.window) : nullptr;
  if (beside && beside->window() != dialog) QCoreApplication::postEvent(dialog, new QEvent(eventType()));
  return false;
}

}  // namespace platform
