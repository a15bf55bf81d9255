// The boxes that hold an order back, or have it filled at once or not at all. In a pad with keep marks for them
// (PadFields::addMark), a double click on a box keeps it after an order.
#pragma once

#include <QCheckBox>

#include "orders/pad/PadPart.h"

class HeldBox : public PadPart {
 public:
  explicit HeldBox(COrderTicketView& pad);

  QCheckBox* const box;

 private:
  void addTo(OrderDraft& order) override { order.held = box->isChecked(); }
  void orderHandedIn(const OrderFillRequest& order) override;
};

class AllOrNothingBox : public PadPart {
 public:
  AllOrNothingBox(COrderTicketView& pad, int caption);

  QCheckBox* const box;

 private:
  void addTo(OrderDraft& order) override { order.allOrNothing = box->isChecked(); }
  void orderHandedIn(const OrderFillRequest& order) override;
  void cleared() override { UpdateAonState(); }
  void instrumentShown(const CSymbol&) override { UpdateAonState(); }
  void orderTypeChanged() override { UpdateAonState(); }
  void UpdateAonState();
};
