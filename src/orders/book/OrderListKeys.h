// The keys of order lists.
#pragma once

#include <QKeyEvent>
#include <QString>

// The word of the action that the user has bound to this key, or nothing. What types or edits belongs to the text field
// that has the focus: nobody cancels an order by deleting a digit.
QString orderListAction(const QKeyEvent& key, const QString& zone);

// In a field or a list of choices, Enter moves on like Tab. True: done.
bool moveOnByEnter(const QKeyEvent& key);
