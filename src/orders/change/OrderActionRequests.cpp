#include "orders/change/OrderActionRequests.h"

#include "shell/app/CHalvexClientApp.h"

std::optional<QString> OrderActionRequests::MakeOrderActionRequest(const QString& orderNo, bool cancel,
                                                                   const QString& triggerPrice, double quantity,
                                                                   double price) {
  return build({orderNo, quantity, price, cancel, false, triggerPrice});
}

std::optional<QString> OrderActionRequests::MakeOrderModifyRequestEx(const QString& orderNo,
                                                                     const QString& triggerPrice,
                                                                     const QString& ocoPrice,
                                                                     const QString& ocoTriggerPrice, double quantity,
                                                                     double price) {
  return build({orderNo, quantity, price, false, false, triggerPrice, ocoPrice, ocoTriggerPrice});
}

std::optional<QString> OrderActionRequests::MakeGroupOrderActionRequest(const QString& orderNo, bool cancel,
                                                                        double quantity, double price) {
  return build({orderNo, quantity, price, cancel, true});
}

std::optional<QString> OrderActionRequests::build(OrderActionRecord action) {
  return BuildOrderActionRequest(std::move(action), m_pLastOrderAction,
                                 {theApp().m_nUserLevel, theApp().m_bFastActionGuard});
}
