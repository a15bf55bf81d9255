// The order pads of one zone, and which of them take the orders that come from outside: one for buying, one for
// selling.
#pragma once

#include <map>

#include "shell/windows/OpenWindows.h"
#include "shell/windows/WindowKeeper.h"
#include "shell/windows/WindowSlots.h"
#include "trading/OrderTarget.h"

// Null for no window, and for one that holds no pad.
OrderTarget* padOf(const CChildFrame* frame);

class COrderWindowRegistry : public WindowKeeper {
 public:
  explicit COrderWindowRegistry(Zone zone) : zone_(zone) {}

  // One pool for each kind of pad that the zone has. Until then, nothing opens.
  void CreatePool(WindowKind kind, int capacity);

  // `autoTarget`: it becomes the target of each side that it can take and that has none. Null when the zone has no such
  // pad, too.
  CChildFrame* OpenWindow(WindowKind kind, bool autoTarget);
  CChildFrame* open(WindowKind kind, bool asTarget) override { return OpenWindow(kind, asTarget); }

  void SetTargetWindow(OrderTarget& pad, OrderSide side);
  // The latest pad that can take the side; nothing while the program closes.
  void PickTargetWindow(OrderSide side);
  // Goes by the marks that reopened pads have brought with them. False when none has one.
  bool RestoreTargetWindow(OrderSide side);
  void restoreTargets() override;
  OrderTarget* target(OrderSide side) const { return targets_[side]; }
  // The target of its side, or else the latest other pad that takes such an order.
  OrderTarget* takerOf(const OrderFillRequest& order) const;

  // Turns a one-sided pad into one for the other side. False, with nothing changed, when it has no other side, or no
  // slot is free there.
  bool SwitchSide(OrderTarget& pad, OrderSide from);

  // Only pads to which the order-window hotkey comes back from elsewhere count.
  void noteActive(const CChildFrame& frame) override;
  OrderTarget* GetActiveWindow() const;
  OrderTarget* GetNextWindow(const CChildFrame& after) const;

 private:
  using OrderPadSlotSet = WindowSlotSet;  // the side of a pad comes with its kind of window

  void Unregister(OrderTarget& pad);  // it has closed, and left its slot and the list by itself

  Zone zone_;
  std::map<WindowKind, OrderPadSlotSet> pools_;
  OpenWindows open_;
  OrderTarget* targets_[2] = {nullptr, nullptr};
};
