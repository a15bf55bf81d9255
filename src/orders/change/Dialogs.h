// The dialogs by which an order book or a hotkey changes an order. Each returns when the user has sent the change or
// closed the dialog.
#pragma once

#include <QStringList>

#include <vector>

#include "model/Zone.h"
#include "model/records/OrderStatus.h"
#include "resources/Text.h"

class COrders;

struct OrderChange {
  enum What { Price, Quantity, Cancel };  // the field that gets the keyboard, or the cancellation
  What what = Price;
  double price = 0, quantity = 0;  // values to propose; 0: the order's own
  bool isChoiceCertain = true;     // false: the user may mean another order, and Enter by habit changes nothing
};
// True when the change was sent. For a split order, it changes all parts; their quantity only when a value is proposed.
bool changeOrder(COrders& order, const OrderChange& change);

// True for an order that waits only for its release. A stop order can be released as well, but would then trade before
// the market has reached its price.
bool isHeld(const COrders* order);
// Asks for a confirmation that names a single order, since that may be out of sight. `question`: text id.
bool askToRelease(const std::vector<COrders*>& orders, int question, bool isChoiceCertain = true);
// Asks whether the user means these orders, for actions that have no dialog of their own. Enter says no. `action`: id
// of the text that names the action.
bool askIfMeant(int action, const QStringList& orders, int question = Text::IsThisMeant);

// Removes orders that no longer allow what the user has just confirmed. If none is left, the user is told.
void keepConfirmed(std::vector<COrders*>& orders, bool COrders::*isPossible);

// Open the dialogs for the conditions on the market that an order waits for, and for the parameters of an order that
// the server keeps working.
bool changeAlgo(COrders& order, bool isChoiceCertain = true);
bool changeAutoAlgo(COrders& order, bool isChoiceCertain = true);

// Chooses the statuses that the "Custom" tab shows, and keeps them among the user's settings. True when the user has
// chosen.
bool chooseStatusFilter(OrderStatusFilter& statuses);

void showAverageFills(Zone zone, int zoomType);
