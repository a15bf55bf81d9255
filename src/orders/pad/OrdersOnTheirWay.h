// The orders of one pad that wait for data before they can be sent: the instrument, or the price that a key stands for.
// Each is completed as it stood in the pad when it was placed, and then sent. The user can enter the next order
// meanwhile: a confirmation comes when that one is placed, or when they stop typing.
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
  bool hasAny(std::optional<OrderSide> side = {}) const;  // of that side, or any
  bool hasInPad(std::optional<OrderSide> side) const;     // one that the pad still shows
  bool leavePad();                                        // the next order begins. True: the pad showed one of these
  // True for the answer to a question about one of these orders. The fields of the pad ignore it.
  bool takeAnswer(const CApiReplyData& reply);
  void sendWhole();

 private:
  struct Waiting {
    OrderDraft order;
    std::shared_ptr<const Zone> onItsWay;  // see RequestWatch::expectOrder
    std::chrono::milliseconds at = platform::questionTime();
    bool standsInPad = true;  // until the next order begins
    qintptr question = 0;     // the tag of the request for the most that can be bought
    int fault = 0;            // the text that says why it can't be sent; 0: it can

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
  qintptr lastQuestion_ = 0;     // counts down from -1: requests for the fields have tags from 0 on
  platform::Timer patience_;
};
