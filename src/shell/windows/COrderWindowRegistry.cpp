#include "shell/windows/COrderWindowRegistry.h"

#include <algorithm>

#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CProcessorView.h"

namespace {

struct PadKind {
  bool buys, sells;      // chosen by itself as the target of this side
  int otherSide = -1;    // the kind that it turns into
  bool isCycled = true;  // by the order-window hotkey
};

// By number; 13 was never given.
constexpr PadKind kPadKinds[] = {{true, false, 1},
                                 {false, true, 0},
                                 {true, true},
                                 {true, true},
                                 {true, false, 5, false},
                                 {false, true, 4, false},
                                 {false, true, -1, false},
                                 {true, false},
                                 {true, true},
                                 {true, false},
                                 {true, true},
                                 {true, true},
                                 {true, true},
                                 {false, false},
                                 {true, false, 15, false},
                                 {false, true, 14, false},
                                 {true, true, -1, false}};

OrderSide opposite(OrderSide side) { return side == BuySide ? SellSide : BuySide; }

void SetPadKind(OrderTarget& pad, int padKind) {
  pad.padKind = padKind;
  pad.isCapable[BuySide] = kPadKinds[padKind].buys;
  pad.isCapable[SellSide] = kPadKinds[padKind].sells;
}

}  // namespace

OrderTarget* padOf(const CChildFrame* frame) {
  return frame ? dynamic_cast<OrderTarget*>(frame->GetActiveView()) : nullptr;
}

void COrderWindowRegistry::CreatePool(int padKind, int capacity) {
  for (const WindowRow& row : WindowCatalogue::rows())
    if (row.keeper == WindowRow::OrderPads && row.padKind == padKind && row.isInZone(zone_))
      pools_.insert_or_assign(padKind, OrderPadSlotSet(capacity, row.kind));
}

CChildFrame* COrderWindowRegistry::OpenWindow(int padKind, bool autoTarget) {
  const auto pool = pools_.find(padKind);
  CChildFrame* frame = pool == pools_.end() ? nullptr : pool->second.OpenWindow();
  OrderTarget* pad = padOf(frame);
  if (!pad) return frame;
  SetPadKind(*pad, padKind);
  if (autoTarget) {
    for (const OrderSide side : {BuySide, SellSide}) {
      if (pad->isCapable[side] && !targets_[side])
        SetTargetWindow(*pad, side);
      else if (pad->IsTargetPad(side))
        pad->ClearTargetPad(side);  // a mark from its last time on the desktop: orders go elsewhere now
    }
  }
  open_.add(*frame);
  frame->whenClosed([this, pad] { Unregister(*pad); });
  return frame;
}

void COrderWindowRegistry::Unregister(OrderTarget& pad) {
  for (const OrderSide side : {BuySide, SellSide}) {
    if (targets_[side] != &pad) continue;
    targets_[side] = nullptr;
    PickTargetWindow(side);
  }
}

void COrderWindowRegistry::SetTargetWindow(OrderTarget& pad, OrderSide side) {
  for (const CChildFrame* frame : open_.frames())
    if (OrderTarget* other = padOf(frame); other && other != &pad && other->IsTargetPad(side))
      other->ClearTargetPad(side);
  pad.SetTargetPad(side);
  targets_[side] = &pad;
}

void COrderWindowRegistry::PickTargetWindow(OrderSide side) {
  if (theApp().m_bClosing) return;
  const auto& frames = open_.frames();
  const auto latest = std::find_if(frames.rbegin(), frames.rend(), [side](const CChildFrame* frame) {
    const OrderTarget* pad = padOf(frame);
    return pad && pad->isCapable[side] && !pad->IsTargetPad(side);
  });
  if (latest != frames.rend()) SetTargetWindow(*padOf(*latest), side);
}

bool COrderWindowRegistry::RestoreTargetWindow(OrderSide side) {
  OrderTarget* marked = nullptr;
  for (const CChildFrame* frame : open_.frames())
    if (OrderTarget* pad = padOf(frame); pad && pad->IsTargetPad(side)) marked = pad;
  if (marked) SetTargetWindow(*marked, side);
  return marked;
}

bool COrderWindowRegistry::SwitchSide(OrderTarget& pad, OrderSide from) {
  const int newKind = pad.padKind < 0 ? -1 : kPadKinds[pad.padKind].otherSide;
  const auto source = pools_.find(pad.padKind), destination = pools_.find(newKind);
  if (source == pools_.end() || destination == pools_.end()) return false;
  const int slot = destination->second.FirstFreeSlot();
  if (slot < 0) return false;

  CProcessorView& view = pad.GetView();
  CChildFrame& frame = *view.GetParentFrame();
  source->second.takeOut(frame);
  destination->second.put(slot, frame);
  view.instance = slot;
  WindowCatalogue::giveKeys(view, WindowCatalogue::row(destination->second.kind()));
  if (pad.IsTargetPad(from)) {
    pad.ClearTargetPad(from);
    targets_[from] = nullptr;
  }
  SetPadKind(pad, newKind);
  if (!targets_[from]) PickTargetWindow(from);
  if (!targets_[opposite(from)]) SetTargetWindow(pad, opposite(from));
  return true;
}

void COrderWindowRegistry::noteActive(const CChildFrame& frame) {
  if (kPadKinds[frame.row().padKind].isCycled) open_.noteActive(frame);
}

OrderTarget* COrderWindowRegistry::GetActiveWindow() const { return padOf(open_.GetActiveWindow()); }
OrderTarget* COrderWindowRegistry::GetNextWindow() const { return padOf(open_.GetNextWindow()); }
