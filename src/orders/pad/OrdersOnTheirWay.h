// Orders that were placed while their code was still being looked up, with all else typed. Each goes as it stood in the
// pad as soon as its code is known, and the keyboard goes on to the next one meanwhile.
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
  using PadPart::PadPart;

  // False when what is awaited could still change the order: nobody has seen that one yet.
  bool keep(const OrderDraft& order);
  // The second of a double click on one that was kept.
  void keepAgain(const OrderDraft& order) { add(order, true); }
  bool hasAny(std::optional<OrderSide> side = {}) const;  // of that side, or at all
  // When the latest was placed, as long as it still stands in the pad.
  std::optional<std::chrono::milliseconds> inForm() const;

 private:
  struct Waiting {
    OrderDraft order;
    bool isSecond;
    std::shared_ptr<const Zone> onItsWay;  // see RequestWatch::expectOrder
    std::chrono::milliseconds at = platform::questionTime();
    bool standsInPad = true;  // until the user begins the next one over it
  };

  void codeTyped() override;
  void nextBegun() override;
  void onReply(const CApiReplyData& reply) override;
  void submissionEnded() override;
  void clearedByUser() override;
  void linkLost() override;
  bool keepsPadOpen() override;
  bool isSettled(PadField number) const;
  void add(const OrderDraft& order, bool isSecond);
  void goOn();
  void watch();
  void giveUp(const std::function<bool(const Waiting&)>& isMeant);
  void giveUpUntil(std::chrono::milliseconds newest);

  std::vector<Waiting> orders_;  // oldest first
  platform::Timer patience_;
};
