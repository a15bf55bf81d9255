// An order pad as other windows see it: something that takes orders from order books, quotes, holdings and hotkeys. In
// each zone one pad is the target for buying and one for selling; its B or S button shows it.
#pragma once

#include <QString>

#include <optional>

#include "model/Zone.h"
#include "model/requests/OrderSide.h"

class COrders;
class CProcessorView;
enum class WindowKind;
struct MarketPriceRequestContext;

// An order that another window hands to a pad.
struct OrderFillRequest {
  QString exchange, symbol;
  QString orderType;
  Zone zone = Zone::HongKong;
  bool isGrey = false;
  double quantity = 0;  // 0: the symbol's lot size
  double price = 0;
  OrderSide side = BuySide;
  bool isFromHolding = false;
  bool isChoiceCertain = true;  // false: the user may mean another row or price, and sees the order before it is sent
  const COrders* copied = nullptr;  // the order of which this is a copy: each part of the pad takes its own terms of it
};

class OrderTarget {
 public:
  virtual ~OrderTarget() = default;

  virtual CProcessorView& GetView() = 0;

  // Whether the pad takes this order from another window. Orders of the grey market have pads of their own.
  virtual bool takes(const OrderFillRequest&) const { return true; }
  // Fills in the order. If its symbol is not known yet, the server's answer completes it.
  virtual void FillOrder(const OrderFillRequest& order) = 0;
  // Handles a price key that was pressed in another window.
  virtual void RequestQuotePrice(const MarketPriceRequestContext& key) = 0;
  // Activates the pad's frame, and shows the pad's symbol in the quote windows that follow pads.
  virtual void ActivateOrderPad() = 0;

  // Overridden by pads that show whether they are the target.
  virtual void SetTargetPad(OrderSide side) { isTarget_[side] = true; }
  virtual void ClearTargetPad(OrderSide side) { isTarget_[side] = false; }
  bool IsTargetPad(OrderSide side) const { return isTarget_[side]; }

  // Set by the registry: the kind of window that the pad was opened as, and the sides that it can be the target of.
  std::optional<WindowKind> kind;
  bool isCapable[2] = {false, false};

 private:
  bool isTarget_[2] = {false, false};
};
