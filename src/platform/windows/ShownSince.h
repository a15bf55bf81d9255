// Tells a window that a closing one has uncovered from one that has come up after it.
#pragma once

#include <QWidget>

#include <chrono>

namespace platform {

// Of each window and frame that comes up.
void noteShown(QWidget& widget);
// Whether the window around it, and the frame if it is in one, had come up before that time.
bool hasStoodSince(std::chrono::milliseconds time, const QWidget& widget);

}  // namespace platform
