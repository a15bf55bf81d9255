// The open windows of a family, in the order in which they were opened, and the one that the user was in last. A window
// that closes leaves by itself.
#pragma once

#include <vector>

class CChildFrame;

class OpenWindows {
 public:
  void add(CChildFrame& frame);
  void noteActive(const CChildFrame& frame);

  const std::vector<CChildFrame*>& frames() const { return frames_; }
  // The window used last, else the first. Null when none is open.
  CChildFrame* GetActiveWindow() const;
  // The window that was opened after the one used last, in a circle. Null when none is open, and when the one used last
  // has closed.
  CChildFrame* GetNextWindow() const;
  CChildFrame* after(const CChildFrame* frame) const;

 private:
  std::vector<CChildFrame*> frames_;
  const CChildFrame* active_ = nullptr;
  bool activeHasClosed_ = false;
};
