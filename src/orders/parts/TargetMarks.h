// The marks B and S: they show that the pad takes the orders that other windows hand in for that side, and a click
// makes it so.
#pragma once

#include "controls/button/CLinkButton.h"
#include "orders/pad/PadPart.h"

class TargetMarks : public PadPart {
 public:
  enum Shown { Both, OwnSide };
  TargetMarks(COrderTicketView& pad, Shown shown);

  QList<QWidget*> marks() const { return {marks_[BuySide], marks_[SellSide]}; }

 private:
  void targetChanged() override;
  void sideChanged() override;

  const Shown shown_;
  CLinkButton* marks_[2];
};
