// An order pad as other windows see it: something that takes orders from order books, quotes, holdings and hotkeys. In
// each zone one pad is the target for buying and one for selling; its B or S button shows it.
#pragma once

#include <QString>

#include <optional>

#include "model/Zone.h"
#include "model/requests/OrderSide.h"

class CProcessorView;
enum class WindowKind;

// An order from outside, before it is in a pad.
struct OrderFillRequest {
  QString accountId, accountType;  // from an order book of Hong Kong; empty otherwise
  QString exchange, symbol;
  QString orderType;
  bool isHeld = false;
  Zone zone = Zone::HongKong;
  bool isGrey = false;
  double quantity = 0;  // 0: the symbol's lot size
  double price = 0;
  double triggerPrice = 0;  // global pads only
  OrderSide side = BuySide;
  bool isFromHolding = false;
  bool isSure = true;  // else the user may mean another row of the list: the order is shown before it leaves
};

// A price of the market, asked for by a hotkey.
struct PriceAction {
  OrderSide side = BuySide;
  bool isBid = false;
  int depth = 0;
  bool sellsHolding = false;
  bool sends = false;  // the order goes as soon as the price is there
};

class OrderTarget {
 public:
  virtual ~OrderTarget() = default;

  virtual CProcessorView& GetView() = 0;

  // Not each pad takes orders from outside, nor those of every exchange. Those of the grey market have pads of their
  // own.
  virtual bool takes(const OrderFillRequest&) const { return true; }
  // Takes the order into its fields. One whose symbol is not known yet is completed when the server has answered.
  virtual void FillOrder(const OrderFillRequest& order) = 0;
  virtual void RequestQuotePrice(const PriceAction& price) = 0;
  // Brings its frame forward; pads show their symbol in the quote windows, too.
  virtual void ActivateOrderPad() = 0;

  // Overridden by pads that show it.
  virtual void SetTargetPad(OrderSide side) { isTarget_[side] = true; }
  virtual void ClearTargetPad(OrderSide side) { isTarget_[side] = false; }
  bool IsTargetPad(OrderSide side) const { return isTarget_[side]; }

  // Set by the registry: what the pad was opened as, and for which sides it is chosen by itself.
  std::optional<WindowKind> kind;
  bool isCapable[2] = {false, false};

 private:
  bool isTarget_[2] = {false, false};
};
