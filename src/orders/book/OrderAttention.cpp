#include "orders/book/OrderAttention.h"

#include "orders/change/ChangeRequests.h"
#include "orders/change/WholeOrder.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

bool noteOne(COrders& order) {
  if (!order.NeedsAttention || order.AttentionNoted) return false;
  order.AttentionNoted = true;
  return true;
}

}  // namespace

bool noteOrder(COrders& order) {
  bool noted = noteOne(order);
  if (const CombinedOrder* group = theApp().m_mainStorage.orders.GetOrderGroup(order)) {
    noteOne(*group->Summary);
    for (COrders* part : group->Children) noted |= noteOne(*part);
  }
  return noted;
}

bool hideOrders(const std::vector<COrders*>& orders, bool hidden, CApiProcessor& sender) {
  if (orders.empty()) return true;
  for (COrders* order : orders) isEndedAsOne(wholeOf(*order)) ? noteOrder(*order) : noteOne(*order);
  return sender.SendRequest(hideRequest(orders, hidden));
}
