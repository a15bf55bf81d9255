// Fills the pad with orders from other windows: a quote, a holding, the copy of an order. The pad turns to the order's
// side, and takes what its locks leave of the rest. It needs a SymbolEntry.
#pragma once

#include <optional>

#include "orders/detail/OrderConditions.h"
#include "orders/pad/PadPart.h"
#include "trading/OrderTarget.h"

class HandedOrders : public PadPart {
 public:
  using PadPart::PadPart;

  bool takes(const OrderFillRequest& order) const;
  void FillOrder(const OrderFillRequest& order);
  // Unlocks the quantity, if the options say that a holding is sold whole.
  static void unlockForHolding(COrderTicketView& pad);
  // Names in the draft the conditions that the pad has not taken over from the original, and that the user has not set
  // anew either: without them, the copy trades at once.
  void nameLost(OrderDraft& order) const;
  void acceptLost() { lost_.clear(); }  // the user has confirmed the copy without them

 private:
  void numberChanged(PadField field) override;
  void quantityProposed(OrderSide side) override { quantityFor_ = side; }
  void codeTyped() override { lost_.clear(); }
  void cleared() override { lost_.clear(); }
  bool isPriceAlone(const OrderFillRequest& order);
  bool turnTo(OrderSide side);
  void takePrice(const OrderFillRequest& order);
  void ApplyOrderFill(const OrderFillRequest& order);
  void takeQuantity(const OrderFillRequest& order);
  void takeOneLot();

  std::optional<OrderSide> quantityFor_;  // the side that the quantity was worked out for; none if it was typed
  std::vector<OrderCondition> lost_;      // of the original, if the pad has a copy
};
