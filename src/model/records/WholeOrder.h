// Actions on a big order that the server has split. The order books show one row for the whole order or one for each
// part, as the user has chosen; an action on either row applies to the whole order.
#pragma once

class COrders;

// Whether a change of price or quantity applies to all parts, which needs a right of the user. False for a part that is
// listed under its whole: there, only the part is changed.
bool isChangedAsOne(const COrders& order);
// The same for cancelling, releasing and hiding.
bool isEndedAsOne(const COrders& order);

// The summary of all parts: total quantities, status and allowed actions. An order that was not split is its own whole.
COrders& wholeOf(COrders& order);
const COrders& wholeOf(const COrders& order);

// Whether `action`, one of the order's `Can…` members, is allowed now, by the server and by the user's rights. The row
// of a whole order refuses what the user may only do part by part.
bool isAllowed(const COrders& order, bool COrders::*action);
bool isWithinRights(const COrders& order, bool COrders::*action);
