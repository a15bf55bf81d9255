// The simple pads of Hong Kong: a window for buying, and one for selling. Orders from other windows open them when no
// other pad is the target.
#pragma once

#include "orders/pad/COrderTicketView.h"

class COrderSimpleInputHKG : public COrderTicketView {
 public:
  COrderSimpleInputHKG();
};

// When its order has been filled, the server places the opposite one.
class COrderSimpleAutoHKG : public COrderTicketView {
 public:
  COrderSimpleAutoHKG();
};
