// Every request that changes or ends orders, as their zone wants it. What stands for a whole is changed as one; see
// WholeOrder.h.
#pragma once

#include <QString>

#include <optional>
#include <vector>

class COrders;

// What an order is to have; the rest stays.
struct OrderTerms {
  std::optional<double> price, quantity;
  QString triggerPrice, ocoPrice, ocoTriggerPrice;
};

// In Hong Kong there is none when the same order was acted on only just now, or when the client may change a whole only
// part by part; the global markets take every one.
std::optional<QString> cancelRequest(const COrders& order);
std::optional<QString> modifyRequest(const COrders& order, const OrderTerms& wanted);
// The quantity of a whole is changed part by part.
QStringList quantityRequests(const COrders& order, double wanted);

// For one order or several.
QString releaseRequest(const std::vector<COrders*>& orders);
// To the order books' hidden tab, or back from it.
QString hideRequest(const std::vector<COrders*>& orders, bool hidden);
QString cancelManyRequest(const std::vector<COrders*>& orders);
