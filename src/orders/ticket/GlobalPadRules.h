// What the pads of the global zone check before they send, where that is more than kSimpleGlobalPadRules.
#pragma once

#include "orders/ticket/Submission.h"

extern const SubmitRules kGlobalAutoPadRules;
extern const SubmitRules kGlobalOcoPadRules;
extern const SubmitRules kFractionalPadRules;

// As a request writes them
inline constexpr int kFractionDecimals = 5, kAmountDecimals = 2;
