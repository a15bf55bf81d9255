// A refused order needs the user's attention until they note or hide it.
#pragma once

#include <vector>

class COrders;

// Marks the order as noted, with all parts if it was split. False when there was nothing to note.
bool noteOrder(COrders& order);

// Moves orders to the order book's hidden tab, or back from it, and notes them, even when the link is down.
void hideOrders(const std::vector<COrders*>& orders, bool hidden);
// The same without noting them.
void sendHide(const std::vector<COrders*>& orders, bool hidden);
