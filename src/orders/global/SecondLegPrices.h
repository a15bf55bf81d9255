// The trigger of a second leg and the price that the order moves to, each set by itself. Both begin at the market's.
#pragma once

#include "orders/pad/PadPart.h"

class SecondLegPrices : public PadPart {
 public:
  explicit SecondLegPrices(COrderTicketView& pad);

 private:
  void instrumentGone() override;
  void priceWanted(const InstrumentKey&) override;
  void balancesArrived(const CBalanceForNewOrder& balance) override;
  bool takeKey(const QKeyEvent& key) override;
  void addTo(OrderDraft& order) override;
};
