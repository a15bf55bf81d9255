#include "platform/windows/KeyboardStays.h"

#include <QApplication>
#include <QLineEdit>
#include <QScopedValueRollback>

#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/InputState.h"
#include "platform/windows/KeyboardPlace.h"
#include "platform/windows/MdiArea.h"

namespace platform {
namespace {

KeyboardStays*& innermost() { return Application::input().keyboardStays; }

QWidget* fieldInFrame() {
  const MdiArea* desktop = Application::desktop();
  QWidget* focus = desktop ? focusAround(*desktop) : nullptr;
  return MdiFrame::around(focus) ? focus : nullptr;
}

}  // namespace

KeyboardStays::KeyboardStays() : field_(isUsersTurn() ? nullptr : fieldInFrame()), before_(innermost()) {
  if (field_) innermost() = this;
}

KeyboardStays::~KeyboardStays() {
  if (innermost() != this) return;
  if (!isUsersTurn()) bringBack();
  innermost() = before_;
}

void KeyboardStays::bringBackNow() {
  if (innermost() && !isUsersTurn()) innermost()->bringBack();
}

void KeyboardStays::allowMove() {
  for (KeyboardStays* each = innermost(); each; each = each->before_) each->field_.clear();
}

bool KeyboardStays::hides(QObject* receiver, QEvent::Type type) {
  if ((type != QEvent::FocusOut && type != QEvent::FocusIn) || !innermost() || isUsersTurn()) return false;
  if (!(innermost()->isReturning_ || innermost()->isAway()) || !MdiFrame::around(receiver)) return false;
  // A handler that has selected text in a line has shown its caret. Moving the cursor by nothing hides the caret.
  auto* line = qobject_cast<QLineEdit*>(receiver);
  if (line && line != innermost()->field_ && type == QEvent::FocusOut) line->cursorForward(true, 0);
  return true;
}

void KeyboardStays::bringBack() {
  const QScopedValueRollback returning(isReturning_, true);
  if (field_ && isAway() && field_->isVisibleTo(field_->window()) && field_->isEnabled())
    field_->setFocus(Qt::OtherFocusReason);
}

// Compares frames by the focus of the main window, which stays there while a dialog has the keyboard.
bool KeyboardStays::isAway() const {
  const MdiFrame* now = field_ ? MdiFrame::around(focusAround(*field_)) : nullptr;
  return now && now != MdiFrame::around(field_);
}

}  // namespace platform
