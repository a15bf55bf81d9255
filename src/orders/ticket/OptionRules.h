// What the two options pads check and send. In their drafts `symbolText` is the underlying, and `symbol` the contract.
#pragma once

#include "orders/ticket/OrderTypes.h"
#include "orders/ticket/Submission.h"

extern const SubmitRules kOptionsPadRules, kSimpleOptionsPadRules;

OrderRequestRecord BuildOptionsOrderRequestRecord(const OrderDraft& order);
// True for the order types that the options pads offer: only those with a price limit.
bool optionOrderTypes(const COrderType& type, const OrderTypeAsker&);
