// What a key or a button does with the instrument and its price, though the code has only just been typed: it is done
// as soon as both are there. Only the latest one counts, but steps of a number add up. Nothing is left of it once the
// pad has been cleared, has turned to the other side, or has got another code.
//
//   pad_.onceFilled([this] { RequestMaxBuy(); });
#pragma once

#include <functional>

#include "orders/pad/PadPart.h"
#include "platform/Clock.h"

class OnceFilled : public PadPart {
 public:
  using PadPart::PadPart;

  // Finds a quantity, at once when nothing is awaited. No order leaves with the one of before.
  void run(std::function<void()> work);
  void addStep(std::function<void()> step);
  void askFirst(std::function<void()> question);  // for a price that all else will wait for
  bool isWaiting() const { return work_ || !steps_.empty() || !questions_.empty(); }

 private:
  void cleared() override { drop(); }
  void codeTyped() override { drop(); }
  void orderHandedIn(const OrderFillRequest&) override { drop(); }
  void priceHandedIn() override { drop(); }
  void sideChanged() override { drop(); }
  void linkLost() override { drop(); }
  void addTo(OrderDraft& order) override { order.awaitsQuantity |= bool(work_); }
  void onReply(const CApiReplyData& reply) override;
  void wait();
  void watch();
  void goOn();
  void drop() {
    work_ = {};
    steps_.clear();
    questions_.clear();
  }

  std::function<void()> work_;
  std::vector<std::function<void()>> questions_;  // asked before it
  std::vector<std::function<void()>> steps_;      // done after it
  std::chrono::milliseconds askedAt_{};  // the work is as new as the user's word, not as the code that it waits for
  platform::Timer patience_;
};
