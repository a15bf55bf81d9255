// The pads of the grey market, where shares are traded through a broker before their first day on the exchange.
#pragma once

#include "orders/pad/COrderTicketView.h"

// A window for buying, and one for selling. Grey orders from other windows open them when no other pad is the target.
class COrderInputGrey : public COrderTicketView {
 public:
  COrderInputGrey();
};

// Wide and flat, for the keyboard.
class COrderInputGreyS1 : public COrderTicketView {
 public:
  COrderInputGreyS1();
};
