// For a button that moves money or changes an order: a double click on it is one click, and so is Enter held down.
// (In a ProgramDialog a held Enter repeats nowhere, so that it can't reach the default button from a field either.)
#pragma once

class QAbstractButton;

void actOncePerGesture(QAbstractButton& button);
