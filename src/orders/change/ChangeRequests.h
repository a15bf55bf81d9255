// Builds every request that changes or ends orders, in the form of their zone. For an order that was split, see
// WholeOrder.h.
#pragma once

#include <QString>

#include <optional>
#include <vector>

class COrders;

// The new values of an order. What is left out stays as it is.
struct OrderTerms {
  std::optional<double> price, quantity;
  QString triggerPrice, ocoPrice, ocoTriggerPrice;
};

// No request in Hong Kong for an order that was acted on just now (see OrderActionRequests), or for a split one whose
// parts the user may only change one by one.
std::optional<QString> cancelRequest(const COrders& order);
std::optional<QString> modifyRequest(const COrders& order, const OrderTerms& wanted);
// One request for each part of a split order.
QStringList quantityRequests(const COrders& order, double wanted);

// For one order or several.
QString releaseRequest(const std::vector<COrders*>& orders);
// Moves the orders to the hidden tab of the order books, or back from it.
QString hideRequest(const std::vector<COrders*>& orders, bool hidden);
QString cancelManyRequest(const std::vector<COrders*>& orders);
