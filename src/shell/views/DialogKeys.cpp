#include "shell/views/DialogKeys.h"

#include <QAccessible>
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
#include "shell/views/SpokenTip.h"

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

bool isPress(const QKeyEvent& key) { return platform::isEnter(key) || key.key() == Qt::Key_Space; }

}  // namespace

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
    if (!isHeard) qCDebug(pressLog, "a dialog that has just come by itself hears no click");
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
    qCDebug(pressLog, "the rest of a number reaches its field");
    return QCoreApplication::sendEvent(interrupted_, event), true;
  }
  if (isHeard && isForDialog(key)) return isUnread_ && isPress(key) && readAgain();
  if (refusal_ && isText(key)) refusal_->setFocus();
  // The Enter that follows a code, or the hotkey for another order, is not meant for this question.
  const bool isForOther = !(isReport() || key.isAutoRepeat() || platform::isModifier(key));
  awaitsPause_ = awaitsPause_ || isForOther;
  isUnread_ = isUnread_ || (isForOther && !isForDialog(key) && QAccessible::isActive());
  if (!isHeard) qCDebug(pressLog, "a dialog hears no key before the user's hands have rested");
  return !isHeard;  // a long text scrolls by many keys
}

// Reads the question out once more, since the key before has cut the screen reader short. Returns true: the button is
// not pressed yet.
bool DialogKeys::readAgain() {
  qCDebug(pressLog, "a question is read out again before it hears Enter");
  const QAccessibleInterface* button = QAccessible::queryAccessibleInterface(dialog_.focusWidget());
  if (button)
    speak(QStringList{button->text(QAccessible::Description), button->text(QAccessible::Name)}.join(u", "), dialog_);
  isUnread_ = false;
  return awaitsPause_ = true;
}

bool DialogKeys::isForDialog(const QKeyEvent& key) const {
  if (takesText(dialog_.focusWidget()) || isPress(key) || key.key() == Qt::Key_Escape) return true;
  constexpr Qt::Key leadOn[] = {Qt::Key_Tab, Qt::Key_Backtab, Qt::Key_Left, Qt::Key_Right, Qt::Key_Up, Qt::Key_Down};
  return !isReport() && std::ranges::find(leadOn, key.key()) != std::end(leadOn);
}

// True for a dialog with nothing to choose or to enter.
bool DialogKeys::isReport() const {
  return !takesText(dialog_.focusWidget()) && dialog_.findChildren<QPushButton*>().size() < 2;
}
