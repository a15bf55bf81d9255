#include "platform/windows/ReadersPause.h"

#include <QAccessible>
#include <QApplication>
#include <QTimer>

using namespace std::chrono_literals;

namespace platform {
namespace {

void tellOfWindowsOnly(QAccessibleEvent* event) {
  const auto* widget = qobject_cast<const QWidget*>(event->object());
  const QAccessibleInterface* told = widget ? event->accessibleInterface() : nullptr;
  if (!told || (!widget->isWindow() && told->role() != QAccessible::Notification)) return;
  QAccessible::installUpdateHandler(nullptr);
  QAccessible::updateAccessibility(event);
  QAccessible::installUpdateHandler(tellOfWindowsOnly);
}

void goOn() {
  QAccessible::installUpdateHandler(nullptr);
  QWidget* focus = QApplication::focusWidget();
  if (!focus) return;
  QAccessibleEvent event(focus, QAccessible::Focus);
  QAccessible::updateAccessibility(&event);
}

}  // namespace

ReadersPause::ReadersPause() { QAccessible::installUpdateHandler(tellOfWindowsOnly); }

// The windows that have opened are still being laid out and filled.
ReadersPause::~ReadersPause() { QTimer::singleShot(1s, qApp, goOn); }

}  // namespace platform
