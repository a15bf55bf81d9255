// An order with a second price: once the market has reached the trigger, the order moves there.
#pragma once

#include "orders/pad/COrderTicketView.h"

class COrderInputOCO : public COrderTicketView {
 public:
  COrderInputOCO();
};
