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
  bool isFixed = false;  // the window can't be sized
};

struct DefaultPlace {
  QRect place;
  bool isUnderneath = false;  // no room: it lies below the others until the user brings it up
};

// Whether there is room for an order book beside or below a pad of that size.
bool hasRoomForBook(const QSize& desktop, const QSize& pad);
// The zone's twin of a window of Hong Kong. For a window of both zones, the window itself.
WindowKind defaultWindow(WindowKind place, Zone zone);
// The place of a window of either zone. Empty when the default layout has none for it.
std::optional<WindowKind> defaultPlaceOf(WindowKind kind);
// `needs` holds the sizes of the open windows. The others get their share of the room as well.
std::map<WindowKind, DefaultPlace> fitDefaultLayout(const QSize& desktop,
                                                    const std::map<WindowKind, WindowNeeds>& needs);
