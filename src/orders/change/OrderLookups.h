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

// A change that the order does not show yet is the user's latest word: what else they change goes on from there. What
// it has asked for under this name, or else what the order has now.
double valueToCome(const COrders& order, const char* name, double now);
// The order, or a part of it, does not show yet what it has been told: a step from what it shows would undo that.
bool isAboutToChange(const COrders& order);

// The orders of its account are still on their way, or have not come: one that is missing may be there all the same.
bool isBookIncompleteFor(const COrders& order);

// Both the broker and the user have allowed that an order grows.
bool isQuantityIncreaseAllowed();
