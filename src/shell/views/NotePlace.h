#pragma once

#include <QRegion>
#include <QWidget>

// The place in the main window for a note of this size: a corner, or else beside the windows. The note covers neither
// the window in use, nor its subject, nor other notes, nor what the mouse is on. Where a window leaves no room, its
// buttons stay free.
QPoint placeOfNote(const QSize& size, const QWidget* subject, const QRegion& otherNotes);
