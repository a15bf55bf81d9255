#include "shell/windows/OpenWindows.h"

#include <algorithm>

#include "shell/views/CChildFrame.h"

void OpenWindows::add(CChildFrame& frame) {
  frames_.push_back(&frame);
  frame.whenClosed([this, closed = &frame] {
    std::erase(frames_, closed);
    if (active_ != closed) return;
    active_ = nullptr;
    activeHasClosed_ = true;
  });
}

void OpenWindows::noteActive(const CChildFrame& frame) {
  active_ = &frame;
  activeHasClosed_ = false;
}

CChildFrame* OpenWindows::GetActiveWindow() const {
  const auto active = std::find(frames_.begin(), frames_.end(), active_);
  if (active != frames_.end()) return *active;
  return frames_.empty() ? nullptr : frames_.front();
}

CChildFrame* OpenWindows::GetNextWindow() const { return activeHasClosed_ ? nullptr : after(active_); }

CChildFrame* OpenWindows::after(const CChildFrame* frame) const {
  if (frames_.empty()) return nullptr;
  const auto found = std::find(frames_.begin(), frames_.end(), frame);
  return found == frames_.end() || found + 1 == frames_.end() ? frames_.front() : *(found + 1);
}
