// Runs what needs the instrument and its price, such as finding the most that can be bought, as soon as both are there:
// the code may only just have been typed. Waiting work is dropped when the pad is cleared, turns to the other side, or
// gets another code.
//
//   pad_.onceFilled(BuySide, 0.5, [this] { askForMost(); });
#pragma once

#include <functional>
#include <optional>

#include "model/InstrumentKey.h"
#include "orders/pad/PadPart.h"
#include "platform/Clock.h"

class OnceFilled : public PadPart {
 public:
  using PadPart::PadPart;

  // `find` works out this share of the most that can be bought or sold. It replaces one that still waits.
  void run(OrderSide side, double share, std::function<void()> find);
  void addStep(PadField number, bool up);  // several steps add up

 private:
  struct Most {
    OrderSide side;
    double share;
    std::function<void()> find;
    std::chrono::milliseconds askedAt;  // when the key was pressed: what was typed since stays
  };
  struct Step {
    PadField number;
    bool up;
    std::chrono::milliseconds askedAt;
  };

  void cleared() override { drop(); }
  void codeTyped() override;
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
  std::vector<Step> steps_;  // taken after `most_`
  InstrumentKey instrument_;
  platform::Timer patience_;
};
