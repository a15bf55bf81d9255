// Parts of a share: one window buys for an amount of money, the other sells a quantity with decimals.
#pragma once

#include "orders/pad/COrderTicketView.h"

class COrderFractionalShareInputGlobal : public COrderTicketView {
 public:
  explicit COrderFractionalShareInputGlobal(OrderSide side);  // each side is a kind of window
};
