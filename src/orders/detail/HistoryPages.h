// The pages of the order detail window about what has happened to the order.
#pragma once

#include "orders/detail/ListsPage.h"

// "Movement": requests to change it, fills, and conditions on the market.
class COrderDetailP2 : public ListsPage {
 public:
  explicit COrderDetailP2(Zone zone);
};

// "Good-Till": changes and fills over all the days that it has stood.
class COrderDetailP3 : public ListsPage {
 public:
  explicit COrderDetailP3(Zone zone);
};

// "Movement 2", in Hong Kong: changes to an automated order, and the market as it was when the order was triggered.
class COrderDetailP4 : public ListsPage {
 public:
  COrderDetailP4();
};
