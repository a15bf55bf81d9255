// A limit order in the United States that is followed by the opposite one when it has been filled: a window for buying,
// and one for selling.
#pragma once

#include "orders/pad/COrderTicketView.h"

class COrderSimpleAutoGlobal : public COrderTicketView {
 public:
  COrderSimpleAutoGlobal();
};
