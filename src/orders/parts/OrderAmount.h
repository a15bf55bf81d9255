// Price times quantity, and the button that opens the fee calculator for it.
#pragma once

#include "controls/button/CButtonToolTip.h"
#include "orders/pad/PadFigure.h"
#include "orders/pad/PadPart.h"

class OrderAmount : public PadPart {
 public:
  OrderAmount(COrderTicketView& pad, int caption) : PadPart(pad), figure(pad, caption) {}

  PadFigure figure;

 private:
  void numberChanged(PadField) override { ShowOrderAmount(); }
  void ShowOrderAmount();
};

// An open fee calculator of the pad's zone shows the order as it is typed.
class FeeButton : public PadPart {
 public:
  explicit FeeButton(COrderTicketView& pad);

  CButtonToolTip* const button;

 private:
  void numberChanged(PadField field) override;
  void OnFeeCalculator();
};
