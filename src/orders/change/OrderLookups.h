// What the stored data say about an order that is to be changed.
#pragma once

#include <QString>

#include "model/Zone.h"

class COrders;
class CSymbol;

Zone zoneOf(const COrders& order);
const CSymbol* symbolOf(const COrders& order);  // null until it is known
QString symbolNameOf(const COrders& order);     // empty until then
int lotSizeOf(const COrders& order);            // 0 until then
bool isPriceChangeable(const COrders& order);
bool isPriceRequired(const COrders& order);

// The orders of its account are still on their way, or have not come: one that is missing may be there all the same.
bool isBookIncompleteFor(const COrders& order);

// Both the broker and the user have allowed that an order grows.
bool isQuantityIncreaseAllowed();
