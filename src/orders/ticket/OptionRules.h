// What the two options pads check and send. In their drafts `symbolText` is the underlying, and `symbol` the contract.
#pragma once

#include "orders/ticket/OrderTypes.h"
#include "orders/ticket/Submission.h"

extern const SubmitRules kOptionsPadRules, kSimpleOptionsPadRules;

OrderRequestRecord BuildOptionsOrderRequestRecord(const OrderDraft& order);
// Options are never traded at whatever price the market has.
bool optionOrderTypes(const COrderType& type, const OrderTypeAsker&);
