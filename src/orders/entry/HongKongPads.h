// What the pads of Hong Kong share.
#pragma once

#include "orders/pad/COrderTicketView.h"
#include "orders/ticket/OrderTypes.h"

// The settings with which most of them begin.
PadSpec hongKongPad(const SubmitRules& rules);
// Adds the fields from the exchange to the order type, the keys for prices, and what takes orders from other windows.
void addHongKongParts(COrderTicketView& pad, OrderTypeFilter types);
// Adds these, and for the full and the long pad all others but the side, the largest quantity and the conditions.
void addLargePadParts(COrderTicketView& pad, int amountCaption);
