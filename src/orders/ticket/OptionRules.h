// What the two options pads check and send. In their drafts `symbolText` is the underlying, and `symbol` the contract.
#pragma once

#include "orders/ticket/OrderTypes.h"
#include "orders/ticket/Submission.h"

extern const SubmitRules kOptionsPadRules, kSimpleOptionsPadRules;

OrderRequestRecord BuildOptionsOrderRequestRecord(const OrderDraft& order);
// Leaves out the types without a limit: options are never traded at any price that the market has.
bool optionOrderTypes(const COrderType& type, const OrderTypeAsker&);
