// The trigger of a second leg and the price that the order moves to, each set by itself. The pad proposes neither: at
// the market's price the condition would hold at once.
#pragma once

#include "orders/pad/PadPart.h"

class SecondLegPrices : public PadPart {
 public:
  explicit SecondLegPrices(COrderTicketView& pad);

 private:
  void instrumentGone() override;
  bool takeKey(const QKeyEvent& key) override;
  void addTo(OrderDraft& order) override;
};
