#include "orders/book/OrderListKeys.h"

#include <QApplication>
#include <QComboBox>
#include <QLineEdit>

#include "model/ModelHost.h"
#include "platform/windows/KeyNames.h"
#include "platform/windows/TypingKey.h"
#include "shell/views/FormTexts.h"

bool editsField(const QKeyEvent& key) {
  return qobject_cast<QLineEdit*>(QApplication::focusWidget()) && platform::editsText(key);
}

QString orderListAction(const QKeyEvent& key, Zone zone) {
  const QString name = editsField(key) ? QString() : MakeKeystrokeName(key, false);
  return name.isEmpty() ? QString() : zone.keyAction(name);
}

QString actionCaption(int textId, const char* word, Zone zone) {
  const QString key = *word ? zone.keyText(QLatin1String(word)) : QString();
  return buttonText(textOf(textId)) + QStringLiteral("\r\n") + key;
}

bool moveOnByEnter(const QKeyEvent& key) {
  QWidget* focus = QApplication::focusWidget();
  if (!platform::isEnter(key) || key.modifiers() & ~Qt::KeypadModifier) return false;
  if (!qobject_cast<QLineEdit*>(focus) && !qobject_cast<QComboBox*>(focus)) return false;
  QKeyEvent tab(QEvent::KeyPress, Qt::Key_Tab, Qt::NoModifier);
  return QApplication::sendEvent(focus, &tab);
}
