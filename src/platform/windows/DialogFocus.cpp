#include "platform/windows/DialogFocus.h"

#include <QApplication>
#include <QFocusEvent>
#include <QScopedValueRollback>

#include <algorithm>
#include <vector>

#include "platform/windows/InsideDialog.h"

namespace platform {
namespace {

std::vector<DialogFocus*>& openDialogs() {
  static std::vector<DialogFocus*> open;  // the one in front last
  return open;
}

// A button that has opened a dialog is switched off until its work is done. Then it gets the keyboard back.
QPointer<QWidget>& switchedOff() {
  static QPointer<QWidget> control;
  return control;
}

// As Qt chooses it in a window that opens.
QWidget* firstControl(const QDialog& dialog) {
  for (QWidget* next = dialog.nextInFocusChain(); next != &dialog; next = next->nextInFocusChain())
    if (next->focusPolicy() & Qt::TabFocus && !next->focusProxy() && dialog.isAncestorOf(next) && next->isEnabled() &&
        next->isVisibleTo(&dialog))
      return next;
  return nullptr;
}

}  // namespace

QWidget* frontDialog() {
  if (QWidget* modal = QApplication::activeModalWidget()) return modal;
  DialogFocus* front = openDialogs().empty() ? nullptr : openDialogs().back();
  return front && front->dialog_.isVisible() ? &front->dialog_ : nullptr;
}

QWidget* focusAround(const QWidget& part) {
  const QWidget* around = dialogAround(part);
  const auto& open = openDialogs();
  auto above = std::ranges::find_if(open, [around](const DialogFocus* each) { return &each->dialog_ == around; });
  above = above == open.end() ? open.begin() : above + 1;
  if (above != open.end() && (*above)->dialog_.window() == part.window()) return (*above)->behind_;
  QWidget* focus = around->focusWidget();
  return focus || !switchedOff() || dialogAround(*switchedOff()) != around ? focus : switchedOff().data();
}

DialogFocus::DialogFocus(QDialog& dialog)
    : dialog_(dialog),
      own_(dialog.focusWidget()),
      behind_(QApplication::focusWidget() ? QApplication::focusWidget() : dialog.parentWidget()->focusWidget()) {
  openDialogs().push_back(this);
}

DialogFocus::~DialogFocus() { std::erase(openDialogs(), this); }

// The field is entered as in a window of its own: its text is selected.
void DialogFocus::take() {
  QWidget* first = own_ && own_ != &dialog_ ? own_.data() : firstControl(dialog_);
  if (!first || !first->isEnabled()) first = &dialog_;
  first->setFocus(Qt::ActiveWindowFocusReason);
  QFocusEvent entered(QEvent::FocusIn, Qt::TabFocusReason);
  QCoreApplication::sendEvent(first, &entered);
}

void DialogFocus::giveBack() {
  std::erase(openDialogs(), this);
  // The main window's own focus: also while another program is in front.
  if (isOutside(dialog_.window()->focusWidget()) || !behind_ || !behind_->isVisible()) return;
  if (!behind_->isEnabled()) switchedOff() = behind_;
  behind_->setFocus(Qt::ActiveWindowFocusReason);
}

void DialogFocus::noteEnabled(QWidget& control) {
  if (!control.isEnabled() || switchedOff() != &control) return;
  switchedOff().clear();
  if (!control.window()->focusWidget()) control.setFocus(Qt::ActiveWindowFocusReason);
}

bool DialogFocus::isOutside(const QWidget* widget) const {
  return !widget || (widget != &dialog_ && !dialog_.isAncestorOf(widget));
}

bool DialogFocus::hides(QObject& receiver, QEvent::Type type) {
  static bool isReturning = false;
  if ((type != QEvent::FocusIn && type != QEvent::FocusOut) || openDialogs().empty()) return false;
  if (isReturning) return true;
  DialogFocus& front = *openDialogs().back();
  QWidget* now = QApplication::focusWidget();
  const bool isBehind = now && now->window() == front.dialog_.window() && front.isOutside(now);
  if (!isBehind || !front.dialog_.isVisible()) return false;
  if (type == QEvent::FocusOut) {
    front.own_ = qobject_cast<QWidget*>(&receiver);
    return !front.isOutside(front.own_);
  }
  if (&receiver != now) return false;
  front.behind_ = now;
  const QScopedValueRollback returning(isReturning, true);
  (front.own_ ? front.own_.data() : &front.dialog_)->setFocus(Qt::ActiveWindowFocusReason);
  return true;
}

}  // namespace platform
