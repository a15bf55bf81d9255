// Looks up what the stored data say about an order that is to be changed.
#pragma once

#include <QString>

#include "model/Zone.h"

class COrders;
class CSymbol;

Zone zoneOf(const COrders& order);
const CSymbol* symbolOf(const COrders& order);  // null until it has come
QString symbolNameOf(const COrders& order);     // empty until the instrument has come
int lotSizeOf(const COrders& order);            // 0 until the instrument has come
bool isPriceChangeable(const COrders& order);
bool isPriceRequired(const COrders& order);

// The value that the order will have after the user's last change, while it does not show that yet; else `now`. Further
// changes start from it. `name`: the value's name in the request.
double valueToCome(const COrders& order, const char* name, double now);
// True while the order, or a part of it, does not show the user's last change yet: a step would undo that.
bool isAboutToChange(const COrders& order);

// True while the orders of its account are loading, or have not come at all: an order that is missing may still exist.
bool isBookIncompleteFor(const COrders& order);

// True when both the broker's settings and the user's options allow a higher quantity.
bool isQuantityIncreaseAllowed();
