// Windows of which a limited number may be open. Each has a slot, and under the slot's number its place is kept. A
// window that closes frees its slot.
#pragma once

#include <vector>

class CChildFrame;
enum class WindowKind;

class WindowSlotSet {
 public:
  WindowSlotSet(int slotCount, WindowKind kind) : kind_(kind), slots_(size_t(slotCount)) {}

  // Opens a window in the lowest free slot. Without one, the first window comes to the front, and the answer is null.
  CChildFrame* OpenWindow();

  WindowKind kind() const { return kind_; }
  int FirstFreeSlot() const;  // -1: none
  // Moves a window from one set to another.
  void put(int slot, CChildFrame& frame);
  void takeOut(const CChildFrame& frame);

 private:
  WindowKind kind_;
  std::vector<CChildFrame*> slots_;
};
