// What screen readers read out, though it is not where the keyboard is.
#pragma once

#include <QPoint>
#include <QString>

class QWidget;

// Has a screen reader read out a sentence that no control shows. `part` is any part of the window in use.
void speak(const QString& sentence, const QWidget& part);

// Shows a tool tip that answers a key or click of the user, and reads it out: screen readers leave out other tips. `at`
// is a place on the screen. The tip goes with its `owner`. -1: it stays as long as its text takes to read.
void showSpokenTip(const QPoint& at, const QString& sentence, QWidget& owner, int milliseconds = -1);
