// What only the pads of the grey market have.
#pragma once

#include <QComboBox>

#include "orders/parts/MaxButtons.h"

// The brokers that the user may trade with. Clearing goes back to the first.
class GreyBrokerList : public PadPart {
 public:
  explicit GreyBrokerList(COrderTicketView& pad);

 private:
  void retext() override { FillBrokerCombo(); }
  void addTo(OrderDraft& order) override { order.greyBroker = list_->currentData().toString(); }
  void FillBrokerCombo();

  QComboBox* const list_;
  QString chosen_;  // while the list is filled anew
};

// A grey order has a limit, so without a price there is nothing to ask the server.
class MaxButtonAtPrice : public MaxButton {
 public:
  using MaxButton::MaxButton;

 private:
  bool askMostToBuy(const OrderDraft& order, qintptr tag) override;
};

// Shows fast traders no alert while the broker takes no orders yet: they try again and again.
class QuietUntilOpen : public PadPart {
 public:
  using PadPart::PadPart;

 private:
  bool takeOrderAnswer(const CApiReplyData& reply) override;
};
