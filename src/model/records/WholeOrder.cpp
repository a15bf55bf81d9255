#include "model/records/WholeOrder.h"

#include "model/ModelHost.h"
#include "model/storages/CMainStorage.h"

namespace {

using Right = bool (CSystemStorage::*)(bool, int) const;

bool hasRight(const COrders& order, Right right) {
  const CMainStorage* model = CMainStorage::instance();
  const CAccount* account = model ? model->accounts.GetAccount(order.AccountID) : nullptr;
  return model && (model->system.*right)(account && account->IsAccountNature4, ModelHost::current().GetUserLevel());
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
  const CMainStorage* model = CMainStorage::instance();
  const CombinedOrder* group = model ? model->orders.GetOrderGroup(order) : nullptr;
  return group ? *group->Summary : order;
}
COrders& wholeOf(COrders& order) { return const_cast<COrders&>(wholeOf(std::as_const(order))); }

bool isWithinRights(const COrders& order, bool COrders::*action) {
  return !order.IsGroupSummary || (action == &COrders::CanModify ? isChangedAsOne(order) : isEndedAsOne(order));
}

bool isAllowed(const COrders& order, bool COrders::*action) {
  return order.isLinked() && order.*action && isWithinRights(order, action);
}
