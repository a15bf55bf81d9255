// The second price of an order that cancels the other: once the market has reached the trigger, the order moves there.
// The condition follows the side, and the price follows the trigger, which is the field PadField::OcoPrice. The pad
// proposes none: at the market's price the condition would hold at once.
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
  // What triggers the second leg of another instrument says nothing about this one.
  void instrumentGone() override { trigger().SetValue(0); }
  void numberChanged(PadField field) override;
  void addTo(OrderDraft& order) override;
  void StepOcoTriggerPrice(bool up);
  CFloatEdit& trigger() const;

  OcoCondition& condition_;
  CFloatEdit* const price_;
};
