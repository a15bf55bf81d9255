// What holds for an order pad as a whole. All else about it is told by the parts that it adds.
#pragma once

#include <chrono>
#include <optional>

#include "model/Zone.h"
#include "orders/confirm/OrderReply.h"
#include "orders/ticket/ReferenceBand.h"
#include "orders/ticket/Submission.h"

struct LockStyle {
  bool hasBoxes = true;
  // What on its label makes a field stay after an order, for users of the highest level.
  enum Marks { NoMarks, ByDoubleClick, ByClick };
  Marks marks = ByDoubleClick;
};

// How the pad takes the server's answer to an order.
struct AnswerRules {
  bool repeatsOnDoubleClick = true;  // for users who want that
  bool tellsOddLotPrice = false;     // an odd lot priced too far away gets an alert of its own
  bool tellsSettlement = false;      // an accepted order that lacks cash in its own currency gets a warning
  ServicePrompt prompt = ConfirmServiceConsent;
  bool returnsToQuantity = true;                      // after a refusal; else to where the user likes to begin
  std::chrono::milliseconds pauseWhenPreClosed{500};  // before that, when the exchange takes no orders
};

struct PadSpec {
  int title;
  int sellTitle = 0;  // of a pad whose title tells its side
  Zone zone = Zone::HongKong;
  const SubmitRules* rules;
  std::optional<BandRule> band;  // none: no price is shown as unusual
  LockStyle locks;
  AnswerRules answers;
  bool bracketsKeys = false;  // on its buttons: "(F5)"
};
