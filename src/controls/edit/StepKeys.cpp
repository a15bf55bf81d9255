#include "controls/edit/StepKeys.h"

#include <algorithm>

#include "platform/windows/KeyNames.h"

namespace {

bool isStepWord(const QString& word) {
  constexpr const char* kWords[] = {"PXUP", "PXDOWN", "QTYUP", "QTYDOWN"};
  return std::ranges::any_of(kWords, [&](const char* step) { return word == QLatin1String(step); });
}

}  // namespace

std::optional<bool> stepOf(const QKeyEvent& key) {
  switch (platform::keyCode(key)) {
    case platform::keys::Up:
    case platform::keys::NumPlus:
      return true;
    case platform::keys::Down:
    case platform::keys::NumMinus:
      return false;
    default:
      return {};
  }
}

QString boundToStepKey(const QKeyEvent& key, Zone zone) {
  const bool isAlone = MakeKeystrokeName(key, true).isEmpty();
  return isAlone && stepOf(key) ? zone.keyAction(MakeKeystrokeName(key, false)) : QString();
}

std::optional<bool> meantStep(const QKeyEvent& key, Zone zone) {
  const QString word = boundToStepKey(key, zone);
  return word.isEmpty() || isStepWord(word) ? stepOf(key) : std::nullopt;
}
