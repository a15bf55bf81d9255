// A tool tip that answers a key or click of the user. Screen readers read it out: they leave out other tips.
#pragma once

#include <QPoint>
#include <QString>

class QWidget;

// `at` is a place on the screen. The tip goes with its `owner`. -1: it stays as long as its text takes to read.
void showSpokenTip(const QPoint& at, const QString& sentence, QWidget& owner, int milliseconds = -1);
