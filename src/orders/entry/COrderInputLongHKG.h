// The order pad that lies in one long row. The side is chosen in a list.
#pragma once

#include "orders/pad/COrderTicketView.h"

class COrderInputLongHKG : public COrderTicketView {
 public:
  COrderInputLongHKG();

 private:
  void layOut();
};
