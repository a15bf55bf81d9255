// An order in the United States with a second price: once the market has reached the trigger, the order moves there.
#pragma once

#include "orders/pad/COrderTicketView.h"

class COrderInputOCOGlobal : public COrderTicketView {
 public:
  COrderInputOCOGlobal();
};
