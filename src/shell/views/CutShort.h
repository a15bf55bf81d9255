// Remembers the fields where a dialog has interrupted the user's typing. A dialog that comes up by itself takes the
// keyboard, and perhaps some digits: a part of the number would be sent as the whole.
//
// So a form asks `wasCutShort` before it sends, and an order pad asks for a confirmation of its next order.
#pragma once

class QLineEdit;
class QWidget;

// True while the user is filling in any field or form, and their hand does not rest: a dialog that comes up by itself
// waits for Hand::left.
bool isUserTyping();
bool isBeingTyped(const QLineEdit& field);  // true while the user is typing in it
void noteCutShort(QLineEdit& field);
// Asked by a form when the user confirms it. True, once, if one of its fields was interrupted: the user has then been
// told to check it.
bool wasCutShort(const QWidget& form);
