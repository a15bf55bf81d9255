// The marks B and S. A mark is on while the pad takes the orders of that side from other windows. A click turns it on.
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
