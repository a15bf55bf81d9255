#include "trading/COrderWindowRegistry.h"

#include <algorithm>

#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"
#include "shell/views/CProcessorView.h"

namespace {

OrderSide opposite(OrderSide side) { return side == BuySide ? SellSide : BuySide; }

void setKind(OrderTarget& pad, WindowKind kind) {
  const PadTraits& traits = WindowCatalogue::row(kind).pad;
  pad.kind = kind;
  pad.isCapable[BuySide] = traits.buys;
  pad.isCapable[SellSide] = traits.sells;
}

}  // namespace

OrderTarget* padOf(const CChildFrame* frame) {
  return frame ? dynamic_cast<OrderTarget*>(frame->GetActiveView()) : nullptr;
}

void COrderWindowRegistry::CreatePool(WindowKind kind, int capacity) {
  if (WindowCatalogue::row(kind).isInZone(zone_)) pools_.insert_or_assign(kind, OrderPadSlotSet(capacity, kind));
}

CChildFrame* COrderWindowRegistry::OpenWindow(WindowKind kind, bool autoTarget) {
  const auto pool = pools_.find(kind);
  CChildFrame* frame = pool == pools_.end() ? nullptr : pool->second.OpenWindow();
  OrderTarget* pad = padOf(frame);
  if (!pad) return frame;
  setKind(*pad, kind);
  if (autoTarget) {
    for (const OrderSide side : {BuySide, SellSide}) {
      if (pad->isCapable[side] && !targets_[side])
        SetTargetWindow(*pad, side);
      else if (pad->IsTargetPad(side))
        pad->ClearTargetPad(side);  // marked by its saved layout, but another pad is the target now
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

OrderTarget* COrderWindowRegistry::padFor(const OrderFillRequest& order) const {
  if (targets_[order.side] && targets_[order.side]->takes(order)) return targets_[order.side];
  OrderTarget* latest = nullptr;
  for (const CChildFrame* frame : open_.frames())
    if (OrderTarget* pad = padOf(frame); pad && pad->isCapable[order.side] && pad->takes(order)) latest = pad;
  return latest;
}

bool COrderWindowRegistry::RestoreTargetWindow(OrderSide side) {
  OrderTarget* marked = nullptr;
  for (const CChildFrame* frame : open_.frames())
    if (OrderTarget* pad = padOf(frame); pad && pad->IsTargetPad(side)) marked = pad;
  if (marked) SetTargetWindow(*marked, side);
  return marked;
}

void COrderWindowRegistry::restoreTargets() {
  for (const OrderSide side : {BuySide, SellSide})
    if (!RestoreTargetWindow(side)) PickTargetWindow(side);
}

bool COrderWindowRegistry::SwitchSide(OrderTarget& pad, OrderSide from) {
  const auto newKind = pad.kind ? WindowCatalogue::row(*pad.kind).pad.turnsInto : std::nullopt;
  if (!newKind) return false;
  const auto source = pools_.find(*pad.kind), destination = pools_.find(*newKind);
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
  setKind(pad, *newKind);
  if (!targets_[from]) PickTargetWindow(from);
  if (!targets_[opposite(from)]) SetTargetWindow(pad, opposite(from));
  return true;
}

void COrderWindowRegistry::noteActive(const CChildFrame& frame) {
  if (frame.row().pad.isCycled) open_.noteActive(frame);
}

OrderTarget* COrderWindowRegistry::GetActiveWindow() const { return padOf(open_.GetActiveWindow()); }
OrderTarget* COrderWindowRegistry::GetNextWindow(const CChildFrame& after) const { return padOf(open_.after(&after)); }
