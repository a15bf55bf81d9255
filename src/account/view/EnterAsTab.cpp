#include "account/view/EnterAsTab.h"

#include <QApplication>
#include <QComboBox>
#include <QDateEdit>
#include <QLineEdit>

#include "platform/windows/TypingKey.h"

bool EnterAsTabTranslate(const QKeyEvent& key) {
  QWidget* focus = QApplication::focusWidget();
  const bool isField =
      qobject_cast<QLineEdit*>(focus) || qobject_cast<QComboBox*>(focus) || qobject_cast<QDateEdit*>(focus);
  if (!isField || !platform::isEnter(key) || key.modifiers() & ~Qt::KeypadModifier) return false;
  moveFocusAlong(true);
  return true;
}

// Tab itself would stop at each part of a date.
void moveFocusAlong(bool forwards) {
  QWidget* const from = QApplication::focusWidget();
  const auto after = [forwards](QWidget* w) { return forwards ? w->nextInFocusChain() : w->previousInFocusChain(); };
  for (QWidget* to = from ? after(from) : nullptr; to != from; to = after(to)) {
    const bool takesTab = (to->focusPolicy() & Qt::TabFocus) && !to->focusProxy();
    if (takesTab && to->isVisible() && to->isEnabled() && to->window() == from->window())
      return to->setFocus(forwards ? Qt::TabFocusReason : Qt::BacktabFocusReason);
  }
}
