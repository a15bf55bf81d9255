// Finds the order that a key like "cancel last order" is for: of the orders that allow the action, the one sent last
// from this program; if none of them was, the newest.
//
// `isChoiceCertain` is false when an order that was sent later has ended by itself, as by a fill, or while its result
// is unknown: the user may mean that one, so the key asks first.
#pragma once

#include "model/Zone.h"

class COrders;

struct MeantOrder {
  COrders* order = nullptr;
  bool isChoiceCertain = true;  // else the user may mean another order
};

MeantOrder lastOrder(Zone zone, bool COrders::*may);
// Call this when the user has acted on `last`, or has seen it named in a question. Orders that were sent later and no
// longer work then don't make the next `lastOrder` uncertain: the user has seen that they are not the last.
void noteKnownResults(const MeantOrder& last);
// The oldest order that can be cancelled.
MeantOrder firstOrder(Zone zone);

// True when an order has come or ended less than kTimeToSee before the key or click: the user can't have seen yet which
// order is the newest or the oldest, or where it stands.
bool hasListJustChanged();

// True while an order has been placed, but is not in the list yet.
bool isOrderOnItsWay(Zone zone);
