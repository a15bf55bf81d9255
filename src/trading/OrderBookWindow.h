// An order book as other windows see it: the window that a hotkey brings forward.
#pragma once

class OrderBookWindow {
 public:
  virtual ~OrderBookWindow() = default;
  // Selects the latest order that still works, so that the next key acts on it.
  virtual void SelectLatestWorkingOrder() = 0;
};
