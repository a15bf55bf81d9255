// Says in a sentence what an order waits for, and why one was rejected.
#pragma once

#include <QString>

class COrders;

// The order's time, the parts of an iceberg, and the price that triggers it.
QString triggerConditionText(const COrders& order);
// The second leg of a one-cancels-other order.
QString ocoParametersText(const COrders& order);
// What the order waits for, and what follows it by itself. A pad copies none of that, but the price of a stop order.
QString conditionsLostInCopy(const COrders& order);
// The reason in the user's language if there is a translation, else as the server tells it.
QString rejectReasonOf(const COrders& order);
