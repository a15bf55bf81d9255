// Builds the requests by which any window changes or cancels an order of Hong Kong. All windows share one guard against
// repeats.
#pragma once

#include "model/requests/OrderActions.h"
#include "shell/app/Feature.h"

class OrderActionRequests : public Feature {
 public:
  // Returns no request right after another action on the same order. The caller then sends nothing, and says nothing.
  std::optional<QString> MakeOrderActionRequest(const QString& orderNo, bool cancel, const QString& triggerPrice,
                                                double quantity, double price);
  std::optional<QString> MakeOrderModifyRequestEx(const QString& orderNo, const QString& triggerPrice,
                                                  const QString& ocoPrice, const QString& ocoTriggerPrice,
                                                  double quantity, double price);
  // For all parts of a split order.
  std::optional<QString> MakeGroupOrderActionRequest(const QString& orderNo, bool cancel, double quantity,
                                                     double price);

 private:
  std::optional<QString> build(OrderActionRecord action);

  std::optional<OrderActionRecord> m_pLastOrderAction;
};
