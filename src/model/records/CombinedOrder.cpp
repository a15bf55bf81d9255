#include "model/records/CombinedOrder.h"

#include <algorithm>

void CombinedOrder::AddChild(COrders& order) {
  order.IsGroupChild = true;
  if (std::find(Children.begin(), Children.end(), &order) == Children.end()) Children.push_back(&order);
  UpdateSummary();
}

void CombinedOrder::UpdateSummary() {
  if (!Summary) return;
  for (double COrders::*sum :
       {&COrders::OrderQty, &COrders::CumQty, &COrders::LeaveQty, &COrders::TotalFees, &COrders::NetAmt}) {
    Summary->*sum = 0;
    for (const COrders* child : Children) Summary->*sum += child->*sum;
  }
  QStringList reasons;
  for (const COrders* child : Children)
    if (!child->RejectReason.isEmpty()) reasons << child->RejectReason;
  Summary->RejectReason = reasons.join(QStringLiteral(", "));
  Summary->DecodeStatus();
}

std::vector<QtyPlanEntry> CombinedOrder::PlanQtyReduction(double newQuantity) const {
  std::vector<QtyPlanEntry> plan;
  double remaining = Summary ? Summary->OrderQty - newQuantity : 0;
  for (const COrders* child : Children) {
    if (remaining <= 0) break;
    if (child->LeaveQty <= 0) continue;
    if (remaining < child->LeaveQty)
      plan.push_back({child->OrderNo, child->OrderQty - remaining, child->Price});
    else
      plan.push_back({child->OrderNo, 0, 0});
    remaining -= child->LeaveQty;
  }
  return plan;
}

std::vector<QtyPlanEntry> CombinedOrder::PlanQtyIncrease(double newQuantity) const {
  const double extra = Summary ? newQuantity - Summary->OrderQty : 0;
  if (extra <= 0) return {};
  const auto last = std::find_if(Children.rbegin(), Children.rend(), [](const COrders* c) { return c->LeaveQty > 0; });
  if (last == Children.rend()) return {};
  return {{(*last)->OrderNo, (*last)->OrderQty + extra, (*last)->Price}};
}
