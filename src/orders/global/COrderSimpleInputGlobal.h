// The small pad of the global zone: a window for buying, and one for selling.
#pragma once

#include "orders/pad/COrderTicketView.h"

class COrderSimpleInputGlobal : public COrderTicketView {
 public:
  COrderSimpleInputGlobal();
};
