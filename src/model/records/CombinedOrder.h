// Orders that the server has split from one big order, shown and changed as if they were still one.
#pragma once

#include "model/records/COrders.h"

// The new quantity for one part when the quantity of the whole changes; 0 cancels the part.
struct QtyPlanEntry {
  QString OrderNo;
  double newQuantity = 0;
  double price = 0;
  friend bool operator==(const QtyPlanEntry&, const QtyPlanEntry&) = default;
};

class CombinedOrder {
 public:
  COrders* Summary = nullptr;      // shown in place of its parts if the user wants orders combined
  std::vector<COrders*> Children;  // in the order of their arrival

  void AddChild(COrders& order);
  void UpdateSummary();

  // A reduction starts at the first part, an increase at the last.
  std::vector<QtyPlanEntry> PlanQtyReduction(double newQuantity) const;
  std::vector<QtyPlanEntry> PlanQtyIncrease(double newQuantity) const;

 private:
  void addUp();
  void takeStatus();
  void takePermissions();
};
