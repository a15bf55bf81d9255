// One date says how long an order stands: the exchange's own day makes a day order, and any later one within half a
// year an order that is good till then. Beginners place day orders only.
#pragma once

#include <QDate>

#include "orders/pad/PadPart.h"

class DateEdit;

class ExpiryPick : public PadPart {
 public:
  explicit ExpiryPick(COrderTicketView& pad);

 private:
  void cleared() override;
  void retext() override { followOrderDate(); }
  void onPush(const CApiReplyData&) override { followOrderDate(); }
  void addTo(OrderDraft& order) override;

  QDate exchangesOrderDate() const;
  void followOrderDate();

  DateEdit* const date_;
  QDate orderDate_;  // as the field knows it
};
