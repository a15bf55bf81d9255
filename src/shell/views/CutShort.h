// Remembers which numbers and codes a message has cut short. One that comes up by itself takes the keyboard from the
// field, and perhaps the rest of what is being typed there: whoever goes on afterwards as if nothing had happened would
// send that rest as the whole. So a form that sends asks here first; an order pad shows its next order before that
// leaves.
#pragma once

class QLineEdit;
class QWidget;

bool isBeingTyped(const QLineEdit& field);  // by hands that are still at work there
void noteCutShort(QLineEdit& field);
// For a form, as the user confirms it. True: it may say something else than they mean, and they have been told; once.
bool wasCutShort(const QWidget& form);
