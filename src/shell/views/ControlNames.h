// What a screen reader calls the controls of a form.
#pragma once

class QString;
class QWidget;

// A control without a word of its own is named after the label before it, a list after its window. In a part with an
// accessible name, which is the heading of a group, each control is described by its row and the heading. Names that
// the form has given stay. Frames and dialogs call this when they appear, and when the language has changed.
void nameControls(QWidget& form);

// Sets the accessible name. Qt would tell screen readers of the same name again.
void setSpokenName(QWidget& control, const QString& name);
