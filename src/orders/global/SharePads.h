// The pads for shares and bonds of the global zone. They differ in how they come by their side.
#pragma once

#include "orders/pad/COrderTicketView.h"

// A window for buying, and one for selling.
class COrderSimpleInputGlobal : public COrderTicketView {
 public:
  COrderSimpleInputGlobal();
};

// One window that turns to either side, and can be the target of both.
class COrderInputGlobal : public COrderTicketView {
 public:
  COrderInputGlobal();
};

// The same with keep marks.
class COrderInputGlobalS1 : public COrderTicketView {
 public:
  COrderInputGlobalS1();
};
