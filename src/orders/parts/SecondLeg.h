// The second leg of an OCO order: once the market has reached the trigger, the order moves to that price. The user
// enters only the trigger, PadField::OcoPrice. None is proposed: the market's price would set it off at once.
#pragma once

#include "controls/edit/CFloatEdit.h"
#include "orders/pad/PadPart.h"

class OcoCondition;
class PadGrid;

class SecondLeg : public PadPart {
 public:
  explicit SecondLeg(COrderTicketView& pad);

  void layOut(PadGrid& grid);

 private:
  // The trigger was a price of the old instrument.
  void instrumentGone() override { trigger().SetValue(0); }
  void numberChanged(PadField field) override;
  void addTo(OrderDraft& order) override;
  void StepOcoTriggerPrice(bool up);
  CFloatEdit& trigger() const;

  OcoCondition& condition_;
  CFloatEdit* const price_;
};
