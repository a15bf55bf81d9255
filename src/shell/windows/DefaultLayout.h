// The desktop that a newcomer gets: eight windows in three columns, fitted to the room that there is.
//
//   order pad        quote page     additional services
//   cash summary     holdings       price alerts
//   alert report     order book
//
// The global zone has the same windows in the same places. Here they go by the names of Hong Kong's.
#pragma once

#include <QRect>

#include <map>
#include <optional>

#include "model/Zone.h"

enum class WindowKind;

struct WindowNeeds {
  QSize least;
  bool isFixed = false;  // and can't grow either
};

struct DefaultPlace {
  QRect place;
  bool isUnderneath = false;  // there is no room for it: it lies below the others until the user calls for it
};

// Whether an order book is of use beside or below a pad of that size.
bool hasRoomForBook(const QSize& desktop, const QSize& pad);
// That of the zone which has this place; one that is in every zone stands for itself.
WindowKind defaultWindow(WindowKind place, Zone zone);
// Where a window of either zone belongs, if it has a place in the default layout.
std::optional<WindowKind> defaultPlaceOf(WindowKind kind);
// `needs`: of the windows that are open. The others keep their share free.
std::map<WindowKind, DefaultPlace> fitDefaultLayout(const QSize& desktop,
                                                    const std::map<WindowKind, WindowNeeds>& needs);
