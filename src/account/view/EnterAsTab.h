#pragma once

class QKeyEvent;

// Enter in an edit, a list to choose from or a date goes on to the next control. True when it did.
bool EnterAsTabTranslate(const QKeyEvent& key);

// As Tab does it, or Shift with Tab.
void moveFocusAlong(bool forwards);
