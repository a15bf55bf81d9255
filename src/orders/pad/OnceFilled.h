// What a key or a button does with the instrument and its price, though the code has only just been typed: it is done
// as soon as both are there. Nothing is left of it once the pad has been cleared, has turned to the other side, or has
// got another code.
//
//   pad_.onceFilled(BuySide, 0.5, [this] { askForMost(); });
#pragma once

#include <functional>
#include <optional>

#include "orders/pad/PadPart.h"
#include "platform/Clock.h"

class OnceFilled : public PadPart {
 public:
  using PadPart::PadPart;

  // Finds a share of the most that can be bought or sold, at once when nothing is awaited. Only the latest one counts.
  void run(OrderSide side, double share, std::function<void()> find);
  void addStep(PadField number, bool up);  // these add up

 private:
  struct Most {
    OrderSide side;
    double share;
    std::function<void()> find;
    std::chrono::milliseconds askedAt;  // it is as new as the user's word, not as the code that it waits for
  };
  struct Step {
    PadField number;
    bool up;
    std::chrono::milliseconds askedAt;
  };

  void cleared() override { drop(); }
  void codeTyped() override { drop(); }
  void orderHandedIn(const OrderFillRequest&) override { drop(); }
  void priceHandedIn() override { drop(); }
  void sideChanged() override { drop(); }
  void linkLost() override { drop(); }
  void addTo(OrderDraft& order) override;
  void onReply(const CApiReplyData& reply) override;
  bool isTypedSince(PadField number, std::chrono::milliseconds then) const;
  void wait();
  void goOn();
  void drop();

  std::optional<Most> most_;
  std::vector<Step> steps_;  // after that
  platform::Timer patience_;
};
