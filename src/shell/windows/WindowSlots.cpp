#include "shell/windows/WindowSlots.h"

#include <algorithm>

#include "shell/app/CHalvexClientApp.h"
#include "shell/views/CChildFrame.h"

int WindowSlotSet::FirstFreeSlot() const {
  const auto free = std::find(slots_.begin(), slots_.end(), nullptr);
  return free == slots_.end() ? -1 : int(free - slots_.begin());
}

CChildFrame* WindowSlotSet::OpenWindow() {
  const int slot = FirstFreeSlot();
  if (slot < 0) {
    if (!slots_.empty()) slots_.front()->activate();
    return nullptr;
  }
  CHalvexClientDoc document;
  document.instance = slot;
  return theApp().m_windows.open(kind_, document, [&](CChildFrame& frame) { put(slot, frame); });
}

void WindowSlotSet::put(int slot, CChildFrame& frame) {
  slots_[size_t(slot)] = &frame;
  frame.whenClosed([this, &frame] { takeOut(frame); });
}

void WindowSlotSet::takeOut(const CChildFrame& frame) {
  std::replace(slots_.begin(), slots_.end(), const_cast<CChildFrame*>(&frame), static_cast<CChildFrame*>(nullptr));
}
