// The settings of an order pad as a whole. All else comes with the parts that it adds.
#pragma once

#include <optional>

#include "model/Zone.h"
#include "orders/confirm/OrderReply.h"
#include "orders/ticket/ReferenceBand.h"
#include "orders/ticket/Submission.h"

struct LockStyle {
  bool hasBoxes = true;
  // The click on its label by which a field stays after an order, for users of the highest level.
  enum Marks { NoMarks, ByDoubleClick, ByClick };
  Marks marks = ByDoubleClick;
};

// How the pad takes the server's answer to an order.
struct AnswerRules {
  bool repeatsOnDoubleClick = true;  // places the order again, if the options say so
  bool tellsOddLotPrice = false;     // an odd lot priced too far away gets a message of its own
  bool tellsSettlement = false;      // an accepted order that lacks cash in its own currency gets a warning
  ServicePrompt prompt = ConfirmServiceConsent;
};

struct PadSpec {
  Zone zone = Zone::HongKong;
  const SubmitRules* rules;
  std::optional<BandRule> band;  // none: no price is shown as unusual
  LockStyle locks;
  AnswerRules answers;
  bool bracketsKeys = false;  // on its buttons: "(F5)"
};
