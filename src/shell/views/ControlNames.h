// What a screen reader calls the controls of a form.
#pragma once

class QWidget;

// A control without a word of its own is named after the label before it, a list after its window. Names that the form
// has given stay. Frames and dialogs call this when they appear, and when the language has changed.
void nameControls(QWidget& form);
