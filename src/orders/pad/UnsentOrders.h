// Tells the user of orders that they have placed, and that won't be sent.
#pragma once

#include <chrono>
#include <vector>

#include "orders/ticket/OrderDraft.h"

class COrderTicketView;

QString inWords(const OrderDraft& order);  // "Buy 00728 500"

// `why`: the text with the reason. It comes as a dialog, or as a note aside if the user has gone on since `placedAt`.
void tellUnsent(const COrderTicketView& pad, const std::vector<OrderDraft>& orders, int why,
                std::chrono::milliseconds placedAt);
// Closes the notes that this order was not sent: the user has placed it after all.
void endNotesOfUnsent(const OrderDraft& order);
