// What each order pad checks before it sends.
#pragma once

#include "orders/ticket/Submission.h"

extern const SubmitRules kFullPadRules;
extern const SubmitRules kLongPadRules;
extern const SubmitRules kOcoPadRules;
extern const SubmitRules kQuickPadRules;
extern const SubmitRules kCompactPadRules;
extern const SubmitRules kSimplePadRules;
extern const SubmitRules kAutoPadRules;
extern const SubmitRules kGreyPadRules;
extern const SubmitRules kCompactGreyPadRules;

extern const SubmitRules kSimpleGlobalPadRules;
