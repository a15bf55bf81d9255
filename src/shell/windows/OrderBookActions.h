// What the order books do for the shell's hotkeys.
#pragma once

#include <QString>

class COrders;

class OrderBookActions {
 public:
  virtual ~OrderBookActions() = default;

  enum Change { Price, Quantity, Cancel };
  // The dialog that changes an order. Returns when the user has sent the change or given it up; if the order changes
  // meanwhile, it opens anew with what they had typed. `wholeGroup`: all orders that it was split into.
  virtual void change(Change change, COrders& order, bool wholeGroup) = 0;

  // As if the key had been pressed in the order book that was active last.
  virtual void invokeShortCutKey(const QString& key) = 0;
};
