// Orders that the server has split from one big order, shown and changed as if they were still one.
#pragma once

#include "model/records/COrders.h"

// What a change of the whole quantity means for one of its orders; a quantity of 0 cancels it.
struct QtyPlanEntry {
  QString OrderNo;
  double newQuantity = 0;
  double price = 0;
  friend bool operator==(const QtyPlanEntry&, const QtyPlanEntry&) = default;
};

class CombinedOrder {
 public:
  COrders* Summary = nullptr;      // listed in place of the others only if the client wants them combined
  std::vector<COrders*> Children;  // in the order of their arrival

  void AddChild(COrders& order);
  void UpdateSummary();

  // From the first order on, and from the last one backwards.
  std::vector<QtyPlanEntry> PlanQtyReduction(double newQuantity) const;
  std::vector<QtyPlanEntry> PlanQtyIncrease(double newQuantity) const;

 private:
  void addUp();
  void takeStatus();
  void takePermissions();
};
