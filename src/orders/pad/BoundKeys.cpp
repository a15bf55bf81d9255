#include "orders/pad/BoundKeys.h"

#include "controls/edit/StepKeys.h"
#include "platform/windows/KeyNames.h"
#include "shell/app/CHalvexClientApp.h"

using namespace platform;

bool needsModifier(const QKeyEvent& key) {
  const int code = keyCode(key);
  switch (code) {
    case keys::Cancel:
    case keys::CapsLock:
    case keys::PrintScreen:
    case keys::LeftWindows:
    case keys::RightWindows:
    case keys::ScrollLock:
    case keys::Tab:
    case keys::Enter:
    case keys::Up:
    case keys::Down:
    case keys::NumPlus:
    case keys::NumMinus:
    case keys::NumPoint:
    case keys::NumDivide:
    case keys::Slash:
      return true;
    default:
      return code >= keys::Num0 && code <= keys::Num9;
  }
}

QString boundAction(const QKeyEvent& key) {
  const QString name = MakeKeystrokeName(key, needsModifier(key) && !stepOf(key));
  return name.isEmpty() ? QString() : theModel().options.LookupKeyAction(Zone::HongKong, name);
}

bool isAlone(const QKeyEvent& key) { return MakeKeystrokeName(key, true).isEmpty(); }

bool beginsNumber(const QKeyEvent& key) {
  const bool isPlain = !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier));
  const QChar typed = key.text().isEmpty() ? QChar() : key.text().front();
  return isPlain && (typed.isDigit() || typed == u'.');
}
