// The US pad for OCO orders (one cancels the other): at the trigger, the order moves to a second price.
#pragma once

#include "orders/pad/COrderTicketView.h"

class COrderInputOCOGlobal : public COrderTicketView {
 public:
  COrderInputOCOGlobal();
};
