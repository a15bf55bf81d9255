// Two order buttons, one that buys and one that sells: a pad with them stands on no side.
#pragma once

#include "orders/pad/SideChoice.h"

class TwoButtons : public SideChoice {
 public:
  explicit TwoButtons(COrderTicketView& pad);

  std::optional<OrderSide> side() const override { return {}; }
  bool turnTo(OrderSide) override { return true; }
  bool offers(OrderSide which) const override { return side().value_or(which) == which; }
  OrderButton* settledButton() const override { return side() ? buttons_[*side()] : nullptr; }
  void showButtons() override;

 private:
  void retext() override;
};

// The same, until a price key or an order from another window names the side: then only that button can be
// pressed, until the order has been placed or the user turns to another instrument.
class NarrowingButtons : public TwoButtons {
 public:
  explicit NarrowingButtons(COrderTicketView& pad);

  std::optional<OrderSide> side() const override { return only_; }
  bool turnTo(OrderSide side) override;

  CButtonToolTip* const otherSide;  // lets the other button be pressed instead

 private:
  void cleared() override { narrow({}); }
  void codeTyped() override { narrow({}); }
  void submissionEnded() override { narrow({}); }
  void OnToggleSide();
  void narrow(std::optional<OrderSide> side);

  std::optional<OrderSide> only_;
};
