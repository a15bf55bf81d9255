// What the keys of order lists mean.
#pragma once

#include <QKeyEvent>
#include <QString>

#include "model/Zone.h"

// What types or edits belongs to the text field that has the focus: nobody cancels an order by deleting a digit.
bool editsField(const QKeyEvent& key);

// The word of the action that the user has bound to this key; nothing when there is none, or the key is a field's.
QString orderListAction(const QKeyEvent& key, Zone zone);

// For the button of an action: its text, and the key that the user has bound to its word. It may have no word.
QString actionCaption(int textId, const char* word, Zone zone);

// In a field or a list of choices, Enter moves on like Tab. True: done.
bool moveOnByEnter(const QKeyEvent& key);
