// Tells the user of orders that they have placed, and that won't be sent.
#pragma once

#include "orders/pad/PlacedOrders.h"

class COrderTicketView;

QString inWords(const OrderDraft& order);  // "Buy 00728 500"

// Tells it in a dialog, or in a note aside if the user has gone on since they placed the latest of these orders.
void tellUnsent(const COrderTicketView& pad, const std::vector<PlacedOrder>& orders);
