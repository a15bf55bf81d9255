// Turns a pad's orders into requests. Drops one that repeats the last within TraderSkill::orderRepeatInterval().
#pragma once

#include <chrono>
#include <optional>

#include "model/requests/OrderActions.h"
#include "model/requests/OrderRequestRecord.h"

class OrderCreator {
 public:
  enum class Form { Plain, AutoAlgo, Oco, Options, Fractional };
  struct Terms {
    TraderSkill skill;
    bool mayTradeBelowTable = false;
    bool doublesAllowed = false;     // a double click places two orders
    bool preCreditCheckOff = false;  // for the whole program
  };

  // Nothing when it repeats the last order too soon.
  std::optional<QString> create(const OrderRequestRecord& order, Form form, const Terms& terms);

 private:
  // True: it may be sent.
  bool CheckDuplicateOrder(const OrderRequestRecord& order, const Terms& terms) const;

  std::optional<OrderRequestRecord> last_;
  std::chrono::milliseconds lastAt_{};
};
