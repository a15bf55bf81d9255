// Which keys are hotkeys in the fields of an order, and which belong to the field.
#pragma once

#include <QKeyEvent>
#include <QString>

// The word of the action that the user has bound to the key, or nothing.
QString boundAction(const QKeyEvent& key);
// Some keys are hotkeys only together with Ctrl, Alt or Shift: alone they type, move or step.
bool needsModifier(const QKeyEvent& key);
bool isAlone(const QKeyEvent& key);
// A digit or a point. A list of sides has no use for it: the price or quantity that comes next begins with it.
bool beginsNumber(const QKeyEvent& key);
