// What the user is told of orders that they have placed, and that won't be sent.
#pragma once

#include <chrono>
#include <vector>

#include "orders/ticket/OrderDraft.h"

class COrderTicketView;

QString inWords(const OrderDraft& order);  // "Buy 00728 500"

// `why`: a text. Whoever has gone on since they placed the orders is told beside their work.
void tellUnsent(const COrderTicketView& pad, const std::vector<OrderDraft>& orders, int why,
                std::chrono::milliseconds placedAt);
// They have placed the order after all: what such a note says is no longer so.
void endNotesOfUnsent(const OrderDraft& order);
