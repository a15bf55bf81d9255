// For a button that moves money or changes an order: a double click on it counts as one click, and so does Enter when
// it is held down. (In a ProgramDialog, Enter does not repeat at all: it could reach the default button from a field.)
#pragma once

class QAbstractButton;

void actOncePerGesture(QAbstractButton& button);
