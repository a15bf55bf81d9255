#include "orders/change/ChangeRequests.h"

#include "model/records/WholeOrder.h"
#include "model/requests/OrderActions.h"
#include "orders/change/OrderActionRequests.h"
#include "orders/change/OrderLookups.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

QString traderLetter() { return TraderSkill{theApp().m_nUserLevel}.letter(); }

OrderActionRequests& actions() { return theApp().m_features.get<OrderActionRequests>(); }

const CombinedOrder* groupOf(const COrders& order) { return theModel().orders.GetOrderGroup(order); }

// The numbers of the orders, each once. A split order is named by its parts.
QString listOf(const std::vector<COrders*>& orders, bool COrders::*isPossible = nullptr) {
  QStringList numbers;
  const auto add = [&](const COrders& order) {
    if ((!isPossible || order.*isPossible) && !numbers.contains(order.OrderNo)) numbers << order.OrderNo;
  };
  for (const COrders* order : orders) {
    if (!isEndedAsOne(*order)) {
      add(*order);
      continue;
    }
    for (const COrders* part : groupOf(*order)->Children) add(*part);
  }
  return ListOrderNos(numbers);
}

}  // namespace

std::optional<QString> cancelRequest(const COrders& order) {
  if (zoneOf(order).isGlobal()) return BuildOrdersRequestCancel(order.OrderNo, traderLetter());
  if (!isWithinRights(order, &COrders::CanCancel)) return {};
  return isEndedAsOne(order) ? actions().MakeGroupOrderActionRequest(wholeOf(order).OrderNo, true, 0, 0)
                             : actions().MakeOrderActionRequest(order.OrderNo, true, {}, 0, 0);
}

std::optional<QString> modifyRequest(const COrders& order, const OrderTerms& wanted) {
  const double price = wanted.price ? *wanted.price : valueToCome(order, "Price", order.Price);
  const double quantity = wanted.quantity ? *wanted.quantity : valueToCome(order, "Qty", order.OrderQty);
  if (zoneOf(order).isGlobal()) {
    if (wanted.ocoPrice.isEmpty()) return BuildOrdersRequestModify(order.OrderNo, traderLetter(), quantity, price);
    return BuildOrdersRequestModifyRequest(
        {order.OrderNo, quantity, price, false, false, {}, wanted.ocoPrice, wanted.ocoTriggerPrice}, traderLetter());
  }
  if (!isWithinRights(order, &COrders::CanModify)) return {};
  if (!wanted.quantity && isChangedAsOne(order))
    return actions().MakeGroupOrderActionRequest(wholeOf(order).OrderNo, false, wholeOf(order).OrderQty, price);
  return actions().MakeOrderModifyRequestEx(order.OrderNo, wanted.triggerPrice, wanted.ocoPrice, wanted.ocoTriggerPrice,
                                            quantity, price);
}

QStringList quantityRequests(const COrders& order, double wanted) {
  QStringList requests;
  if (!isChangedAsOne(order)) {
    if (const auto request = modifyRequest(order, {.quantity = wanted})) requests << *request;
    return requests;
  }
  const CombinedOrder& group = *groupOf(order);
  const auto plan = wanted > group.Summary->OrderQty ? group.PlanQtyIncrease(wanted) : group.PlanQtyReduction(wanted);
  for (const QtyPlanEntry& part : plan)
    requests << (part.newQuantity > 0
                     ? BuildOrdersRequestModify(part.OrderNo, traderLetter(), part.newQuantity, part.price)
                     : BuildOrdersRequestCancel(part.OrderNo, traderLetter()));
  return requests;
}

QString releaseRequest(const std::vector<COrders*>& orders) {
  if (orders.size() > 1) return BuildOrdersHeldToNewMultiple(listOf(orders, &COrders::CanRelease));
  const COrders& order = *orders.front();
  return isEndedAsOne(order) ? BuildOrdersHeldToNewSingleGroup(wholeOf(order).OrderNo)
                             : BuildOrdersHeldToNewSingle(order.OrderNo);
}

QString hideRequest(const std::vector<COrders*>& orders, bool hidden) {
  if (orders.size() > 1 || zoneOf(*orders.front()).isGlobal()) return BuildOrdersHiddens(listOf(orders), hidden);
  const COrders& order = *orders.front();
  const COrders& whole = wholeOf(order);  // also for a row that shows one part
  return isEndedAsOne(whole) ? BuildOrdersHiddenGroup(whole.OrderNo, hidden) : BuildOrdersHidden(order.OrderNo, hidden);
}

QString cancelManyRequest(const std::vector<COrders*>& orders) {
  return BuildOrdersBulkCancelRequest(listOf(orders, &COrders::CanCancel), traderLetter());
}
