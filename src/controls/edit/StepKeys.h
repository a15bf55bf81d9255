// The keys that step a number: the arrows up and down, and plus and minus of the keypad. The user can bind each of them
// to another action, which then comes first.
#pragma once

#include <QKeyEvent>
#include <QString>

#include <optional>

#include "model/Zone.h"

// True for a key that steps up, false for one that steps down, nothing for any other key.
std::optional<bool> stepOf(const QKeyEvent& key);
// The word of the action to which the user has bound such a key without Ctrl, Alt or Shift. Empty: none.
QString boundToStepKey(const QKeyEvent& key, Zone zone);
// Like stepOf(), but nothing for a key that is bound to an action such as "Order Submit". In a form without that
// action, the key must not change a number instead.
std::optional<bool> meantStep(const QKeyEvent& key, Zone zone);
