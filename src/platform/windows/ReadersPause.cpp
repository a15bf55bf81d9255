#include "platform/windows/ReadersPause.h"

#include <QAccessible>
#include <QApplication>
#include <QTimer>

#include "platform/UsersTurn.h"

using namespace std::chrono_literals;

namespace platform {
namespace {

bool isPaused = false;

void tell(QAccessibleEvent* event);

void pass(QAccessibleEvent& event) {
  const auto* widget = qobject_cast<const QWidget*>(event.object());
  const QAccessibleInterface* told = widget ? event.accessibleInterface() : nullptr;
  const bool isForAll = told && (widget->isWindow() || told->role() == QAccessible::Notification);
  if (isPaused && !isForAll) return;
  QAccessible::installUpdateHandler(nullptr);
  QAccessible::updateAccessibility(&event);
  QAccessible::installUpdateHandler(tell);
}

// Tells the name or description of a control, unless it is the one that was told last: Qt tells of the same one, too.
void tellWords(QWidget& control, QAccessible::Event type) {
  const bool isName = type == QAccessible::NameChanged;
  const char* last = isName ? "toldName" : "toldDescription";
  const QAccessibleInterface* told = QAccessible::queryAccessibleInterface(&control);
  const QVariant words = told ? told->text(isName ? QAccessible::Name : QAccessible::Description) : QString();
  if (control.property(last) == words) return;
  control.setProperty(last, words);
  QAccessibleEvent event(&control, type);
  pass(event);
}

void tell(QAccessibleEvent* event) {
  const auto isOneOf = [type = event->type()](auto... types) { return ((type == types) || ...); };
  using enum QAccessible::Event;
  if (isOneOf(TableModelChanged)) return;  // Qt has counted its rows already, and would do so twice
  auto* control = qobject_cast<QWidget*>(event->object());
  if (!control) return pass(*event);
  if (isOneOf(DescriptionChanged)) return tellWords(*control, DescriptionChanged);
  // Told later: what is emptied and filled again has its old name back by then. That of a list to choose from is the
  // chosen entry.
  if (isOneOf(NameChanged, ValueChanged))
    QTimer::singleShot(0, control, [control] { tellWords(*control, NameChanged); });
  // Of what an answer or a push changes in other controls than the focused one, readers tell nothing.
  const bool isHeard = control->hasFocus() || isUserActing() || isOneOf(Focus, StateChanged, ObjectShow, ObjectHide);
  if (isHeard && !isOneOf(NameChanged)) pass(*event);
}

void goOn() {
  isPaused = false;
  QWidget* focus = QApplication::focusWidget();
  if (!focus) return;
  QAccessibleEvent event(focus, QAccessible::Focus);
  QAccessible::updateAccessibility(&event);
}

}  // namespace

ReadersPause::ReadersPause() {
  isPaused = true;
  QAccessible::installUpdateHandler(tell);  // and stays
}

// The windows that have opened are still being laid out and filled.
ReadersPause::~ReadersPause() { QTimer::singleShot(1s, qApp, goOn); }

}  // namespace platform
