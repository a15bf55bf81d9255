// The small options pad: a window for buying, and one for selling. Its orders stand for the day.
#pragma once

#include "orders/pad/COrderTicketView.h"

class COrderSimpleInputOptions : public COrderTicketView {
 public:
  COrderSimpleInputOptions();

  bool takeKey(const QKeyEvent& key) override;
};
