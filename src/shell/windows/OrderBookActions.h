// What the order books do for the shell's hotkeys.
#pragma once

#include <QString>

class COrders;

class OrderBookActions {
 public:
  virtual ~OrderBookActions() = default;

  enum Change { Price, Quantity, Cancel };
  // The dialog that changes an order. Returns when the user has sent the change or given it up; if the order changes
  // meanwhile, it opens anew with what they had typed.
  virtual void change(Change change, COrders& order) = 0;

  // An action of the order book that was active last, by its word.
  virtual void invokeShortCutKey(const QString& word) = 0;
};
