// Refused orders ask for the user's attention until they note or hide them.
#pragma once

#include <vector>

class CApiProcessor;
class COrders;

// False when nothing asked for it. An order that was split is noted with all its parts.
bool noteOrder(COrders& order);

// Moves orders to the order book's hidden tab, or back from it, and notes them. False when the link is down: they are
// noted all the same.
bool hideOrders(const std::vector<COrders*>& orders, bool hidden, CApiProcessor& sender);
