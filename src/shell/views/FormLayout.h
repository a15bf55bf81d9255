// Distances that all forms share.
#pragma once

#include "shell/views/FormTexts.h"

class QGridLayout;
class QHBoxLayout;
class QPushButton;
class QWidget;

// The grid of a pad: labels, fields and locks in columns, close together. Distances are in pixels of level S, as
// everywhere in a form.
QGridLayout* padGrid(QWidget& form);
// The grid of a dialog, with a row every 30 pixels.
QGridLayout* dialogGrid(QWidget& form);

// The heading of a group: a word and a rule, never a box.
QWidget* groupHeading(FormTexts& texts, int textId);

// A button for the lower right of a dialog.
QPushButton* dialogButton(const QString& caption);
// A row of such buttons, with room at its left.
QHBoxLayout* dialogButtons(std::initializer_list<QPushButton*> buttons);
