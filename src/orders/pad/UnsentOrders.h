// Tells the user of orders that they have placed, and that won't be sent.
#pragma once

#include <chrono>
#include <vector>

#include "orders/ticket/OrderDraft.h"

class COrderTicketView;

QString inWords(const OrderDraft& order);  // "Buy 00728 500"

// `why`: a text. Whoever has gone on since they placed the orders is told beside their work.
void tellUnsent(const COrderTicketView& pad, const std::vector<OrderDraft>& orders, int why,
                std::chrono::milliseconds placedAt);
// The user has placed the order after all: a note that it was not sent is no longer true.
void endNotesOfUnsent(const OrderDraft& order);
