// From the click on Buy or Sell to an order that may be sent: the pad's checks in their order, the questions that they
// lead to, and the confirmation.
#pragma once

#include <optional>
#include <span>

#include "model/requests/OrderActions.h"
#include "orders/ticket/DraftRecords.h"
#include "orders/ticket/OrderCreator.h"
#include "orders/ticket/PadDialogs.h"
#include "resources/Text.h"

// Who places the order, and the options that they have set.
struct OrderTrader {
  TraderSkill skill;
  bool mayTradeBelowTable = false;  // under the lowest price of an instrument's spread table
  bool sharesAccount = false;       // a joint or a company account
  bool correctsLots = false;
  bool confirms = true;

  static OrderTrader current(const TraderSkill& skill);
};

inline constexpr int kOddLotNotSupported = Text::OddLotOrderNotSupport;

class Submission;

struct SubmitRules {
  // Ends the submission when it returns false.
  using Check = bool (*)(Submission&);
  std::span<const Check> checks;
  // What fast traders get in place of an alert. Some pads spare them only the one about odd lots, or none.
  enum class FastTrader { LosesPrice, KeepsPrice, SparedOddLots, Told };
  FastTrader fast = FastTrader::LosesPrice;
  OrderRequestRecord (*build)(const OrderDraft&) = BuildOrderRequestRecord;
  OrderCreator::Form form = OrderCreator::Form::Plain;
};

class Submission {
 public:
  Submission(const SubmitRules& pad, OrderDraft draft, const OrderTrader& who, PadDialogs& ask)
      : order(std::move(draft)), trader(who), dialogs(ask), rules_(pad) {}

  // Returns the record that the user has confirmed, or nothing.
  std::optional<OrderRequestRecord> run();

  // Tells the user why, and moves to the field. Fast traders may be spared the message: `reset` is cleared instead.
  bool refuse(int textId, PadField field, std::optional<PadField> reset = PadField::Price);
  // For an order that only lacks an answer of the server. Tells every user that nothing was sent.
  bool wait(int textId);

  OrderDraft order;
  const OrderTrader& trader;
  PadDialogs& dialogs;
  bool oddLotConfirmed = false;

 private:
  const SubmitRules& rules_;
};
