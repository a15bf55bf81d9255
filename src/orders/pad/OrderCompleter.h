// Completes the placed orders of a pad that wait for data: the instrument, or the price that a key stands for. An order
// is completed on its draft, as it stood in the pad when it was placed: the user can enter the next one meanwhile.
#pragma once

#include "orders/pad/PadPart.h"
#include "platform/Clock.h"

class OrderCompleter : public PadPart {
 public:
  using PadPart::PadPart;

  // Fills in all that is known by now. Gives up orders that turn out to be impossible.
  void completeAll();
  // True for the answer to a question about one of these orders. The fields of the pad ignore it.
  bool takeAnswer(const CApiReplyData& reply);

 private:
  void onReply(const CApiReplyData& reply) override;
  void linkLost() override;
  bool keepsPadOpen() override;

  void hear(OrderDraft& order, const CApiReplyData& reply) const;
  void takeProposal(OrderDraft& order, const CApiReplyData& reply) const;
  int complete(OrderDraft& order);
  bool takeMost(OrderDraft& order);

  void watch();
  void giveUpUntil(std::chrono::milliseconds newest);

  qintptr lastTag_ = 0;  // counts down from -1: requests for the fields have tags from 0 on
  platform::Timer patience_;
};
