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

  void run(std::function<void()> work);  // at once when nothing is awaited
  void addStep(std::function<void()> step);
  bool isWaiting() const { return work_ || !steps_.empty(); }

 private:
  void cleared() override { drop(); }
  void codeTyped() override { drop(); }
  void orderHandedIn(const OrderFillRequest&) override { drop(); }
  void priceHandedIn() override { drop(); }
  void sideChanged() override { drop(); }
  void linkLost() override { drop(); }
  void onReply(const CApiReplyData& reply) override;
  void wait();
  void goOn();
  void drop() {
    work_ = {};
    steps_.clear();
  }

  std::function<void()> work_;
  std::vector<std::function<void()>> steps_;  // done after it
  std::chrono::milliseconds askedAt_{};  // the work is as new as the user's word, not as the code that it waits for
  platform::Timer patience_;
};
