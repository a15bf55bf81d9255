// Refused orders ask for the user's attention until they note or hide them.
#pragma once

#include <QString>

#include <vector>

class CApiProcessor;
class COrders;

// As one request names several orders.
QString numbersOf(const std::vector<COrders*>& orders);

// False when nothing asked for it. An order that was split is noted with all its parts.
bool noteOrder(COrders& order);

// Moves them to the order book's hidden tab, or back from it, and notes them. `wholeGroups`: an order that was split
// goes with all its parts; of several orders, each goes alone. False when the link is down: they are noted all the
// same.
bool hideOrders(const std::vector<COrders*>& orders, bool hidden, bool wholeGroups, CApiProcessor& sender);
