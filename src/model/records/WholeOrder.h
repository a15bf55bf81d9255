// A big order that the server has split. The client sees one row for all its parts, or a row for each, as they have
// chosen; what they do to such a row is meant for the whole.
#pragma once

class COrders;

// Its price and quantity. Like the end of an order, this needs a right of the client. False for a part that is listed
// under its whole: there the client means that part.
bool isChangedAsOne(const COrders& order);
// Cancelled, released and hidden.
bool isEndedAsOne(const COrders& order);

// All its parts as one order: what they add up to, how they stand, and what they still allow. An order that was not
// split is its own whole.
COrders& wholeOf(COrders& order);
const COrders& wholeOf(const COrders& order);

// Whether the order allows it now (one of its `Can…`), by the server and by the client's rights. Whatever offers an
// action asks this: the row of a whole does not offer what the client may only do part by part.
bool isAllowed(const COrders& order, bool COrders::*action);
bool isWithinRights(const COrders& order, bool COrders::*action);
