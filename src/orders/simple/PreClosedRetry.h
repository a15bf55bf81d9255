// With the switch -PORD, an order that is refused because the exchange is not open yet is sent again until it is taken.
// The pad's fields are closed meanwhile. An order without an answer is never sent again: it may be in the market.
#pragma once

#include <QLabel>

#include "orders/pad/PadPart.h"
#include "platform/Clock.h"

class PreClosedRetry : public PadPart {
 public:
  explicit PreClosedRetry(COrderTicketView& pad);

  QLabel* const notice;  // below the buttons, so that nothing moves when it comes

 private:
  void orderSent(const QString& request) override;
  bool takeOrderAnswer(const CApiReplyData& reply) override;
  void cleared() override { end(); }
  void sideChanged() override { end(); }
  void linkLost() override;
  bool keepsPadOpen() override;
  // The user may place the order anew now: a late refusal must not send the old one again.
  void orderInDoubt() override { end(); }
  void setWaiting(bool waits);
  void sendAgain();
  void end();

  QStringList unanswered_;  // to be sent again if they are refused
  QStringList refused_;     // until their next try
  bool isAsking_ = false;   // the user, whether to go on
  platform::Timer delay_;
};
