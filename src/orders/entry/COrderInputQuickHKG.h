// The smallest order pad: an instrument, a price, a quantity, Buy and Sell.
#pragma once

#include "orders/pad/COrderTicketView.h"

class COrderInputQuickHKG : public COrderTicketView {
 public:
  COrderInputQuickHKG();
};
