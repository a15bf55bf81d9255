// The pad for OCO orders (one cancels the other): at the trigger, the order moves to a second price.
#pragma once

#include "orders/pad/COrderTicketView.h"

class COrderInputOCO : public COrderTicketView {
 public:
  COrderInputOCO();
};
