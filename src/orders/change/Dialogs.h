// The dialogs that an order book or a hotkey opens over an order. Each returns when the user has sent the change, or
// has given it up.
#pragma once

#include <QStringList>

#include <vector>

#include "model/Zone.h"
#include "model/records/OrderStatus.h"
#include "resources/Text.h"

class COrders;

struct OrderChange {
  enum What { Price, Quantity, Cancel };  // the field to begin in, or no change but the end of the order
  What what = Price;
  double price = 0, quantity = 0;  // proposed; 0: as the order has it
  bool isSure = true;              // else the user may mean another order, and Enter keeps this one as it is
};
// True when the change was sent. What stands for a whole is changed with all its parts; its quantity only from a
// proposed one on, as the steps by lots give it.
bool changeOrder(COrders& order, const OrderChange& change);

// Others that can be released wait for their price, and would go to the market before it.
bool isHeld(const COrders* order);
// `question`: a text. A single order is named, since the last one may be out of sight.
bool askToRelease(const std::vector<COrders*>& orders, int question, bool isSure = true);
// When the user may mean others than these, for what has no dialog of its own. Enter says no. `action`: the text that
// says what is to be done with them.
bool askIfMeant(int action, const QStringList& orders, int question = Text::IsThisMeant);

// What the user has confirmed, as far as it is still possible. Where nothing of it is, they are told.
void keepConfirmed(std::vector<COrders*>& orders, bool COrders::*isPossible);

// Conditions on the market that hold the order back, and the parameters of an order that moves by itself.
void changeAlgo(COrders& order, bool isSure = true);
void changeAutoAlgo(COrders& order, bool isSure = true);

// The statuses that the "Custom" tab shows. True when the user has chosen; the choice is also kept among the settings.
bool chooseStatusFilter(OrderStatusFilter& statuses);

void showAverageFills(Zone zone, int zoomType);
