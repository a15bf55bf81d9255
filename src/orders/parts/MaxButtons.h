// The buttons that fill in the largest quantity: for buying the server works it out, for selling it is what is held, in
// whole lots.
#pragma once

#include "controls/button/CButtonToolTip.h"
#include "orders/pad/PadPart.h"
#include "orders/parts/LargestQuantity.h"
#include "orders/ticket/AwaitedAnswer.h"

class ServerMaximum : public PadPart, public LargestQuantity {
 public:
  explicit ServerMaximum(COrderTicketView& pad);

  double mostToSell(const OrderDraft& order) const override;
  bool askMostToBuy(const OrderDraft& order, qintptr tag) override;
  double mostToBuy(const OrderDraft& order, const CApiReplyData& answer) const override;

 protected:
  // In Hong Kong, opens a menu with shares of the largest purchase.
  void OnMaxBuyRightClick(const QPoint& at);
  QString maxBuyCaption() const;
  void takeMost(OrderSide side);  // fills in the largest quantity, once instrument and price are there
  void setMaximum(double quantity, OrderSide side);
  void onReply(const CApiReplyData& reply) override;

 private:
  void addTo(OrderDraft& order) override;
  void numberChanged(PadField field) override;
  void codeTyped() override { maximum_.end(); }
  void cleared() override { maximum_.end(); }
  void priceHandedIn() override { maximum_.end(); }  // the quantity in the pad now counts
  void linkLost() override { maximum_.end(); }
  virtual void press(OrderSide side) = 0;
  virtual bool offers(OrderSide side) const = 0;

  double ratio_ = 1;
  AwaitedAnswer maximum_;
};

// A button for each side.
class MaxButtons : public ServerMaximum {
 public:
  // `holding` returns what is held of the instrument, as the pad shows it.
  MaxButtons(COrderTicketView& pad, std::function<double()> holding);

  double mostToSell(const OrderDraft& order) const override;

  CButtonToolTip* const buy;
  CButtonToolTip* const sell;

 private:
  void retext() override { buy->setText(maxBuyCaption()); }
  void press(OrderSide side) override { (side == BuySide ? buy : sell)->click(); }
  bool offers(OrderSide) const override { return true; }

  const std::function<double()> holding_;
};

// One button, which follows the pad's side.
class MaxButton : public ServerMaximum {
 public:
  explicit MaxButton(COrderTicketView& pad);

  CButtonToolTip* const button;

 private:
  void retext() override;
  void sideChanged() override { retext(); }
  void press(OrderSide) override { button->click(); }
  bool offers(OrderSide side) const override;
};
