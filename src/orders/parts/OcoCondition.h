// The condition for the second leg of an OCO order (one cancels the other): the price rises to the trigger for a
// purchase, and falls to it for a sale. It follows the side; the user only reads it.
#pragma once

#include <QComboBox>

#include "orders/pad/PadPart.h"

class PadGrid;

class OcoCondition : public PadPart {
 public:
  explicit OcoCondition(COrderTicketView& pad);

  // Adds the heading of the second leg as well.
  void layOut(PadGrid& grid);

 private:
  void retext() override;
  void sideChanged() override;
  void addTo(OrderDraft& order) override { order.ocoCondition = TriggerCondition(list_->currentIndex()); }

  QComboBox* const list_;
};
