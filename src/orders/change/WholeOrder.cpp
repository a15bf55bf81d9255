#include "orders/change/WholeOrder.h"

#include "orders/change/OrderLookups.h"
#include "shell/app/CHalvexClientApp.h"

namespace {

using Right = bool (CSystemStorage::*)(bool, int) const;

bool hasRight(const COrders& order, Right right) {
  const CMainStorage& model = theApp().m_mainStorage;
  const CAccount* account = model.accounts.GetAccount(order.AccountID);
  return (model.system.*right)(account && account->IsAccountNature4, theApp().m_nUserLevel);
}

bool standsForWhole(const COrders& order) { return !order.IsGroupChild && wholeOf(order).IsGroupSummary; }

}  // namespace

bool isChangedAsOne(const COrders& order) {
  return standsForWhole(order) && hasRight(order, &CSystemStorage::CheckHvFlags);
}

bool isEndedAsOne(const COrders& order) {
  return standsForWhole(order) && hasRight(order, &CSystemStorage::CheckHvFlags2);
}

const COrders& wholeOf(const COrders& order) {
  const CombinedOrder* group = theApp().m_mainStorage.orders.GetOrderGroup(order);
  return group ? *group->Summary : order;
}
COrders& wholeOf(COrders& order) { return const_cast<COrders&>(wholeOf(std::as_const(order))); }

bool isAllowed(const COrders& order, bool COrders::*action) {
  if (!order.isLinked() || !(order.*action)) return false;
  return !order.IsGroupSummary || (action == &COrders::CanModify ? isChangedAsOne(order) : isEndedAsOne(order));
}
