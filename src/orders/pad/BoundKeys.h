// Which keys are hotkeys in the fields of an order, and which belong to the field.
#pragma once

#include <QKeyEvent>
#include <QString>

// The word of the action that the user has bound to the key, or nothing.
QString boundAction(const QKeyEvent& key);
// True for keys that are hotkeys only with Ctrl, Alt or Shift: alone they type, move or step.
bool needsModifier(const QKeyEvent& key);
bool isAlone(const QKeyEvent& key);
// True for a digit or a point.
bool beginsNumber(const QKeyEvent& key);
