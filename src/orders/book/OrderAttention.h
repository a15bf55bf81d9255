// A refused order needs the user's attention until they note or hide it.
#pragma once

#include <vector>

class CApiProcessor;
class COrders;

// Marks the order as noted, with all parts if it was split. False when there was nothing to note.
bool noteOrder(COrders& order);

// Moves orders to the order book's hidden tab, or back from it, and notes them. False when the link is down: they are
// noted all the same.
bool hideOrders(const std::vector<COrders*>& orders, bool hidden, CApiProcessor& sender);
