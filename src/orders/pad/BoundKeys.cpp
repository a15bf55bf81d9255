#include "orders/pad/BoundKeys.h"

#include <algorithm>

#include "controls/edit/StepKeys.h"
#include "platform/windows/KeyNames.h"
#include "shell/app/CHalvexClientApp.h"

using namespace platform;

bool needsModifier(const QKeyEvent& key) {
  using namespace keys;
  constexpr int usedByFields[] = {Enter, Up, Down, NumPlus, NumMinus, NumPoint, NumDivide, Slash};
  const int code = keyCode(key);
  return hotkeyUse(code) == HotkeyUse::WithModifier || std::ranges::find(usedByFields, code) != std::end(usedByFields);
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
