// One date says how long an order stands: the exchange's own day makes a day order, and any later one within half a
// year an order that is good till then. Beginners place day orders only.
#pragma once

#include "controls/edit/DateEdits.h"
#include "orders/pad/PadPart.h"

class ExpiryPick : public PadPart {
 public:
  explicit ExpiryPick(COrderTicketView& pad);

 private:
  void cleared() override;
  void exchangeChanged() override { date_->followMarketDay(); }
  void orderHandedIn(const OrderFillRequest& order) override;
  void addTo(OrderDraft& order) override;

  DateEdit* const date_;
};
