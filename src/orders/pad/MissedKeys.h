// What the user has typed for the pad while a dialog that had come up by itself took the keys. What the pad proposes
// still stands there then, and must not leave in place of the order that was meant.
#pragma once

#include <optional>

#include "orders/pad/PadPart.h"

class MissedKeys : public PadPart {
 public:
  using PadPart::PadPart;

  void note(const QKeyEvent& key);
  // Before an order on the user's word. True: something is missing in it, and they have been told to look; once.
  bool stopOrder();

 private:
  void nextBegun() override;
  void clearedByUser() override { missed_.reset(); }
  void orderHandedIn(const OrderFillRequest&) override;
  bool isRetyped(PadField number) const;

  struct Missed {
    std::chrono::milliseconds at{};  // the last one
    bool price = false;
    bool more = false;  // than the price and the quantity
  };
  std::optional<Missed> missed_;
};
