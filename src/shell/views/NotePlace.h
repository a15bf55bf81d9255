#pragma once

#include <QRegion>
#include <QWidget>

// Where in the main window a note of this size lies. It covers neither the window in use, nor its subject, nor other
// notes, nor what the mouse is on: in a corner, or else beside them.
QPoint placeOfNote(const QSize& size, const QWidget* subject, const QRegion& otherNotes);
