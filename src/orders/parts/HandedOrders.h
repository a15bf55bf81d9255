// Fills the pad with orders from other windows: a quote, a holding, the copy of an order. The pad turns to the order's
// side, and takes what its locks leave of the rest. It needs a SymbolEntry.
#pragma once

#include <optional>

#include "orders/pad/PadPart.h"
#include "trading/OrderTarget.h"

class HandedOrders : public PadPart {
 public:
  using PadPart::PadPart;

  bool takes(const OrderFillRequest& order) const;
  void FillOrder(const OrderFillRequest& order);
  // Unlocks the quantity, if the options say that a holding is sold whole.
  static void unlockForHolding(COrderTicketView& pad);

 private:
  void numberChanged(PadField field) override;
  void quantityProposed(OrderSide side) override { quantityFor_ = side; }
  void orderHandedIn(const OrderFillRequest& order) override;
  void codeTyped() override { notCopied_.clear(); }
  void cleared() override { notCopied_.clear(); }
  void orderSent(const QString&) override { notCopied_.clear(); }  // the user has confirmed it so
  void addTo(OrderDraft& order) override;
  bool isPriceAlone(const OrderFillRequest& order);
  bool turnTo(OrderSide side);
  void takePrice(const OrderFillRequest& order);
  void ApplyOrderFill(const OrderFillRequest& order);
  void takeQuantity(const OrderFillRequest& order);
  void takeOneLot();

  std::optional<OrderSide> quantityFor_;  // the side that the quantity was worked out for; none if it was typed
  QString notCopied_;                     // the condition that the order in the pad lacks as a copy
};
