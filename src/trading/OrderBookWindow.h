// An order book as other windows see it: the window that a hotkey brings forward.
#pragma once

class OrderBookWindow {
 public:
  virtual ~OrderBookWindow() = default;
  // The latest order that still works is selected, so that the next key acts on it.
  virtual void SelectLatestWorkingOrder() = 0;
};
