// Orders and prices that come from outside the pads: quotes, holdings, order books and hotkeys hand them over here, and
// the zone's target pad takes them, or else another that can. Where there is none, one is opened.
//
//   orderOpeners().OpenOrderFromOrderBook(order);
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

  // A price that was clicked. Its exchange says which zone it belongs to.
  void OpenOrderFromQuote(OrderFillRequest order);
  void OpenOrderFromHolding(OrderFillRequest order);
  void OpenOrderFromRecord(const OrderFillRequest& order);
  // Only pads of their own take fractions of a share.
  void OpenFractionalOrder(const OrderFillRequest& order);
  // The copy of an order of Hong Kong, for the account that it was placed in.
  void OpenOrderFromOrderBook(const COrders& order, bool isSure);

  // A price of the market, into the target pad of Hong Kong.
  void ApplyPriceAction(const PriceAction& price, Zone zone);

  // For the pads' B and S buttons.
  void SelectTargetPad(OrderTarget& pad, OrderSide side, Zone zone);
  // False when the pad stays as it is.
  bool SwitchOrderWindowSide(OrderTarget& pad, OrderSide from, Zone zone);

  // From the window that is active to the next of its family; else the one that was used last.
  void ShowNextOrderWindowA() { showNextOrderWindow(Zone::HongKong); }
  void ShowNextOrderWindowB() { showNextOrderWindow(Zone::Global); }
  void ShowNextOrderBookHK() { showNextOrderBook(Zone::HongKong); }
  void ShowNextOrderBookGlobal() { showNextOrderBook(Zone::Global); }
  void ShowNextAIOrderInput();

 private:
  void DispatchPriceAction(const PriceAction& price);
  void showNextOrderWindow(Zone zone);
  void showNextOrderBook(Zone zone);

  bool hasPools_ = false;
};

OrderOpeners& orderOpeners();
