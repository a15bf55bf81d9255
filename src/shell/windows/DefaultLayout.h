// The desktop that a newcomer gets: eight windows in three columns, fitted to the room that there is.
//
//   order pad        quote page     additional services
//   cash summary     holdings       price alerts
//   alert report     order book
#pragma once

#include <QRect>

#include <map>

#include "shell/windows/WindowKind.h"

struct WindowNeeds {
  QSize least;
  bool isFixed = false;  // and can't grow either
};

struct DefaultPlace {
  QRect place;
  bool isUnderneath = false;  // there is no room for it: it lies below the others until the user calls for it
};

bool hasDefaultPlace(WindowKind kind);
// `needs`: of the windows that are open. The others keep their share free.
std::map<WindowKind, DefaultPlace> fitDefaultLayout(const QSize& desktop,
                                                    const std::map<WindowKind, WindowNeeds>& needs);
