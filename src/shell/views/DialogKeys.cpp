#include "shell/views/DialogKeys.h"

#include <QMouseEvent>
#include <QPushButton>
#include <QTextEdit>

#include <algorithm>

#include "controls/edit/SelectAllEdit.h"
#include "platform/Clock.h"
#include "platform/HandTimes.h"
#include "platform/UsersTurn.h"
#include "platform/windows/Application.h"
#include "platform/windows/KeyboardPlace.h"
#include "platform/windows/PressStages.h"
#include "platform/windows/TypingKey.h"

namespace {

bool isText(const QKeyEvent& key) {
  constexpr auto kCommand = Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier;
  return !(key.modifiers() & kCommand) && !key.text().isEmpty() && key.text().front().isPrint() &&
         key.key() != Qt::Key_Space;
}

bool takesText(const QWidget* focus) {
  const auto* page = qobject_cast<const QTextEdit*>(focus);
  return focus && !qobject_cast<const QAbstractButton*>(focus) && !(page && page->isReadOnly());
}

}  // namespace

bool DialogKeys::isEnter(const QKeyEvent& key) { return key.key() == Qt::Key_Return || key.key() == Qt::Key_Enter; }

void DialogKeys::interrupt(QWidget* work) {
  const bool isInUse = work && platform::Application::lastInputIn(*work);
  interrupted_ = isInUse ? dynamic_cast<SelectAllEdit*>(work) : nullptr;
  isRest_ = interrupted_;
}

void DialogKeys::begin(bool isByItself) {
  awaitsPause_ = isByItself || isReport();
  lastKeyAt_ = platform::steadyNow();
  hearsClicksAt_ = isByItself ? lastKeyAt_ + platform::kTypingPause : lastKeyAt_;
}

// A dialog that has closed before the user could see it has interrupted nothing.
void DialogKeys::end() {
  if (interrupted_ && platform::steadyNow() >= hearsClicksAt_) selectWhole(*interrupted_);
}

bool DialogKeys::eventFilter(QObject*, QEvent* event) {
  if (platform::frontDialog() != &dialog_) return false;
  const auto now = platform::pressedAt();
  if (event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick) {
    const QPoint at = dialog_.mapFromGlobal(static_cast<QMouseEvent*>(event)->globalPosition().toPoint());
    if (!dialog_.rect().contains(at)) return false;
    const bool isHeard = now >= hearsClicksAt_;
    awaitsPause_ = awaitsPause_ && !isHeard;
    if (!isHeard) qCDebug(presses, "a dialog that has just come by itself hears no click");
    return !isHeard;
  }
  if (event->type() != QEvent::KeyPress) return false;
  const auto& key = static_cast<const QKeyEvent&>(*event);
  awaitsPause_ = awaitsPause_ && now - lastKeyAt_ < platform::kTypingPause;
  // Keys that close a report don't prolong its wait: the user presses them until it has gone.
  if (!isReport() || !isForDialog(key)) lastKeyAt_ = std::max(lastKeyAt_, now);
  const bool isHeard = !awaitsPause_;
  isRest_ = isRest_ && !isHeard && (isText(key) || key.key() == Qt::Key_Backspace);
  if (isRest_ && interrupted_) {
    qCDebug(presses, "the rest of a number reaches its field");
    return QCoreApplication::sendEvent(interrupted_, event), true;
  }
  if (isHeard && isForDialog(key)) return false;
  if (refusal_ && isText(key)) refusal_->setFocus();
  // The Enter that follows a code, or the hotkey for another order, is not meant for this question.
  awaitsPause_ = awaitsPause_ || !(isReport() || key.isAutoRepeat() || platform::isModifier(key));
  if (!isHeard) qCDebug(presses, "a dialog hears no key before the user's hands have rested");
  return !isHeard;  // a long text scrolls by many keys
}

bool DialogKeys::isForDialog(const QKeyEvent& key) const {
  if (takesText(dialog_.focusWidget()) || isEnter(key) || key.key() == Qt::Key_Space || key.key() == Qt::Key_Escape)
    return true;
  constexpr Qt::Key leadOn[] = {Qt::Key_Tab, Qt::Key_Backtab, Qt::Key_Left, Qt::Key_Right, Qt::Key_Up, Qt::Key_Down};
  return !isReport() && std::ranges::find(leadOn, key.key()) != std::end(leadOn);
}

// True for a dialog with nothing to choose or to enter.
bool DialogKeys::isReport() const {
  return !takesText(dialog_.focusWidget()) && dialog_.findChildren<QPushButton*>().size() < 2;
}
