// The side of pads that buy or sell, one at a time: the pad wears the colour of its side, and has one order button.
#pragma once

#include "look/Look.h"
#include "orders/pad/SideChoice.h"

// Each array is indexed by OrderSide.
struct SideColours {
  QColor ground[2] = {look::kBuy, look::kSell};
  QColor button[2] = {stronger(look::kBuy), stronger(look::kSell)};

  // So that the button stands out from its ground.
  static QColor stronger(const QColor& colour) { return QColor::fromHsv(colour.hue(), 130, colour.value()); }
};

// A side that stays: the pad's kind of window either buys or sells.
class FixedSide : public SideChoice {
 public:
  explicit FixedSide(COrderTicketView& pad, const SideColours& colours = {});

  std::optional<OrderSide> side() const override { return side_; }
  bool turnTo(OrderSide side) override { return side == side_; }

 protected:
  void show(OrderSide side);

 private:
  void opened() override;
  void retext() override { settledButton()->setText(caption(side_)); }

  const SideColours colours_;
  OrderSide side_ = BuySide;
};

// A side that a key, a button or an order from another window turns round.
class TurningSide : public FixedSide {
 public:
  explicit TurningSide(COrderTicketView& pad, const SideColours& colours = {});

  bool turnTo(OrderSide side) override;
  bool ToggleSide();  // false: it stays as it is
  CButtonToolTip* makeTurnButton(const QString& caption);

 private:
  virtual bool turnWindow(OrderSide /*from*/) { return true; }
};

// Buying and selling are two kinds of window. Turning makes one into the other, if one more of that kind may be open.
class WindowSide : public TurningSide {
 public:
  using TurningSide::TurningSide;

 private:
  bool turnWindow(OrderSide from) override;
};
