// Holds the orders of a pad that the user has placed, and that can't be sent yet: they lack an answer of the server, to
// their code, say, or to the key whose price they take. Each is completed as it stood in the pad, and leaves as soon as
// it is whole. The pad is free for the next one meanwhile: one that has to be confirmed first asks for that when the
// next one is placed, or when the hand rests.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "model/Zone.h"
#include "orders/pad/PadPart.h"
#include "platform/Clock.h"
#include "platform/UsersTurn.h"

class OrdersOnTheirWay : public PadPart {
 public:
  explicit OrdersOnTheirWay(COrderTicketView& pad);

  void keep(const OrderDraft& order);
  bool hasAny(std::optional<OrderSide> side = {}) const;  // of that side, or at all
  bool hasInPad(std::optional<OrderSide> side) const;     // one that still stands there
  bool leavePad();                                        // the user begins the next one. True: one stood there
  // True: it answers a question about one of these orders, and is nothing to the pad's fields.
  bool takeAnswer(const CApiReplyData& reply);
  void sendWhole();

 private:
  struct Waiting {
    OrderDraft order;
    std::shared_ptr<const Zone> onItsWay;  // see RequestWatch::expectOrder
    std::chrono::milliseconds at = platform::questionTime();
    bool standsInPad = true;  // until the user begins the next one over it
    qintptr question = 0;     // the tag of that for the most that it can buy
    int fault = 0;            // why it can't leave, as a text

    bool isWhole() const { return order.isWhole(); }
  };

  void onReply(const CApiReplyData& reply) override;
  void submissionEnded() override;
  void clearedByUser() override;
  void linkLost() override;
  bool keepsPadOpen() override;

  void hear(OrderDraft& order, const CApiReplyData& reply) const;
  void takeProposal(OrderDraft& order, const CApiReplyData& reply) const;
  void complete(Waiting& one);
  bool takeMost(Waiting& one);
  void completeAll();

  void watch();
  std::vector<Waiting> takeOut(const std::function<bool(const Waiting&)>& isGivenUp);
  void tell(const std::vector<Waiting>& givenUp) const;
  void giveUpUntil(std::chrono::milliseconds newest);

  std::vector<Waiting> orders_;  // oldest first
  qintptr lastQuestion_ = 0;     // counts down: the questions of the fields have tags above 0
  platform::Timer patience_;
};
