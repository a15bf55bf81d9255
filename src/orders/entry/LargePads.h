// What the full and the long order pad share: every exchange and order type, held and all-or-nothing orders, and the
// fee calculator.
#pragma once

#include "orders/pad/COrderTicketView.h"

PadSpec largePad(int title, const SubmitRules& rules);
// Adds all their parts but the side, the largest quantity and the conditions.
void addLargePadParts(COrderTicketView& pad, int amountCaption);
