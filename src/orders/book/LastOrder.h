// Finds the order that a key like "cancel last order" is for: of the orders that allow the action, the one sent last
// from this program; if none of them was, the newest.
//
// `isChoiceCertain` is false when an order that was sent later was refused or has ended by itself, while its result is
// unknown, or when the list has just changed: the user may mean that one, so the key first says which order it is for.
#pragma once

#include "model/Zone.h"

class COrders;

struct MeantOrder {
  COrders* order = nullptr;
  bool isChoiceCertain = false;  // false: the user may mean another order
  qintptr lastSent = 0;          // the tag of the order that was sent last, whatever has become of it
};

MeantOrder lastOrder(Zone zone, bool COrders::*may);
// Call this when the last order has been named to the user, or they have acted on it. Orders that were sent later and
// no longer work then don't make the next `lastOrder` uncertain.
void noteKnownResults(const COrders& last);
// The oldest order that can be cancelled.
MeantOrder firstOrder(Zone zone);

// True when an order has come or ended less than kTimeToSee before the key or click: the user can't have seen yet which
// order is the newest or the oldest, or where it stands.
bool hasListJustChanged();

// True while an order has been placed after this one, but is not in the list yet. Null: any order.
bool isOrderOnItsWay(Zone zone, const COrders* after = nullptr);
