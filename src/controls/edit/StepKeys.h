// The keys that step a number: the arrows up and down, and plus and minus of the keypad. The user may have bound one of
// them to something else, which is then what they mean by it.
#pragma once

#include <QKeyEvent>
#include <QString>

#include <optional>

#include "model/Zone.h"

// Whether it steps up or down; nothing for any other key.
std::optional<bool> stepOf(const QKeyEvent& key);
// The word of the action that is bound to such a key alone, without Ctrl, Alt or Shift; or nothing.
QString boundToStepKey(const QKeyEvent& key, Zone zone);
// The same as stepOf(), but nothing for a key that is bound to "Order Submit" or the like: whoever presses it in a form
// without such an action must not change a number by it.
std::optional<bool> meantStep(const QKeyEvent& key, Zone zone);
