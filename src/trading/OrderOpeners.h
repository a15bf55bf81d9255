// Passes orders and prices from other windows and hotkeys to the order pads: to the zone's target pad, or else to
// another that can take them. Without one, a pad is opened.
//
//   orderOpeners().OpenOrderFromOrderBook(order, zone, isChoiceCertain);
#pragma once

#include "shell/app/Feature.h"
#include "trading/COrderWindowRegistry.h"

class CHalvexClientApp;
class COrders;

class OrderOpeners : public Feature {
 public:
  explicit OrderOpeners(CHalvexClientApp& app);
  void onSessionStart() override;

  COrderWindowRegistry m_orderWindowsA{Zone::HongKong};
  COrderWindowRegistry m_orderWindowsB{Zone::Global};
  COrderWindowRegistry& orderWindows(Zone zone) { return *zone.pick(&m_orderWindowsA, &m_orderWindowsB); }

  bool FillOrderWindow(OrderFillRequest order);  // false: no pad takes it, and a locked layout opens none

  // For a clicked price. The exchange decides the zone.
  void OpenOrderFromQuote(OrderFillRequest order);
  void OpenOrderFromHolding(OrderFillRequest order);
  void OpenOrderFromRecord(const OrderFillRequest& order);
  // Opens a pad for fractions of a share: no other pad takes them.
  void OpenFractionalOrder(const OrderFillRequest& order);
  // Copies an order into a pad of its zone. `isChoiceCertain`: see OrderFillRequest.
  void OpenOrderFromOrderBook(const COrders& order, Zone zone, bool isChoiceCertain);

  // Puts a market price into Hong Kong's target pad.
  void ApplyPriceAction(const MarketPriceRequestContext& key, Zone zone);

  // For the pads' B and S buttons.
  void SelectTargetPad(OrderTarget& pad, OrderSide side, Zone zone);
  // False when the pad can't change its side.
  bool SwitchOrderWindowSide(OrderTarget& pad, OrderSide from, Zone zone);

  // For the hotkeys. Each activates the next window of its kind when one is active already, else the one used last.
  void ShowNextOrderWindowA() { showNextOrderWindow(Zone::HongKong); }
  void ShowNextOrderWindowB() { showNextOrderWindow(Zone::Global); }
  void ShowNextOrderBookHK() { showNextOrderBook(Zone::HongKong); }
  void ShowNextOrderBookGlobal() { showNextOrderBook(Zone::Global); }
  void ShowNextAIOrderInput();

 private:
  void showNextOrderWindow(Zone zone);
  void showNextOrderBook(Zone zone);

  bool hasPools_ = false;
};

OrderOpeners& orderOpeners();
