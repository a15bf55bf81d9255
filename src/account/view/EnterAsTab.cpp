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

void moveFocusAlong(bool forwards) {
  QWidget* focus = QApplication::focusWidget();
  QKeyEvent tab(QEvent::KeyPress, forwards ? Qt::Key_Tab : Qt::Key_Backtab, Qt::NoModifier);
  if (focus) QApplication::sendEvent(focus, &tab);
}
