// The order pads of one zone, and which of them take the orders that come from outside: one for buying, one for
// selling.
#pragma once

#include <map>

#include "shell/windows/OpenWindows.h"
#include "shell/windows/WindowKeeper.h"
#include "shell/windows/WindowSlots.h"
#include "trading/OrderTarget.h"

// Null for no window, and for one without an order pad.
OrderTarget* padOf(const CChildFrame* frame);

class COrderWindowRegistry : public WindowKeeper {
 public:
  explicit COrderWindowRegistry(Zone zone) : zone_(zone) {}

  // Called for each kind of pad that the zone has, before any can open.
  void CreatePool(WindowKind kind, int capacity);

  // `autoTarget` makes the pad the target of each side that it can take and that has none. Null when no slot is free,
  // or the zone has no such pad.
  CChildFrame* OpenWindow(WindowKind kind, bool autoTarget);
  CChildFrame* open(WindowKind kind, bool asTarget) override { return OpenWindow(kind, asTarget); }

  void SetTargetWindow(OrderTarget& pad, OrderSide side);
  // Makes the latest pad that can take the side its target. Does nothing while the program closes.
  void PickTargetWindow(OrderSide side);
  // Makes the pad that a saved layout has marked for this side its target. False when no open pad is marked.
  bool RestoreTargetWindow(OrderSide side);
  void restoreTargets() override;
  OrderTarget* target(OrderSide side) const { return targets_[side]; }
  // The target of its side, or else the latest other pad that takes such an order.
  OrderTarget* padFor(const OrderFillRequest& order) const;

  // Turns a one-sided pad into one for the other side. False, with nothing changed, when it has no other side, or no
  // slot is free there.
  bool SwitchSide(OrderTarget& pad, OrderSide from);

  // Remembers the pad that the order-window hotkey returns to from other windows. Kinds without `isCycled` don't count.
  void noteActive(const CChildFrame& frame) override;
  OrderTarget* GetActiveWindow() const;
  OrderTarget* GetNextWindow(const CChildFrame& after) const;

 private:
  using OrderPadSlotSet = WindowSlotSet;

  void Unregister(OrderTarget& pad);  // after it has closed, and left its slot and `open_`

  Zone zone_;
  std::map<WindowKind, OrderPadSlotSet> pools_;
  OpenWindows open_;
  OrderTarget* targets_[2] = {nullptr, nullptr};
};
