// What a key for "the last order" means: of the orders that allow it, the one that the user has sent last from here;
// the newest, when none of theirs does.
//
// The user surely means that order as long as they know what has become of all orders that they have sent since. Else
// the key asks, and only their "yes" says that they know.
#pragma once

#include "model/Zone.h"

class COrders;

struct MeantOrder {
  COrders* order = nullptr;
  bool isSure = true;  // else the user may mean another order
};

MeantOrder lastOrder(Zone zone, bool COrders::*may);
void noteMeant(const MeantOrder& last);
// The oldest order that can be cancelled.
MeantOrder firstOrder(Zone zone);

// An order has come or ended: nobody can have seen yet which is the newest, the oldest, or at which place.
bool hasListJustChanged();

// An order has been sent, or is about to be, and is not in the list yet.
bool isOrderOnItsWay(Zone zone);
