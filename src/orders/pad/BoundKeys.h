// The user's hotkeys in the fields of an order.
#pragma once

#include <QKeyEvent>
#include <QString>

// The word of the action that the user has bound to the key, or nothing.
QString boundAction(const QKeyEvent& key);
// Some keys are hotkeys only together with Ctrl, Alt or Shift: alone they type, move or step.
bool needsModifier(const QKeyEvent& key);
bool isAlone(const QKeyEvent& key);
// A list of sides has no use for it: it is the first digit of the price or quantity that comes next.
bool beginsNumber(const QKeyEvent& key);
