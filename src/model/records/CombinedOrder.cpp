#include "model/records/CombinedOrder.h"

#include <algorithm>

#include "model/records/OrderStatus.h"

namespace {

// The part whose own number all parts share as ROrderNo; without it, the part with the lowest number.
const COrders& firstOf(const std::vector<COrders*>& parts) {
  return **std::ranges::min_element(parts, {}, [](const COrders* part) {
    return std::pair(part->OrderNo != part->ROrderNo, part->OrderNo.toLongLong());
  });
}

bool hasEndedUnfilled(const COrders& part) {
  using enum OrderStatusFamily;
  const OrderStatusFamily family = orderStatusFamily(part.Status);
  return family == Rejected || family == Cancelled || family == Deleted;
}

// The part whose status the whole order shows: the most advanced one of those that still work, else of the ended ones.
const COrders& leadingPart(const std::vector<COrders*>& parts) {
  using enum OrderStatusFamily;
  constexpr OrderStatusFamily kPrecedence[] = {PartlyDone, Queued,   Waiting,   New,    Held,
                                               Done,       Rejected, Cancelled, Deleted};
  return **std::ranges::min_element(parts, {}, [&](const COrders* part) {
    const auto place = std::ranges::find(kPrecedence, orderStatusFamily(part->Status)) - kPrecedence;
    return std::tuple(place, -part->Status, -part->VersionNo);
  });
}

}  // namespace

void CombinedOrder::AddChild(COrders& order) {
  if (std::ranges::find(Children, &order) == Children.end()) Children.push_back(&order);
  UpdateSummary();
}

void CombinedOrder::UpdateSummary() {
  if (!Summary || Children.empty()) return;
  using Self = COrders;
  static const Attributes<COrders> ofTheFirst = {
      FIELDS(OrderNo, BSOrderRef),
      DATETIMES(OrderDateTime, InputDateTime, ReleaseDateTime, QueuedDateTime, SendDateTime, RejectDateTime)};
  for (const auto& attribute : ofTheFirst) attribute.copy(*Summary, firstOf(Children));
  addUp();
  takeStatus();
  Summary->DecodeStatus();
  takePermissions();
}

void CombinedOrder::addUp() {
  COrders& whole = *Summary;
  for (double COrders::*sum : {&COrders::CumQty, &COrders::LeaveQty, &COrders::DayOrderQty, &COrders::DayCumQty,
                               &COrders::TotalFees, &COrders::NetAmt}) {
    whole.*sum = 0;
    for (const COrders* part : Children) whole.*sum += part->*sum;
  }
  double ordered = 0, wanted = 0, value = 0;
  QStringList reasons, codes;
  whole.VersionNo = 0;  // the sum of the parts' versions: it grows with each change
  for (const COrders* part : Children) {
    whole.VersionNo += part->VersionNo;
    ordered += part->OrderQty;
    // A part that ended early counts with its fills only: the next change of the whole must not include the rest.
    wanted += hasEndedUnfilled(*part) ? part->CumQty : part->OrderQty;
    value += part->CumQty * part->ExecutedPrice;
    if (part->RejectReason.isEmpty() || reasons.contains(part->RejectReason)) continue;
    reasons << part->RejectReason;
    codes << part->RejectCode;
  }
  whole.OrderQty = wanted > 0 ? wanted : ordered;
  whole.ExecutedPrice = whole.CumQty > 0 ? value / whole.CumQty : 0;
  whole.RejectReason = reasons.join(QStringLiteral(", "));
  whole.RejectCode = codes.size() == 1 ? codes.first() : QString();
}

void CombinedOrder::takeStatus() {
  constexpr int kPartlyFilled = 601, kBeingCancelled = 611, kBeingChanged = 621;
  COrders& whole = *Summary;
  const COrders& leader = leadingPart(Children);
  whole.Price = leader.Price;
  whole.StatusFlag = leader.StatusFlag;
  whole.Status = leader.Status;
  const bool isUnfilled = leader.Status >= 100 && leader.Status < 600 && !hasEndedUnfilled(leader);
  if (isUnfilled && whole.CumQty > 0)
    whole.Status = leader.IsCancelPending ? kBeingCancelled : leader.IsModifyPending ? kBeingChanged : kPartlyFilled;
  const bool isHidden = std::ranges::all_of(Children, &COrders::IsHidden);
  whole.ControlFlag = isHidden ? QStringLiteral("NNNY") : QString();
}

void CombinedOrder::takePermissions() {
  COrders& whole = *Summary;
  for (bool COrders::*action : {&COrders::CanCancel, &COrders::CanModify, &COrders::CanRelease})
    whole.*action = std::ranges::any_of(Children, action);
  whole.CanHide = std::ranges::all_of(Children, &COrders::CanHide);
  whole.CanModifyAutoAlgo = false;  // the server changes the steps of one part at a time
  whole.NeedsAttention =
      std::ranges::any_of(Children, [](const COrders* part) { return part->NeedsAttention && !part->AttentionNoted; });
  whole.AttentionNoted = false;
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
