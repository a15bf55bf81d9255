#include "orders/change/ChangeRequests.h"

#include "model/requests/OrderActions.h"
#include "orders/change/OrderLookups.h"
#include "shell/app/CHalvexClientApp.h"

std::optional<QString> cancelRequest(const COrders& order, bool whole) {
  if (zoneOf(order).isGlobal()) return BuildOrdersRequestCancel(order.OrderNo, traderLetter());
  return whole ? theApp().MakeGroupOrderActionRequest(order.OrderNo, true, 0, 0)
               : theApp().MakeOrderActionRequest(order.OrderNo, true, {}, 0, 0);
}

std::optional<QString> modifyRequest(const COrders& order, double quantity, double price, bool whole) {
  if (zoneOf(order).isGlobal()) return BuildOrdersRequestModify(order.OrderNo, traderLetter(), quantity, price);
  return whole ? theApp().MakeGroupOrderActionRequest(order.OrderNo, false, quantity, price)
               : theApp().MakeOrderActionRequest(order.OrderNo, false, {}, quantity, price);
}

QString traderLetter() { return TraderSkill{theApp().m_nUserLevel}.letter(); }
