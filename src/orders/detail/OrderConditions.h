// What an order waits for, and why one was rejected, as a sentence.
#pragma once

#include <QString>

class COrders;

// Its time, the parts of an iceberg, and the price that triggers it.
QString triggerConditionText(const COrders& order);
// The second leg of a one-cancels-other order.
QString ocoParametersText(const COrders& order);
// In the user's language, where that is known.
QString rejectReasonOf(const COrders& order);
