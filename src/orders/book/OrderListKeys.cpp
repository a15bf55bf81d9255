#include "orders/book/OrderListKeys.h"

#include <QApplication>
#include <QComboBox>
#include <QLineEdit>

#include "platform/windows/KeyNames.h"
#include "shell/app/CHalvexClientApp.h"
#include "shell/views/FormTexts.h"

namespace {

using namespace platform;

bool edits(const QKeyEvent& key) {
  const int code = keyCode(key);
  const bool isFunctionKey = code >= keys::F1 && code <= keys::F24;
  return !isFunctionKey && !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier));
}

}  // namespace

QString orderListAction(const QKeyEvent& key, Zone zone) {
  if (qobject_cast<QLineEdit*>(QApplication::focusWidget()) && edits(key)) return {};
  const QString name = MakeKeystrokeName(key, false);
  return name.isEmpty() ? QString() : theApp().m_mainStorage.options.LookupKeyAction(zone, name);
}

QString actionCaption(int textId, const char* word, Zone zone) {
  const QString key = *word ? theApp().m_mainStorage.options.GetActionKeyText(zone, QLatin1String(word)) : QString();
  return buttonText(theApp().GetText(textId)) + QStringLiteral("\r\n") + key;
}

bool moveOnByEnter(const QKeyEvent& key) {
  QWidget* focus = QApplication::focusWidget();
  if (keyCode(key) != keys::Enter || key.modifiers() & ~Qt::KeypadModifier) return false;
  if (!qobject_cast<QLineEdit*>(focus) && !qobject_cast<QComboBox*>(focus)) return false;
  QKeyEvent tab(QEvent::KeyPress, Qt::Key_Tab, Qt::NoModifier);
  return QApplication::sendEvent(focus, &tab);
}
