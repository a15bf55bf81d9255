#include "orders/book/OrderAttention.h"

#include "model/requests/OrderActions.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

bool noteOne(COrders& order) {
  if (!order.NeedsAttention || order.AttentionNoted) return false;
  order.AttentionNoted = true;
  return true;
}

}  // namespace

QString numbersOf(const std::vector<COrders*>& orders) {
  QStringList numbers;
  for (const COrders* order : orders) numbers << order->OrderNo;
  return ListOrderNos(numbers);
}

bool noteOrder(COrders& order) {
  bool noted = noteOne(order);
  if (order.IsCombinedMember)
    for (COrders* related : theApp().m_mainStorage.orders.GetRelatedOrders(order.ROrderNo)) noted |= noteOne(*related);
  return noted;
}

bool hideOrders(const std::vector<COrders*>& orders, bool hidden, bool wholeGroups, CApiProcessor& sender) {
  if (orders.empty()) return true;
  if (orders.size() == 1) {
    COrders& order = *orders.front();
    const bool wholeGroup = wholeGroups && order.IsCombinedMember;
    wholeGroup ? noteOrder(order) : noteOne(order);
    return sender.SendRequest(wholeGroup ? BuildOrdersHiddenGroup(order.OrderNo, hidden)
                                         : BuildOrdersHidden(order.OrderNo, hidden));
  }
  for (COrders* order : orders) noteOne(*order);
  return sender.SendRequest(BuildOrdersHiddens(numbersOf(orders), hidden));
}
