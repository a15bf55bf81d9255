// Says in a sentence what an order waits for, and why one was rejected.
#pragma once

#include <QString>

#include <vector>

class COrders;
struct OrderDraft;

// The order's time, the parts of an iceberg, and the price that triggers it.
QString triggerConditionText(const COrders& order);
// The second leg of a one-cancels-other order.
QString ocoParametersText(const COrders& order);

// What an order waits for, how it is filled, how long it stands, or what follows it by itself.
struct OrderCondition {
  QString text;
  bool (*isIn)(const OrderDraft&);  // true if the order in a pad has such a condition, too
};
std::vector<OrderCondition> conditionsOf(const COrders& order);

// The reason in the user's language if there is a translation, else as the server tells it.
QString rejectReasonOf(const COrders& order);
