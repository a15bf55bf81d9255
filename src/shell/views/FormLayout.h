// Distances that all forms share.
#pragma once

#include "shell/views/FormTexts.h"

class QGridLayout;
class QHBoxLayout;
class QPushButton;
class QWidget;

// A pad: labels, fields and locks in columns, close together. In level S's pixels, like everything in a form.
QGridLayout* padGrid(QWidget& form);
// A dialog: rows every 30 pixels.
QGridLayout* dialogGrid(QWidget& form);

// The heading of a group: a word and a rule, never a box.
QWidget* groupHeading(FormTexts& texts, int textId);

// A button for the lower right of a dialog.
QPushButton* dialogButton(const QString& caption);
// The row of them, with room at its left.
QHBoxLayout* dialogButtons(std::initializer_list<QPushButton*> buttons);
