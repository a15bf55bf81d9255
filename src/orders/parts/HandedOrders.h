// Orders from other windows: a quote, a holding, the copy of an order. The pad turns to the order's side, and takes
// what its locks leave of the rest. It needs a SymbolEntry.
#pragma once

#include <optional>

#include "orders/pad/PadPart.h"
#include "orders/ticket/AwaitedAnswer.h"
#include "trading/OrderTarget.h"

// While it waits for its instrument. No order leaves the pad meanwhile: what stands there is no longer meant.
using PendingOrderFill = std::optional<OrderFillRequest>;

class HandedOrders : public PadPart {
 public:
  using PadPart::PadPart;

  bool takes(const OrderFillRequest& order) const;
  void FillOrder(const OrderFillRequest& order);
  bool isWaiting() const { return pending_.has_value(); }
  // For users who want a holding to be sold whole, whatever quantity they have locked.
  static void unlockForHolding(COrderTicketView& pad);

 private:
  // What the user does comes before an order that still waits.
  void codeTyped() override { pending_.reset(); }
  void clearedByUser() override { pending_.reset(); }
  void linkLost() override { pending_.reset(); }
  void onReply(const CApiReplyData& reply) override;
  void numberChanged(PadField field) override;
  void quantityProposed(OrderSide side) override { quantityFor_ = side; }
  void addTo(OrderDraft& order) override { order.awaitsSymbol |= pending_ && instrument_.isOut(); }
  void showAwaited(const OrderFillRequest& order);
  bool isPriceAlone(const OrderFillRequest& order);
  bool turnTo(OrderSide side);
  void takePrice(const OrderFillRequest& order);
  void notePrice(const OrderFillRequest& order);
  void ApplyOrderFill(const CSymbol& symbol, const OrderFillRequest& order);

  PendingOrderFill pending_;
  AwaitedAnswer instrument_;
  std::optional<OrderSide> quantityFor_;  // unless the user, or nobody, has chosen it
};
