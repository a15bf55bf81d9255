// A figure typed where nothing takes it: at a list, a button, the menu bar. It may be the quantity of an order that is
// to leave next.
#pragma once

#include <QKeyEvent>

#include <chrono>

namespace platform {

// Of each key at a native window that no KeyTaker has taken.
void followFigures(const QKeyEvent& key);
struct LostFigure {
  std::chrono::milliseconds at = -std::chrono::hours(1);
  QString text;  // with what was lost right before it
};
const LostFigure& lastLostFigure();
void forgetLostFigure();  // the user has been told

}  // namespace platform
