// What the keys of order lists mean.
#pragma once

#include <QKeyEvent>
#include <QString>

#include "model/Zone.h"

// True when the key edits the text field that has the focus: there, Delete removes a digit and cancels no order.
bool editsField(const QKeyEvent& key);

// The word of the action that the user has bound to this key. Empty when there is none, or the key edits a field.
QString orderListAction(const QKeyEvent& key, Zone zone);

// The caption of an action's button: its text, and the key that the user has bound to its word. The word may be empty.
QString actionCaption(int textId, const char* word, Zone zone);

// In a text field or a combo box, Enter moves on like Tab. True when it did.
bool moveOnByEnter(const QKeyEvent& key);
