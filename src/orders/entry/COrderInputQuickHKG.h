// The smallest order pad: an instrument, a price, a quantity, Buy and Sell.
#pragma once

#include "orders/entry/COrderTicketView.h"

class COrderInputQuickHKG : public COrderTicketView {
 public:
  COrderInputQuickHKG();

 protected:
  void orderShown(const OrderFillRequest& order) override;
};
