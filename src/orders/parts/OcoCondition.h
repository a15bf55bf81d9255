// When the second leg of an order that cancels the other comes into force: a purchase as the price rises to the
// trigger, a sale as it falls. The user only reads it; it follows the side.
#pragma once

#include <QComboBox>

#include "orders/pad/PadPart.h"

class PadGrid;

class OcoCondition : public PadPart {
 public:
  explicit OcoCondition(COrderTicketView& pad);

  // With the heading of the second leg.
  void layOut(PadGrid& grid);

 private:
  void retext() override;
  void sideChanged() override;
  void addTo(OrderDraft& order) override { order.ocoCondition = TriggerCondition(list_->currentIndex()); }

  QComboBox* const list_;
};
